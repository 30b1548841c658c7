using Movaria.Roads.Network;
using Movaria.Traffic.Junctions;
using Movaria.Traffic.Obstacles;
using Movaria.Traffic.Pedestrians;
using Movaria.Traffic.Rules;
using Movaria.Traffic.Trams;

namespace Movaria.Traffic;

/// <summary>
/// The living traffic around a moving focus. Call <see cref="Advance"/> each frame or fixed step; it thinks ten times
/// a second, and <see cref="PoseOf"/> is smooth in between. The same seed and the same inputs give the same traffic.
/// </summary>
public sealed class TrafficWorld
{
    public const float StepSeconds = 0.1f;

    private readonly TrafficState _state;
    private readonly LaneChanges _laneChanges;
    private readonly Detours _detours;
    private readonly StandOffs _standOffs;
    private readonly Population _population;
    private readonly TramService _trams;
    private readonly List<Vehicle> _vehicles = [];
    private readonly ObstacleFinder _obstacles;
    private readonly JunctionTraffic[] _controlled;
    private Dice _dice;
    private float _pending;

    public TrafficWorld(RoadNetwork network, TrafficOptions options)
    {
        Options = options;
        _state = new TrafficState(network, options.Signals);
        _laneChanges = new LaneChanges(_state);
        _obstacles = new ObstacleFinder(_state);
        _detours = new Detours(_state);
        _population = new Population(_state, options, _vehicles, Add, Remove);
        _trams = new TramService(_state, options, _vehicles, Add, Remove);
        _controlled = [.. _state.Junctions.Where(junction => junction.NeedsControl)];
        _dice = new Dice(options.Seed);
        People = new PedestrianWorld(_state, options);
        _standOffs = new StandOffs(_state, _vehicles, Obstacles, People);
    }

    public TrafficOptions Options { get; }
    public IReadOnlyList<Vehicle> Vehicles => _vehicles;
    public PedestrianWorld People { get; }

    /// <summary>Traffic lives around this point; usually the player's car.</summary>
    public Vector3 Focus { get; set; }
    public List<Obstacle> Obstacles { get; } = new(32);

    /// <summary>A driver who is kept waiting by the player sounds the horn.</summary>
    public event Action<Vehicle>? Honked;

    public event Action<Vehicle>? Added;
    public event Action<Vehicle>? Removed;

    /// <summary>How often the traffic has thought. Its lights change only then, unless the game forces one.</summary>
    public int Steps { get; private set; }

    /// <summary>Seconds since the traffic last thought.</summary>
    public float SinceStep => _pending;

    public SignalState? SignalsAt(Junction junction) => _state.At(junction).Signals;

    /// <summary>Where to draw a car right now, or a little later or earlier.</summary>
    public VehiclePose PoseOf(Vehicle vehicle, float later = 0) =>
        VehiclePose.Blend(vehicle.LastPose, vehicle.Pose, (_pending + later) / StepSeconds);

    public void Advance(float seconds)
    {
        for (_pending += seconds; _pending >= StepSeconds; _pending -= StepSeconds)
            Step();
    }

    /// <summary>Keeps cars away from a railway until the crossing is opened again.</summary>
    public void Close(RailCrossing crossing, bool isClosed)
    {
        foreach (var lane in crossing.Road.Lanes)
            _state.On(lane).IsRailwayClosed = isClosed;
    }

    /// <summary>Whether the level crossing on a lane is closed.</summary>
    public bool IsRailwayClosed(Lane lane) => _state.On(lane).IsRailwayClosed;

    /// <summary>Whether nobody is on a place, or comes too fast to stop before it.</summary>
    public bool CanStopBefore(Outline place)
    {
        foreach (var vehicle in _vehicles)
            if (vehicle.Touches(place, vehicle.StoppingDistance))
                return false;
        return true;
    }

    /// <inheritdoc cref="Detours.IsBlocked"/>
    public bool IsBlocked(Lane lane, float from, float to) => _detours.IsBlocked(lane, from, to);

