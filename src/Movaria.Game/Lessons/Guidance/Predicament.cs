using Movaria.Game.City;
using Movaria.Game.Driving;
using Movaria.Game.Lessons.Route;
using Movaria.Game.Rules;
using Movaria.Physics.Queries;
using Movaria.Roads.Network;

namespace Movaria.Game.Lessons.Guidance;

/// <summary>Notices when a learner has got into a fix, and knows the way out of it.</summary>
internal sealed class Predicament(PhysicsModule physics)
{
    private const float PushingSeconds = 1.5f,
        RoomToGoOn = 1,
        RoomToDriveOn = 4,
        FrontWheels = 1.2f,
        Reach = 6,
        BumperHeight = 0.7f,
        BumperRadius = 0.4f,
        Level = 0.7f;

    private const Layers Others = Layers.TrafficVehicle | Layers.Character,
        Solids = Others | Layers.Default | Layers.Roads | Layers.Props;

    private Vector3? _blockedAt;
    private float _pushingFor;

    /// <summary>It can't get on although nothing stands in front of it: it sits on something, such as a cone.</summary>
    private bool _isAground;

    /// <summary>None while all is well.</summary>
    public Advice? WayOut { get; private set; }

    /// <summary>On the way, but in a lane of the oncoming traffic.</summary>
    public bool IsOnWrongSide { get; private set; }

    public void OnCollision(VehicleController car, VehicleCollision collision)
    {
        if (collision.Other is not { Layer: Layers.Roads } && collision.RelativeVelocity.Length() > 1 && car.Transform.ToLocal(collision.Point).Z > 0)
            _blockedAt = car.Transform.Position;
    }

    public void Watch(VehicleController car, RouteProgress route, float seconds)
    {
        var place = car.Transform;
        bool pushes = car.Input.Throttle > 0.5f && car.IsFreeToPull && car.Transmission.Gear > 0;
        _pushingFor = pushes && car.SpeedKmh < 1 ? _pushingFor + seconds : 0;
        if (_pushingFor > PushingSeconds)
            (_blockedAt, _isAground) = (place.Position, IsFree(car, RoomToGoOn, Solids));
        else if (_blockedAt is { } blocked && Vector3.Distance(blocked, place.Position) > RoomToGoOn)
            (_blockedAt, _isAground) = (null, false);

        var under = CityMap.Instance.Network.Index.Nearest(place.ToWorld(Vector3.UnitZ * FrontWheels), Reach);
        IsOnWrongSide = under is { Lane: not TurnLane } point && LaneFacts.IsOnWrongHalf(car, point);
        WayOut =
            _blockedAt is not null && car.Speed < 1 && (_isAground || !IsFree(car, RoomToGoOn, Solids)) ? Advice.BackOff
            : !IsBetweenKerbs(under) ? Advice.OntoRoad
            : route.HasOvershot || route is { IsOff: false, IsGoingBack: true } ? Advice.TurnRound
            : route.IsOff ? Advice.WayBack
            : null;
    }

    /// <summary>Whether nobody stands in front of the car for whom it has to wait. Past a post the driver can steer.</summary>
    public bool MayDriveOn(VehicleController car) => IsFree(car, RoomToDriveOn, Others);

    /// <summary>Whether none of these is so near in front of the car, over its whole width.</summary>
    private bool IsFree(VehicleController car, float metres, Layers obstacles)
    {
        float corner = car.Design.Size.Width / 2 - BumperRadius;
        return IsFree(car, 0, metres, obstacles) && IsFree(car, -corner, metres, obstacles) && IsFree(car, corner, metres, obstacles);
    }

    private bool IsFree(VehicleController car, float aside, float metres, Layers obstacles)
    {
        var filter = new CastFilter(obstacles.Mask, Ignore: car.Rigid);
        return !physics.World.Queries.SphereCast(
                car.Transform.ToWorld(new Vector3(aside, BumperHeight, car.Design.Size.NoseZ - BumperRadius)),
                BumperRadius,
                car.Transform.Forward,
                metres,
                filter,
                out var hit
            )
            || hit.Normal.Y > Level;
    }

    // A junction is paved far beyond its turns.
    private static bool IsBetweenKerbs(LanePoint? under) =>
        under is { } point && (point.Lane.Road?.Kind is not { } kind || MathF.Abs(point.Offset) < kind.LaneWidth / 2 + kind.Margin + 0.3f);
}
