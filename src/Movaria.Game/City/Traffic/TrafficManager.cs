using Movaria.Game.Driving;
using Movaria.Game.States;
using Movaria.Physics.Vehicles.Traffic;
using Movaria.Roads.Network;
using Movaria.Traffic;
using Movaria.Traffic.Junctions;

namespace Movaria.Game.City.Traffic;

/// <summary>Runs the map's traffic around the player, and tells it where the player's car is.</summary>
public sealed class TrafficManager : Manager<TrafficManager>
{
    /// <summary>No car covers so many metres in one step: it has been put somewhere else.</summary>
    private const float Jump = 4;

    /// <summary>Drivers stop for who is about to step into their way.</summary>
    private const float WalkerWidth = 0.8f,
        SecondsAhead = 1.1f;

    [Inject]
    private TrafficSystem _bodies;
    private readonly Obstacle _player = new() { IsPlayer = true },
        _walker = new() { Width = WalkerWidth };
    private Vector3 _walkerBefore;
    private CityMap _map = null!;

    public bool IsInitialized { get; private set; }

    /// <summary>The player's car as the traffic sees it; none while there is no car.</summary>
    public Obstacle? Player { get; private set; }

    /// <summary>How many people would be about if all their looks were made.</summary>
    internal int WantedWalkers { get; private set; }

    private TrafficWorld Traffic => _map.Traffic;

    public void Initialize(TrafficSettings settings, int count)
    {
        var options = Traffic.Options;
        (options.VehicleCount, options.AddDistance, options.RemoveDistance) = (count, settings.MinDistanceToAdd, settings.DistanceToRemove);
        options.Signals.Green = settings.GreenLightTime > 0 ? settings.GreenLightTime : null;
        options.Signals.Yellow = settings.YellowLightTime > 0 ? settings.YellowLightTime : SignalTimes.UsualYellow;
        options.ChanceAt = distance => TrafficDelegates.ChanceOf(distance, settings);
        options.IsInSight = _map.IsInSight;
        WantedWalkers = (int)(count * settings.WalkersPerVehicle);
        IsInitialized = true;
        Traffic.Refill();
    }

    public void UpdateVehicleLights(bool areOn) => Object.GetRequired<TrafficCars>().LightsAreOn = areOn;

    public void ClearTrafficOnArea(Vector3 centre, float radius)
    {
        Traffic.Clear(centre, radius);
        Object.GetRequired<TrafficCars>().ClearWrecks(centre, radius);
    }

    /// <summary>Fills the streets at once, in plain sight too: for behind a loading screen or a fade.</summary>
    public void Refill() => Traffic.Refill();

    protected override void OnCreated() => _map = CityMap.Instance;

    protected override void OnFixedStep()
    {
        var focus = _map.Focus;
        float moved = Vector3.Distance(focus, Traffic.Focus);
        if (moved > Jump)
            ClearTrafficOnArea(focus, 14);
        if (moved > Traffic.Options.AddDistance)
            Traffic.Refill();
        Traffic.Focus = focus;
        Follow(_map.Player);
        Follow(LevelManager.InstanceOrNull?.Walker);
        Traffic.Advance(Time.Delta);
    }

    protected override void OnDestroyed() => _bodies.Player = null;

    private void Follow(SceneObject? walker)
    {
        Traffic.Obstacles.Remove(_walker);
        if (!walker.IsAlive)
            return;

        var place = walker.Transform.Position;
        var way = (place - _walkerBefore) with { Y = 0 };
        _walkerBefore = place;
        float ahead = MathF.Min(way.Length() / Time.Delta, 5) * SecondsAhead;
        _walker.Heading = way.Length() > 0.005f ? Vector3.Normalize(way) : walker.Transform.Forward;
        _walker.Length = WalkerWidth + ahead;
        _walker.Position = place + _walker.Heading * (ahead / 2);
        Traffic.Obstacles.Add(_walker);
    }

    private void Follow(VehicleController? car)
    {
        _bodies.Player = car.Alive?.Rigid;
        Traffic.Obstacles.Remove(_player);
        Player = car.IsAlive ? _player : null;
        if (!car.IsAlive)
            return;

        var chassis = car.Spec.Chassis;
        _player.Position = car.Transform.ToWorld(Vector3.UnitZ * chassis.BodyOffset);
        (_player.Heading, _player.Speed, _player.YawRate) = (car.Transform.Forward, car.Speed, car.Rigid.AngularVelocity.Y);
        (_player.Length, _player.Width) = (chassis.Size.Z, chassis.Size.X);
        _player.Indicator = car.Lights.Indicator switch
        {
            BlinkerState.Left => Indicator.Left,
            BlinkerState.Right => Indicator.Right,
            _ => Indicator.Off,
        };
        Traffic.Obstacles.Add(_player);
    }
}
