using Movaria.Roads.Network;
using static Movaria.Traffic.Junctions.Judgement;

namespace Movaria.Traffic.Junctions;

/// <summary>
/// Lets cars into a junction. Whoever is let in gets a place in one line, and where paths touch the later
/// one waits for the earlier; a single line can't run in circles, so nobody blocks each other for good.
/// </summary>
internal sealed class JunctionTraffic(Junction junction, TrafficState state, SignalTimes times)
{
    public readonly record struct Entry(Vehicle Vehicle, TurnLane Turn);

    /// <summary>In seconds, of lights.</summary>
    private const float LongestRound = 75;

    /// <summary>Metres. A car that is nearer to the end of its lane counts as standing at the lights.</summary>
    private const float AtTheLine = 6;

    /// <summary>A car that has waited too long for a gap.</summary>
    private Vehicle? _letIn;
    private Func<ulong, bool>? _isWanted;
    private readonly Lane[] _approaches = [.. junction.Turns.Where(turn => !turn.IsFree).Select(turn => turn.From).Distinct()];
    private readonly Vehicle[] _asking = new Vehicle[junction.Turns.Count];

    public Junction Junction { get; } = junction;
    public SignalState? Signals { get; } = junction.HasLights ? new SignalState(junction, times) : null;

    /// <summary>In order of precedence.</summary>
    public List<Entry> Line { get; } = new(8 + 2 * junction.Turns.Count);
    public bool NeedsControl => _approaches.Length > 0;

    /// <summary>Something is on a lane that leads here. Most junctions never need to look for the player.</summary>
    public bool HasObstacles { get; set; }

    /// <summary>Some car comes to this junction next. Without one, nobody can ask to be let in.</summary>
    public bool IsApproached { get; set; }

    public void Step(float seconds)
    {
        Signals?.Advance(seconds, _isWanted ??= IsWanted);
        for (var i = Line.Count - 1; i >= 0; i--)
            if (HasLeft(Line[i]) || ShouldTurnBack(Line[i], seconds))
                Line.RemoveAt(i);

        if (IsApproached)
            AskAll();
        IsApproached = false;
    }

    /// <summary>Asks the cars that have waited longest first.</summary>
    private void AskAll()
    {
        var count = 0;
        foreach (var approach in _approaches)
        {
            if (FirstWithoutLeave(approach) is not { } vehicle)
                continue;
            var place = count++;
            for (; place > 0 && _asking[place - 1].Waiting < vehicle.Waiting; place--)
                _asking[place] = _asking[place - 1];
            _asking[place] = vehicle;
        }
        _letIn = null;
        foreach (var vehicle in _asking.AsSpan(0, count))
        {
            Ask(vehicle);
            // A steady stream would keep the side road out for ever, so somebody in it makes room.
            if (IsKeptOut(vehicle))
                _letIn ??= vehicle;
        }
    }

    /// <summary>At lights only who has missed a whole round of them, and has green now. Cars slip into gaps that are too short for a bus.</summary>
    private bool IsKeptOut(Vehicle vehicle) =>
        (Signals is null ? IsDesperate(vehicle) : vehicle.Waiting > LongestRound)
        && (vehicle.Refusal is Refusal.RightOfWay or Refusal.JunctionTaken || vehicle is { Refusal: Refusal.NoRoomBehind, Type.NeedsRoom: true });

    /// <summary>
    /// People have crossed for all of the green that a car had in the last round. Now it goes before they start, unless it
    /// couldn't go anyway, or they would wait with it for as long as something stands in its way.
    /// </summary>
    public bool IsOwedTo(Crossing crossing)
    {
        foreach (var approach in _approaches)
            if (
                state.On(approach).Vehicles
                is [
                    ..,
                    {
                        Waiting: > LongestRound,
                        Remaining: < AtTheLine,
                        Refusal: not (Refusal.Blocked or Refusal.NoRoomBehind),
                        Route: [var turn, ..]
                    },
                ]
            )
                foreach (var point in turn.Crossings)
                    if (point.Crossing == crossing)
                        return true;
        return false;
    }

    /// <summary>What sensors in the road would tell the lights.</summary>
    private bool IsWanted(ulong turns)
    {
        foreach (var approach in _approaches)
            if (
                state.On(approach).Vehicles is [.., var first]
                && first.Route.Count > 0
                && first.Remaining < 35
                && (turns & 1ul << first.Route[0].Number) != 0
            )
                return true;
        return IsWantedByPlayer(turns);
    }

    /// <summary>Nobody knows which way the player will go, so every turn from the player's lane is asked for.</summary>
    private bool IsWantedByPlayer(ulong turns)
    {
        foreach (var turn in Junction.Turns)
        {
            if ((turns & 1ul << turn.Number) == 0)
                continue;
            foreach (var obstacle in state.On(turn.From).Obstacles)
                if (obstacle.Source.IsPlayer && turn.From.Length - obstacle.Front < 60)
                    return true;
        }
        return false;
    }

    public void Forget(Vehicle vehicle)
    {
        for (var i = Line.Count - 1; i >= 0; i--)
            if (Line[i].Vehicle == vehicle)
                Line.RemoveAt(i);
    }

    private static bool HasLeft(Entry entry) => entry.Vehicle.AlongTurn(entry.Turn) - entry.Vehicle.Length > entry.Turn.Length;