    /// <summary>Takes away all cars within a radius.</summary>
    public void Clear(Vector3 centre, float radius)
    {
        var around = new Outline(centre, Vector3.UnitZ, 2 * radius, 2 * radius);
        for (var i = _vehicles.Count - 1; i >= 0; i--)
            if (
                Vector3.DistanceSquared(_vehicles[i].Pose.Position, centre) < radius * radius
                || _vehicles[i].Tram is not null && _vehicles[i].Touches(around)
            )
                Remove(_vehicles[i]);
    }

    /// <summary>Takes one car out of the traffic, such as one that was rammed.</summary>
    public void Remove(Vehicle vehicle)
    {
        _laneChanges.Finish(vehicle);
        _state.On(vehicle.Lane).Remove(vehicle);
        foreach (var junction in _controlled)
            junction.Forget(vehicle);
        _vehicles.Remove(vehicle);
        if (vehicle.Tram is null)
            _population.PutBack(vehicle);
        Removed?.Invoke(vehicle);
    }

    /// <summary>Lets a car that stands at the kerb join the traffic; none while its lane isn't free.</summary>
    public Vehicle? PullOut(VehicleType type, VehiclePose parked) => _population.PullOut(type, parked, ref _dice);

    /// <summary>Fills the surroundings at once, close by too: after the player was moved elsewhere, behind a fade.</summary>
    public void Refill()
    {
        _population.Refill();
        People.Refill();
    }

    /// <summary>Keeps cars away from a crossing until it is let go.</summary>
    public void HoldCrossing(Crossing crossing, bool isHeld) => _state.On(crossing).IsHeld = isHeld;

    private void Step()
    {
        Steps++;
        _obstacles.Place(Obstacles, _vehicles, StepSeconds);
        _state.MeasureRings();
        foreach (var vehicle in _vehicles)
            if (vehicle.Route is [var turn, ..])
                _state.At(turn.Junction).IsApproached = true;
        foreach (var junction in _controlled)
            junction.Step(StepSeconds);
        People.Step(StepSeconds, Focus);

        // Everybody decides on what they see now, then all move at once.
        foreach (var vehicle in _vehicles)
            Plan(vehicle);
        ChangeLanes();
        foreach (var vehicle in _vehicles)
            Move(vehicle);
        foreach (var vehicle in _vehicles)
            PassOn(vehicle);
        _trams.Step(Focus, !_population.IsFilled, StepSeconds);
        _population.Step(Focus, ref _dice);
        SoundHorns();
    }

    private void Plan(Vehicle vehicle)
    {
        var advice = Driver.Advise(vehicle, _state);
        (vehicle.PlannedAcceleration, vehicle.BrakingForPlayer) = (advice.Acceleration, advice.BrakingForPlayer);
        // Once a second is often enough to think about another lane.
        if ((vehicle.Id + Steps) % 10 == 0)
            _laneChanges.Consider(vehicle);
    }

    private void ChangeLanes()
    {
        foreach (var vehicle in _vehicles)
        {
            if (vehicle.WantedLane is not null && _laneChanges.TryStart(vehicle))
                RoutePlanner.Replan(vehicle, ref _dice);
            vehicle.WantedLane = null;
        }
    }

    private void Move(Vehicle vehicle)
    {
        if (vehicle.ToBackOff > 0)
        {
            _standOffs.BackOff(vehicle, StepSeconds);
            return;
        }
        // Comfort: the pedal moves, it doesn't jump, except in an emergency.
        var planned = vehicle.PlannedAcceleration;
        vehicle.Acceleration = planned < -4 ? planned : vehicle.Acceleration + float.ClampNative(planned - vehicle.Acceleration, -1, 0.5f);
        var speed = float.MaxNative(0, vehicle.Speed + vehicle.Acceleration * StepSeconds);
        vehicle.Along += (vehicle.Speed + speed) / 2 * StepSeconds;
        vehicle.Speed = speed;
        vehicle.Waiting = speed < 0.3f ? vehicle.Waiting + StepSeconds : 0;
        vehicle.HasHalted |= speed < 0.4f && vehicle.Remaining < 5;
    }

