namespace Movaria.Game.Driving;

/// <summary>A knock that a car took.</summary>
/// <param name="RelativeVelocity">How fast the two met, in m/s.</param>
/// <param name="SpeedChange">What the car felt of it, in m/s: 0.3 scratches, 3 dents, 10 wrecks.</param>
/// <param name="Normal">Points from the other thing towards the car.</param>
/// <param name="OtherOwner">The owner of the other body: a scene object, or what physics keeps without one.</param>
public readonly record struct VehicleCollision(Vector3 RelativeVelocity, float SpeedChange, Vector3 Point, Vector3 Normal, object? OtherOwner)
{
    public SceneObject? Other => OtherOwner as SceneObject ?? (OtherOwner as Component)?.Object;
}
