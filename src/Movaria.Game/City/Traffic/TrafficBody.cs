using Movaria.Physics.Bodies;
using Movaria.Physics.Vehicles.Traffic;
using Movaria.Traffic;
using Movaria.Traffic.Drawing;

namespace Movaria.Game.City.Traffic;

/// <summary>A car of the traffic near the player: zones notice it, and it can be pushed and rammed. It serves one vehicle after the other.</summary>
public sealed class TrafficBody : Body, IStreetBody, IDissolves
{
    /// <summary>A driver who has been pushed this many metres off his way gives up.</summary>
    private const float FarthestAstray = 4;

    [Inject]
    private TrafficSystem _system;

    public Vehicle Vehicle { get; private set; } = null!;

    public required StreetCar Model { get; init; }

    public bool IsWreck => Car.IsCrashed;

    /// <summary>Of the middle of the body, as the traffic and the picture have it.</summary>
    public Matrix4x4 Middle => Matrix4x4.CreateTranslation(-Model.AxlesMiddle) * Transform.Matrix;

    internal TrafficCar Car { private get; init; } = null!;

    internal ShownVehicle Shown { private get; init; } = null!;

    /// <summary>The driver brakes fully and stands until <see cref="RemoveTheLock"/>.</summary>
    public void Lock() => Vehicle.IsHeld = true;

    public void RemoveTheLock() => Vehicle.IsHeld = false;

    public void Dissolve(float left, Vector3 eye) => Shown.Dissolve(left, eye);

    /// <summary>Becomes the body of a vehicle, until its object is switched off.</summary>
    internal void Begin(Vehicle vehicle)
    {
        Vehicle = vehicle;
        Object.Active = true;
    }

    internal void SteerFor(VehiclePose pose)
    {
        Car.Target = TargetAt(pose);
        if (Car.IsPhysical && Vector3.Distance(Car.Target.Position, Rigid.Pose.Position) > FarthestAstray + Vehicle.Speed * .2f)
            Car.GiveUp();
    }

    protected override PhysicsBody Enter()
    {
        _system.Start(Car, TargetAt(CityMap.Instance.Traffic.PoseOf(Vehicle, -Time.FixedStep)));
        Transform.Pose = Car.Body.Pose;
        return Car.Body;
    }

    protected override void Leave() => _system.TakeOut(Car);

    private TrafficTarget TargetAt(VehiclePose pose) => new(pose.Position + pose.Heading * Model.AxlesMiddle.Z, pose.Heading, Vehicle.Velocity);
}
