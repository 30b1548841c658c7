using Movaria.Roads.Network;

namespace Movaria.Traffic.Pedestrians;

/// <summary>People who stroll along the pavements near the player and cross where they may.</summary>
public sealed class PedestrianWorld
{
    private const int StepsToFill = 3;
    private const float StuckAfter = 3;

    private readonly TrafficState _state;
    private readonly List<Walker> _walkers = [];
    private readonly Spares<Walker> _spares = new();
    private readonly FootLink[] _pavements;
    private readonly TrafficOptions _options;
    private Dice _dice;
    private int _stepsToFill = StepsToFill;

    internal PedestrianWorld(TrafficState state, TrafficOptions options)
    {
        (_state, _options) = (state, options);
        _dice = new Dice(options.Seed + 1);
        _pavements = [.. state.Network.Footpaths.Links.Where(link => link.Crossing is null && link.Curve.Length > 8)];
    }

    public IReadOnlyList<Walker> Walkers => _walkers;

    public event Action<Walker>? Removed;

    internal void Refill() => _stepsToFill = StepsToFill;

    internal void Step(float seconds, Vector3 focus)
    {
        _spares.MakeRoom(_options.WalkerCount);
        _walkers.EnsureCapacity(_options.WalkerCount);
        foreach (var crossing in _state.Crossings)
            crossing.Advance(seconds);
        for (var i = _walkers.Count - 1; i >= 0; i--)
        {
            var walker = _walkers[i];
            if (walker.Link.Crossing is null && Vector3.Distance(walker.Position, focus) > _options.WalkerDistance)
            {
                _walkers.RemoveAt(i);
                _spares.PutBack(walker);
                Removed?.Invoke(walker);
            }
            else
                Walk(walker, seconds);
        }
        // Out of town there is nowhere to walk.
        for (
            var tries =
                _pavements.Length == 0 ? 0
                : _stepsToFill > 0 ? 1500
                : 80;
            tries > 0 && _walkers.Count < _options.WalkerCount;
            tries--
        )
            TryAdd(focus);
        _stepsToFill = Math.Max(0, _stepsToFill - 1);
    }

    private void TryAdd(Vector3 focus)
    {
        var link = _pavements[_dice.Below(_pavements.Length)];
        var along = _dice.Next() * link.Curve.Length;
        var place = link.Curve.At(along);
        // At the rim of their reach people are too far off to be drawn.
        var share = Vector3.Distance(place, focus) / _options.WalkerDistance;
        if (share > 1 || share < .88f && _stepsToFill == 0 && _options.IsInSight(place))
            return;
        var isForward = _dice.Next() < 0.5f;
        var walker = _spares.Take();
        (walker.Pace, walker.Offset, walker.Link, walker.Waiting) = (_dice.Between(1.1f, 1.7f), _dice.Between(0.1f, 0.8f), link, 0);
        (walker.Start, walker.Along) = isForward ? (link.Start, along) : (link.End, link.Curve.Length - along);
        _walkers.Add(walker);
    }

    private void Walk(Walker walker, float seconds)
    {
        if (walker.Link.Crossing is { } crossing && walker.Along == 0)
        {
            var traffic = _state.On(crossing);
            if (!MayStep(traffic))
            {
                walker.Waiting += seconds;
                return;
            }
            walker.Waiting = 0;
            traffic.Enter(walker);
        }
        walker.Along += walker.Pace * seconds;
        if (walker.Along < walker.Link.Curve.Length)
            return;

        if (walker.Link.Crossing is { } crossed)
            _state.On(crossed).Leave(walker);
        var node = walker.Link.Opposite(walker.Start);
        walker.Link = Choose(node, walker.Link);
        walker.Start = node;
        walker.Along = 0;
    }

    private FootLink Choose(FootNode node, FootLink from)
    {
        if (node.Links.Count == 1)
            return from;
        var pick = _dice.Below(node.Links.Count - 1);
        var index = node.Links.IndexOf(from);
        return node.Links[pick >= index ? pick + 1 : pick];
    }

    /// <summary>People never step in front of a car that can't stop, and asking makes the next ones stop.</summary>
    private bool MayStep(CrossingTraffic traffic)
    {
        var crossing = traffic.Crossing;
        if (!traffic.IsOpen || traffic.IsHeld)
            return false;
        // With lights people start together with the cars beside them; those who turn let them pass first.
        if (
            crossing.Junction is { } junction
            && _state.At(junction) is { Signals: { } signals } cars
            && (!signals.LetsPeopleStart(crossing.Arm!) || cars.IsOwedTo(crossing))
        )
            return false;

        var inTheWay = crossing.Junction is null
            ? CarAt(crossing.Road.Forward, crossing) ?? CarAt(crossing.Road.Backward, crossing)
            : CarTurningOver(crossing);
        // A car that is stuck on the crossing may be waiting for the very cars that asking would stop.
        traffic.IsAskedFor |= inTheWay is not { Waiting: > StuckAfter };
        return inTheWay is null;
    }

    private Vehicle? CarTurningOver(Crossing crossing)
    {
        foreach (var (vehicle, turn) in _state.At(crossing.Junction!).Line)
        foreach (var point in turn.Crossings)
            if (point.Crossing == crossing && vehicle.AlongTurn(turn) - vehicle.Length < point.At + 1.6f)
                return vehicle;
        return null;
    }

    private Vehicle? CarAt(List<Lane> lanes, Crossing crossing)
    {
        foreach (var lane in lanes)
            if (CarAt(lane, crossing) is { } vehicle)
                return vehicle;
        return null;
    }

    private Vehicle? CarAt(Lane lane, Crossing crossing)
    {
        var at = 0f;
        foreach (var point in lane.Crossings)
            if (point.Crossing == crossing)
                at = point.At;
        foreach (var vehicle in _state.On(lane).Vehicles)
            if (vehicle.Tail < at + 1.6f && vehicle.Along > at - 1.9f - vehicle.Speed * 0.8f - vehicle.Speed * vehicle.Speed / (2 * 3.2f))
                return vehicle;
        return null;
    }
}
