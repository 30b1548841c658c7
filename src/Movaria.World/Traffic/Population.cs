using Movaria.Roads.Network;
using Movaria.Traffic.Obstacles;

namespace Movaria.Traffic;

/// <summary>Keeps the wanted number of cars around the focus: adds them out of sight, takes away those left behind.</summary>
internal sealed class Population
{
    private const float SpotSpacing = 14;
    private const int TriesPerStep = 60;

    /// <summary>A player who has found the motorway empty needs so long to join it.</summary>
    private const float LeastSecondsAway = 8;

    /// <summary>Cars that leave the kerb come on top of the wanted number.</summary>
    private const int PullingOut = 16;

    /// <summary>How far the focus may move before the spots around it are gathered again.</summary>
    private const float Drift = 15;

    private readonly record struct Spot(Lane Lane, float Along, Vector3 Position);

    private readonly TrafficState _state;
    private readonly TrafficOptions _options;
    private readonly List<Vehicle> _vehicles;
    private readonly Action<Vehicle> _add,
        _remove;
    private readonly float _allShares;
    private readonly List<Spot> _spots = [];
    private readonly List<Spot> _near = [];
    private readonly Spares<Vehicle> _spares = new();
    private Vector3 _nearFocus = new(float.MaxValue);
    private int _nextId;

    public Population(TrafficState state, TrafficOptions options, List<Vehicle> vehicles, Action<Vehicle> add, Action<Vehicle> remove)
    {
        (_state, _options, _vehicles, _add, _remove) = (state, options, vehicles, add, remove);
        _allShares = options.Types.Sum(type => type.Share);
        foreach (var lane in state.Network.Lanes.Where(lane => lane is { Road.Kind.Attraction: > 0, Ring: null, Length: > 30 }))
            for (var along = 16f; along < lane.Length - 12; along += SpotSpacing)
                _spots.Add(new Spot(lane, along, lane.Curve.At(along)));
        _near.Capacity = _spots.Count;
    }

    /// <summary>From then on nobody appears close by.</summary>
    public bool IsFilled { get; private set; }

    /// <summary>Forgets that the surroundings were filled, so that cars may appear close by at once: after a jump to another place.</summary>
    public void Refill() => IsFilled = false;

    public void PutBack(Vehicle vehicle) => _spares.PutBack(vehicle);

    public void Step(Vector3 focus, ref Dice dice)
    {
        _spares.MakeRoom(_options.VehicleCount + PullingOut);
        _vehicles.EnsureCapacity(_options.VehicleCount + PullingOut);
        for (var i = _vehicles.Count - 1; i >= 0; i--)
            if (_vehicles[i].Tram is null && MustGo(_vehicles[i].Pose.Position, focus))
                _remove(_vehicles[i]);

        if (_vehicles.Count < _options.VehicleCount)
            GatherSpots(focus);
        var tries = IsFilled ? TriesPerStep : _options.VehicleCount * 20;
        var most = Math.Min(_options.VehicleCount, MostOnNearLanes());
        while (tries-- > 0 && _vehicles.Count < most && _near.Count > 0)
        {
            var spot = _near[dice.Below(_near.Count)];
            // Fast cars are soon gone again, so more of them have to come.
            var chance = (spot.Lane.Road!.Kind.Attraction + 0.6f) * spot.Lane.SpeedLimit / 14 / 6;
            if (IsFilled)
                chance *= _options.ChanceAt(Vector3.Distance(spot.Position, focus));
            if (dice.Next() >= chance || IsFilled && ArrivesSoon(spot, focus) || !IsFree(spot))
                continue;
            var type = DrawType(spot.Lane, ref dice);
            if (!IsFilled || !IsInSight(spot, type))
                _add(Create(spot, type, ref dice));
        }
        IsFilled = true;
    }

    public Vehicle? PullOut(VehicleType type, VehiclePose parked, ref Dice dice)
    {
        if (_state.Network.Index.Nearest(parked.Position, 4, parked.Heading, includeTurns: false) is not var (lane, middle, aside))
            return null;
        // Far enough from the junction behind that nobody comes round the corner unawares.
        var spot = new Spot(lane, middle + type.Length / 2, parked.Position);
        if (spot.Along < 35 || lane.Length - spot.Along < 20 || !IsFree(spot) || !IsFree(spot with { Along = spot.Along + 6 }))
            return null;
        var vehicle = Create(spot, type, ref dice);
        // It leaves the kerb as others return from passing an obstacle.
        (vehicle.Speed, vehicle.Detour) = (0, new Detour());
        vehicle.Shift(aside);
        vehicle.ResetPose();
        _add(vehicle);
        return vehicle;
    }