    /// <summary>Leave to enter ends when the light changes, the player comes or the car is held up, as long as it can still stop.</summary>
    private bool ShouldTurnBack(Entry entry, float seconds)
    {
        var (vehicle, turn) = entry;
        var distance = -vehicle.AlongTurn(turn);
        if (distance < 0.5f)
            return false;
        vehicle.Hesitation = vehicle.Speed < 0.3f ? vehicle.Hesitation + seconds : 0;
        var colour = Signals?.ColourOf(turn) ?? SignalColour.Green;
        // Nobody brakes hard for yellow, but everybody does for red, also for the red that he would arrive at.
        var arrivesAtRed = colour == SignalColour.Red || (colour == SignalColour.Yellow && distance > vehicle.Speed * Signals!.YellowLeft);
        if (distance < (arrivesAtRed ? StoppingDistance(vehicle) * 0.5f : StoppingDistance(vehicle)))
            return false;
        if (colour == SignalColour.Green && vehicle.Hesitation < 4 && RefusalByPlayer(vehicle, turn, distance) == Refusal.None)
            return false;
        vehicle.Granted = null;
        return true;
    }

    private Refusal RefusalByPlayer(Vehicle vehicle, TurnLane turn, float distance) =>
        !HasObstacles ? Refusal.None
        : PlayerAtJunction.Blocks(state, vehicle, turn, distance) ? Refusal.Blocked
        : PlayerAtJunction.GoesFirst(state, vehicle, turn, distance) ? Refusal.RightOfWay
        : Refusal.None;

    /// <summary>The car that must ask next on one approach, if it is close enough to matter.</summary>
    private Vehicle? FirstWithoutLeave(Lane approach)
    {
        var vehicles = state.On(approach).Vehicles;
        for (var i = vehicles.Count - 1; i >= 0; i--)
        {
            var vehicle = vehicles[i];
            if (vehicle.Route.Count == 0)
                return null;
            if (vehicle.Granted == vehicle.Route[0])
                continue;
            return !vehicle.Route[0].IsFree && vehicle.Remaining < AskingDistance(vehicle) ? vehicle : null;
        }
        // The approach is free: somebody may be about to drive onto it from the junction before.
        foreach (var previous in approach.Previous)
        {
            var before = state.On(previous).Vehicles;
            if (before.Count == 0)
                continue;
            var vehicle = before[^1];
            if (
                vehicle.Route.Count > 0
                && vehicle.Route[0].From == approach
                && vehicle.Granted != vehicle.Route[0]
                && !vehicle.Route[0].IsFree
                && vehicle.Remaining + approach.Length < AskingDistance(vehicle)
            )
                return vehicle;
        }
        return null;
    }

    private void Ask(Vehicle vehicle)
    {
        var turn = vehicle.Route[0];
        var distance = -vehicle.AlongTurn(turn);
        var place = -1;
        var refusal = MayPassSign(vehicle, turn, distance) ? RefusalByPlayer(vehicle, turn, distance) : Refusal.Sign;
        vehicle.IsKeptOutByPlayer = refusal is Refusal.Blocked or Refusal.RightOfWay;
        vehicle.Refusal =
            refusal != Refusal.None ? refusal
            : HasObstacles && PlayerAtJunction.MayMoveUpBeside(state, vehicle, turn) ? Refusal.Blocked
            : !Exits.HasRoom(state, Line, vehicle, turn) ? Refusal.NoRoomBehind
            : PeopleCross(turn) ? Refusal.People
            : MakesRoom(vehicle, turn, distance) || Gaps.MustWaitForOthers(state, Signals, vehicle, turn, distance) ? Refusal.RightOfWay
            : !Gaps.FindPlace(Line, vehicle, turn, distance, out place) ? Refusal.JunctionTaken
            : Refusal.None;
        if (vehicle.Refusal != Refusal.None)
            return;
        Line.Insert(place, new Entry(vehicle, turn));
        vehicle.Granted = turn;
        vehicle.Hesitation = 0;
    }

    /// <summary>Somebody slid over the stop line without leave: the others must know.</summary>
    public void Admit(Vehicle vehicle, TurnLane turn)
    {
        Line.Add(new Entry(vehicle, turn));
        vehicle.Granted = turn;
    }

    private bool MakesRoom(Vehicle vehicle, TurnLane turn, float distance)
    {
        var canStop = vehicle.Speed < 0.5f || distance > StoppingDistance(vehicle) + 1;
        if (_letIn is null || _letIn == vehicle || !canStop)
            return false;
        var wanted = _letIn.Route[0];
        return _letIn.Refusal == Refusal.NoRoomBehind
            ? turn.To == wanted.To
            : turn.ConflictWith(wanted) is not null || Gaps.SwingTogether(vehicle, turn, _letIn, wanted);
    }

    private bool MayPassSign(Vehicle vehicle, TurnLane turn, float distance)
    {
        if (Signals is not null)
            return Signals.ColourOf(turn) switch
            {
                SignalColour.Green => true,
                SignalColour.Yellow => distance < StoppingDistance(vehicle) && distance < vehicle.Speed * Signals.YellowLeft,
                _ => false,
            };
        return turn.FromArm.Regulation != Regulation.Stop || vehicle.HasHalted;
    }

    private bool PeopleCross(TurnLane turn)
    {
        foreach (var point in turn.Crossings)
            if (state.On(point.Crossing).Blocks(turn.Curve.At(point.At)))
                return true;
        return false;
    }
}
