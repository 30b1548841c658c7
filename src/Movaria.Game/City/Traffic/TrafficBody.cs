using Movaria.Physics.Bodies;
using Movaria.Physics.Vehicles.Specs;
using Movaria.Physics.Vehicles.Traffic;
using Movaria.Traffic;
using Movaria.Traffic.Drawing;

namespace Movaria.Game.City.Traffic;

/// <summary>A car of the traffic near the player: zones notice it, and it can be pushed and rammed.</summary>
public sealed class TrafficBody : Body
{
    /// <summary>A driver who has been pushed this many metres off his way gives up.</summary>
    private const float FarthestAstray = 4;

    [Inject]
    private TrafficSystem _system;
    private TrafficCar _car = null!;

    public required Vehicle Vehicle { get; init; }

    public required StreetCar Model { get; init; }

    public required VehicleSpec Spec { get; init; }

    /// <summary>Has had an accident and drives no more.</summary>
    public bool IsWreck => _car.IsCrashed;

    /// <summary>Of the middle of the body, as the traffic and the picture have it.</summary>
    public Matrix4x4 Middle => Matrix4x4.CreateTranslation(-Model.AxlesMiddle) * Transform.Matrix;

    /// <summary>The driver brakes fully and stands until <see cref="RemoveTheLock"/>.</summary>
    public void Lock() => Vehicle.IsHeld = true;

    public void RemoveTheLock() => Vehicle.IsHeld = false;

    internal void SteerFor(VehiclePose pose)
    {
        _car.Target = TargetAt(pose);
        if (_car.IsPhysical && Vector3.Distance(_car.Target.Position, Rigid.Pose.Position) > FarthestAstray + Vehicle.Speed * .2f)
            _car.GiveUp();
    }

    protected override PhysicsBody Enter()
    {
        var start = TargetAt(CityMap.Instance.Traffic.PoseOf(Vehicle, -Time.FixedStep));
        _car = _system.Add(Spec, start, Object.Layer.Number, Layers.Roads.Mask);
        Transform.Pose = _car.Body.Pose;
        return _car.Body;
    }

    protected override void Leave() => _system.Remove(_car);

    private TrafficTarget TargetAt(VehiclePose pose) => new(pose.Position + pose.Heading * Model.AxlesMiddle.Z, pose.Heading, Vehicle.Speed);
}
