using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.States;

namespace Movaria.Game.Hud.Services;

/// <summary>A place that serves the player's car. It only tells, once a visit, that the car has stopped there; the HUD offers the service.</summary>
public abstract class PointOfInterest : Component
{
    private const float StandingSpeed = 1;

    [Inject]
    private DrivingKeys _keys;

    /// <summary>From the moment the place has told until the car has left it.</summary>
    public bool PlayerInside { get; private set; }

    protected static VehicleController? PlayerCar => LevelManager.InstanceOrNull?.PlayerCar;

    protected virtual bool Serves(VehicleController car) => true;

    protected abstract void OnPointReached();

    protected override void OnCreated()
    {
        var zone = Object.GetRequired<TriggerZone>();
        zone.Stayed += OnStayed;
        zone.Exited += OnExited;
    }

    // Only the player's car has this tag. While he is in a menu or on foot, nothing is offered.
    private void OnStayed(SceneObject visitor)
    {
        if (PlayerInside || visitor.Tag != Tag.Vehicle || _keys.IsTaken || GameStateManager.Mode is not { HasServices: true })
            return;
        if (visitor.Get<VehicleController>() is not { IsAwake: true } car || car.Velocity.Length() >= StandingSpeed || !Serves(car))
            return;

        PlayerInside = true;
        OnPointReached();
    }

    private void OnExited(SceneObject visitor)
    {
        if (visitor.Tag == Tag.Vehicle)
            PlayerInside = false;
    }
}