    /// <summary>Steers, hands the car over to the next lane, and finishes its step.</summary>
    private void PassOn(Vehicle vehicle)
    {
        vehicle.Indicator = IndicatorOf(vehicle);
        if (vehicle.Leaving is not null)
            _laneChanges.Slide(vehicle, StepSeconds);
        else if (vehicle.Detour is not null)
            _detours.Steer(vehicle, StepSeconds);
        else if (vehicle.Waiting > 0)
            _detours.Consider(vehicle);
        vehicle.IsStranded = vehicle.Waiting > 0 && _standOffs.Consider(vehicle);
        while (vehicle.Along > vehicle.Lane.Length && Next(vehicle) is { } next)
            Enter(vehicle, next);
        if (vehicle is { Refusal: Refusal.NoRoomBehind or Refusal.Blocked, Waiting: > 6 })
            TryOtherWay(vehicle);
        vehicle.UpdatePose(StepSeconds);
    }

    /// <summary>Jams dissolve because drivers who are stuck behind one turn off elsewhere.</summary>
    private void TryOtherWay(Vehicle vehicle)
    {
        if (vehicle.Tram is not null || vehicle.Lane is TurnLane || vehicle.Lane.Next.Count < 2 || vehicle.Granted == vehicle.Route[0])
            return;
        vehicle.Refusal = Refusal.None;
        RoutePlanner.Replan(vehicle, ref _dice, avoid: vehicle.Route[0]);
    }

    private static Lane? Next(Vehicle vehicle) =>
        vehicle.Lane is TurnLane turn ? turn.To
        : vehicle.Route.Count > 0 ? vehicle.Route[0]
        : null;

    private void Enter(Vehicle vehicle, Lane next)
    {
        _laneChanges.Finish(vehicle);
        _state.On(vehicle.Lane).Remove(vehicle);
        vehicle.Along -= vehicle.Lane.Length;
        (vehicle.BeforePrevious, vehicle.Previous, vehicle.Lane) = (vehicle.Previous, vehicle.Lane, next);
        _state.On(next).Insert(vehicle);
        if (next is not TurnLane turn)
        {
            // The leave is used up: the next time round the car has to ask again.
            if (vehicle.Granted == vehicle.Previous)
                vehicle.Granted = null;
            return;
        }
        if (!turn.IsFree && vehicle.Granted != turn)
            _state.At(turn.Junction).Admit(vehicle, turn);
        vehicle.HasHalted = false;
        vehicle.Route.RemoveAt(0);
        RoutePlanner.Extend(vehicle, ref _dice);
    }

    private static Indicator IndicatorOf(Vehicle vehicle)
    {
        if (vehicle.Tram is { Indicator: not Indicator.Off and var signal })
            return signal;
        if (vehicle.Leaving is not null)
            return vehicle.TailLateral > 0 ? Indicator.Left : Indicator.Right;
        if (vehicle.Lane is TurnLane turn)
            return turn.Indicator;
        return vehicle.Route.Count > 0 && vehicle.Remaining < 25 + vehicle.Speed * 2 ? vehicle.Route[0].Indicator : Indicator.Off;
    }

    private void Add(Vehicle vehicle)
    {
        _vehicles.Add(vehicle);
        Added?.Invoke(vehicle);
    }

    private void SoundHorns()
    {
        if (Honked is null || Steps % 10 != 0)
            return;
        foreach (var lane in _obstacles.Lanes)
        foreach (var obstacle in lane.Obstacles)
        {
            if (!obstacle.Source.IsPlayer || obstacle.Speed > 1)
                continue;
            Vehicle? behind = null;
            foreach (var vehicle in lane.Vehicles)
                if (vehicle.Along <= obstacle.Rear + 1)
                    behind = vehicle;
            if (behind is { Waiting: > 5 } && obstacle.Rear - behind.Along < 10 && obstacle.Blocks(behind) && (int)behind.Waiting % 6 == 5)
                Honked(behind);
        }
    }
}