    private bool MustGo(Vector3 position, Vector3 focus)
    {
        var squared = Vector3.DistanceSquared(position, focus);
        var isSpare = _vehicles.Count > _options.VehicleCount && squared > _options.AddDistance * _options.AddDistance;
        return squared > _options.RemoveDistance * _options.RemoveDistance || isSpare && !_options.IsInSight(position);
    }

    /// <summary>Asks about the middle of the car, its ends, and as far again before and behind it.</summary>
    private bool IsInSight(Spot spot, VehicleType type)
    {
        for (var halves = -1; halves <= 3; halves++)
            if (_options.IsInSight(spot.Lane.Curve.AtExtended(spot.Along - halves * type.Length / 2)))
                return true;
        return false;
    }

    private static bool ArrivesSoon(Spot spot, Vector3 focus)
    {
        var way = focus - spot.Position;
        return way.Length() < spot.Lane.SpeedLimit * LeastSecondsAway && Vector3.Dot(way, spot.Lane.Curve.DirectionAt(spot.Along)) > 0;
    }

    private void GatherSpots(Vector3 focus)
    {
        if (IsFilled && Vector3.DistanceSquared(focus, _nearFocus) < Drift * Drift)
            return;
        var (least, most) = (IsFilled ? _options.AddDistance + Drift : 25, _options.RemoveDistance * 0.95f);
        _nearFocus = focus;
        _near.Clear();
        foreach (var spot in _spots)
            if (Vector3.DistanceSquared(spot.Position, focus) is var squared && squared > least * least && squared < most * most)
                _near.Add(spot);
        // The first filling comes close; gather again for the next time.
        if (!IsFilled)
            _nearFocus = new Vector3(float.MaxValue);
    }

    private int MostOnNearLanes()
    {
        // Once the streets are filled, the spots close by are left out.
        const float leftOut = 1.5f;
        return _options.MostPerKilometre is { } most
            ? (int)MathF.Ceiling(_near.Count * SpotSpacing / 1000 * most * (IsFilled ? leftOut : 1))
            : int.MaxValue;
    }

    private bool IsFree(Spot spot)
    {
        var lane = _state.On(spot.Lane);
        if (lane.Obstacles.Count + lane.Leaving.Count > 0)
            return false;
        foreach (var (crossing, at) in spot.Lane.Crossings)
            if (at - spot.Along is > -15 and < 45 && _state.On(crossing).Blocks(spot.Lane.Curve.At(at)))
                return false;
        // Also for those who are about to drive onto the lane: on a motorway they come without slowing down.
        foreach (var turn in spot.Lane.Previous)
        {
            if (!HasRoom(turn, spot.Along + turn.Length))
                return false;
            foreach (var before in turn.Previous)
                if (!HasRoom(before, spot.Along + turn.Length + before.Length))
                    return false;
        }
        // The tail of a bus that has just driven on may still be here.
        foreach (var turn in spot.Lane.Next)
        foreach (var vehicle in _state.On(turn).Vehicles)
            if (spot.Lane.Length + vehicle.Tail < spot.Along + 6)
                return false;
        return HasRoom(spot.Lane, spot.Along);
    }

    /// <summary>Nobody stands on a point, and who comes up to it could stop.</summary>
    private bool HasRoom(Lane lane, float along)
    {
        foreach (var vehicle in _state.On(lane).Vehicles)
            if (vehicle.Along > along - 15 - vehicle.Speed * MathF.Max(1.5f, vehicle.Speed / 10) && vehicle.Tail < along + 6)
                return false;
        return true;
    }

    private Vehicle Create(Spot spot, VehicleType type, ref Dice dice)
    {
        var vehicle = _spares.Take();
        vehicle.Renew(_nextId++, type, DriverStyle.Draw(ref dice), spot.Lane, spot.Along);
        var lane = _state.On(spot.Lane);
        var room = spot.Lane.Length - spot.Along;
        foreach (var leader in lane.Vehicles)
            if (leader.Along > spot.Along)
                room = MathF.Min(room, leader.Tail - spot.Along);
        vehicle.Speed = MathF.Min(spot.Lane.SafeSpeedAt(spot.Along) * 0.8f, MathF.Sqrt(2 * 1.5f * MathF.Max(room - 3, 0)));
        lane.Insert(vehicle);
        RoutePlanner.Extend(vehicle, ref dice);
        vehicle.ResetPose();
        return vehicle;
    }

    private VehicleType DrawType(Lane lane, ref Dice dice)
    {
        var pick = dice.Next() * _allShares;
        var types = _options.Types;
        for (var i = 0; i < types.Count; i++)
            if ((pick -= types[i].Share) < 0 && (!types[i].NeedsRoom || lane is { IsWide: true, LeadsToTrack: false }))
                return types[i];
        return types[0];
    }
}
