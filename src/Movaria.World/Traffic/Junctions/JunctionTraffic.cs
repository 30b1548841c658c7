using Movaria.Roads.Network;
using static Movaria.Traffic.Junctions.Judgement;

namespace Movaria.Traffic.Junctions;

/// <summary>What keeps a car waiting at a junction.</summary>
public enum Refusal
{
    None,
    Sign,
    NoRoomBehind,
    People,
    RightOfWay,
    JunctionTaken,
}

/// <summary>
/// Lets cars into a junction. Whoever is let in gets a place in one line, and where paths touch the later
/// one waits for the earlier; a single line can't run in circles, so nobody blocks each other for good.
/// </summary>
internal sealed class JunctionTraffic(Junction junction, TrafficState state, SignalTimes times)
{
    public readonly record struct Entry(Vehicle Vehicle, TurnLane Turn);

    /// <summary>Metres by which a merging car must be ahead.</summary>
    private const float ZipLead = 3;

    /// <summary>A car that has waited too long for a gap.</summary>
    private Vehicle? _letIn;
    private Func<ulong, bool>? _isWanted;
    private readonly Lane[] _approaches = [.. junction.Turns.Where(turn => !turn.IsFree).Select(turn => turn.From).Distinct()];

    public Junction Junction { get; } = junction;
    public SignalState? Signals { get; } = junction.HasLights ? new SignalState(junction, times) : null;

    /// <summary>In order of precedence.</summary>
    public List<Entry> Line { get; } = [];
    public bool NeedsControl => _approaches.Length > 0;

    public void Step(float seconds)
    {
        Signals?.Advance(seconds, _isWanted ??= IsWanted);
        for (var i = Line.Count - 1; i >= 0; i--)
            if (HasLeft(Line[i]) || ShouldTurnBack(Line[i], seconds))
                Line.RemoveAt(i);

        // Those who have waited longest are asked first.
        Span<float> waits = stackalloc float[_approaches.Length];
        Span<int> order = stackalloc int[_approaches.Length];
        var count = 0;
        for (var i = 0; i < _approaches.Length; i++)
        {
            if (FirstWithoutLeave(_approaches[i]) is not { } vehicle)
                continue;
            waits[count] = -vehicle.Waiting;
            order[count++] = i;
        }
        waits[..count].Sort(order[..count]);
        _letIn = null;
        for (var i = 0; i < count; i++)
        {
            if (FirstWithoutLeave(_approaches[order[i]]) is not { } vehicle)
                continue;
            Ask(vehicle);
            // A steady stream would keep the side road out for ever, so somebody in it makes room.
            if (vehicle.Refusal is Refusal.RightOfWay or Refusal.JunctionTaken && Signals is null && IsDesperate(vehicle))
                _letIn ??= vehicle;
        }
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

    /// <summary>Leave to enter ends when the light changes or the car is held up, as long as it can still stop.</summary>
    private bool ShouldTurnBack(Entry entry, float seconds)
    {
        var (vehicle, turn) = entry;
        var distance = -vehicle.AlongTurn(turn);
        if (distance < 0.5f)
            return false;
        vehicle.Hesitation = vehicle.Speed < 0.3f ? vehicle.Hesitation + seconds : 0;
        var colour = Signals?.ColourOf(turn) ?? SignalColour.Green;
        // Nobody brakes hard for yellow, but everybody does for red.
        if (distance < (colour == SignalColour.Red ? StoppingDistance(vehicle) * 0.5f : StoppingDistance(vehicle)))
            return false;
        if (colour == SignalColour.Green && vehicle.Hesitation < 4)
            return false;
        vehicle.Granted = null;
        return true;
    }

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
        vehicle.Refusal =
            !MayPassSign(vehicle, turn, distance) ? Refusal.Sign
            : !HasRoomBehind(vehicle, turn) ? Refusal.NoRoomBehind
            : PeopleCross(turn) ? Refusal.People
            : MakesRoom(vehicle, turn, distance) || MustWaitForOthers(vehicle, turn, distance) ? Refusal.RightOfWay
            : !FindPlace(vehicle, turn, distance, out place) ? Refusal.JunctionTaken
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

    /// <summary>Cars can zip into one lane; long vehicles stand askew while they turn, so everybody keeps clear of them.</summary>
    public static bool CanZip(Conflict conflict, Vehicle vehicle, Vehicle other) =>
        conflict.Merges && !vehicle.Type.NeedsRoom && !other.Type.NeedsRoom;

    private bool MakesRoom(Vehicle vehicle, TurnLane turn, float distance) =>
        _letIn is not null && turn.ConflictWith(_letIn.Route[0]) is not null && distance > StoppingDistance(vehicle) + 1;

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

    /// <summary>Nobody enters a junction that they could not leave again.</summary>
    private bool HasRoomBehind(Vehicle vehicle, TurnLane turn)
    {
        // Those on a ring keep it turning, even bumper to bumper; others enter only while it flows.
        if (turn.To.Ring is { } ring)
            return turn.From.Ring is not null || IsRingOpen(vehicle, ring);
        var exit = state.On(turn.To);
        var room = float.MaxValue;
        if (exit.Vehicles.Count > 0)
        {
            var last = exit.Vehicles[0];
            room = last.Along - last.Length + last.Speed * last.Speed / (2 * 4);
            if (IsDesperate(vehicle) && last.Speed > 1.5f)
                room += vehicle.Length / 2;
        }
        foreach (var leaving in exit.Leaving)
            room = MathF.Min(room, exit.AlongOf(leaving) - leaving.Length);
        foreach (var obstacle in exit.Obstacles)
            if (obstacle.Speed < 2)
                room = MathF.Min(room, obstacle.Rear);
        if (room == float.MaxValue)
            return true;
        foreach (var entry in Line)
            if (entry.Turn.To == turn.To && entry.Vehicle.Lane != turn.To)
                room -= entry.Vehicle.Length + Following.StandingGap;
        return room >= vehicle.Length + Following.StandingGap;
    }

    private bool IsRingOpen(Vehicle vehicle, int ring)
    {
        var load = state.RingLoad(ring);
        if (!IsDesperate(vehicle))
            return load < (state.IsPleadedFor(ring) ? 0.3f : 0.45f);
        state.PleadFor(ring);
        return load < 0.5f;
    }

    private bool PeopleCross(TurnLane turn)
    {
        foreach (var point in turn.Crossings)
            if (state.On(point.Crossing).Blocks(turn.Curve.At(point.At)))
                return true;
        return false;
    }

    /// <summary>Looks at those with priority who have not been let in yet but would arrive too soon.</summary>
    private bool MustWaitForOthers(Vehicle vehicle, TurnLane turn, float distance)
    {
        var margin = Margin(vehicle, 1.6f);
        foreach (var conflict in turn.Conflicts)
        {
            if (!conflict.MustYield || Signals is not null && Signals.ColourOf(conflict.Other) == SignalColour.Red)
                continue;
            // Who merges need only be there first; the next one lines up behind.
            var canZip = conflict.Merges && !vehicle.Type.NeedsRoom;
            var clear = TravelTime(vehicle, distance + (canZip ? conflict.Start + ZipLead : conflict.End + vehicle.Length), turn.SlowestSpeed);
            var approach = conflict.Other.From;
            var vehicles = state.On(approach).Vehicles;
            for (var i = vehicles.Count - 1; i >= 0; i--)
                if (Arrives(vehicles[i], vehicles[i].Remaining))
                    return true;
            foreach (var previous in approach.Previous)
            foreach (var upstream in state.On(previous).Vehicles)
                if (Arrives(upstream, upstream.Remaining + approach.Length))
                    return true;
            foreach (var obstacle in state.On(approach).Obstacles)
                if (obstacle.Speed > 1 && (approach.Length - obstacle.Front + conflict.OtherStart) / obstacle.Speed < clear + margin)
                    return true;

            bool Arrives(Vehicle other, float toLine) =>
                other != vehicle
                && other.Route.Count > 0
                && other.Route[0] == conflict.Other
                && other.Granted != conflict.Other
                &&
                // Someone who stands at the line has been refused for another reason.
                (other.Speed > 1 || other.Waiting < 1 && toLine < 3)
                && (toLine + conflict.OtherStart) / MathF.Max(other.Speed, 3) < clear + margin + BrakingTime(vehicle, other)
                && !(IsDesperate(vehicle) && toLine > StoppingDistance(other) + 2);
        }
        return false;
    }

    /// <summary>Looks for a place in the line where the car disturbs nobody.</summary>
    private bool FindPlace(Vehicle vehicle, TurnLane turn, float distance, out int place)
    {
        place = -1;
        var (after, before) = (-1, Line.Count);
        for (var i = 0; i < Line.Count; i++)
        {
            var (other, otherTurn) = Line[i];
            if (otherTurn.From == turn.From)
            {
                // Nobody overtakes the car ahead, so nobody may come before it in the line either.
                after = i;
                if (after >= before)
                    return false;
                continue;
            }
            if (SwingTogether(vehicle, turn, other, otherTurn))
                return false;
            if (turn.ConflictWith(otherTurn) is not { } conflict)
                continue;
            var otherAlong = other.AlongTurn(otherTurn);
            if (otherAlong - other.Length > conflict.OtherEnd)
                continue;

            var zips = CanZip(conflict, vehicle, other);
            var arrival = TravelTime(vehicle, distance + (zips ? conflict.End : conflict.Start), turn.SpeedLimit);
            var otherGone = TravelTime(other, conflict.OtherEnd + other.Length * (zips ? 0.7f : 1) - otherAlong, otherTurn.SlowestSpeed);
            if (
                other.Speed > 0.5f
                && otherGone
                    + (
                        zips ? 0.5f
                        : other.Type.NeedsRoom ? 1.2f
                        : 0.2f
                    )
                    < arrival
            )
                after = i;
            else
            {
                var gone = TravelTime(vehicle, distance + (zips ? conflict.Start + ZipLead : conflict.End + vehicle.Length), turn.SlowestSpeed);
                var otherArrival = (conflict.OtherStart - otherAlong) / MathF.Max(other.Speed, 4);
                if (
                    gone + Margin(vehicle, 1.5f) + BrakingTime(vehicle, other) > otherArrival
                    || conflict.OtherStart - otherAlong < StoppingDistance(other) + 2
                )
                    return false;
                before = Math.Min(before, i);
            }
            if (after >= before)
                return false;
        }
        place = after + 1;
        return true;
    }

    /// <summary>Long vehicles swing out of their lane while they turn: not beside each other, and not with anybody coming round the same corner.</summary>
    private static bool SwingTogether(Vehicle vehicle, TurnLane turn, Vehicle other, TurnLane otherTurn)
    {
        if (turn.Direction == TurnDirection.Straight && otherTurn.Direction == TurnDirection.Straight)
            return false;
        var (comesFromThere, goesThere) = (turn.FromArm == otherTurn.ToArm, turn.ToArm == otherTurn.FromArm);
        return vehicle.Type.NeedsRoom && other.Type.NeedsRoom
            ? comesFromThere || goesThere || turn.FromArm == otherTurn.FromArm
            : (vehicle.Type.NeedsRoom || other.Type.NeedsRoom) && comesFromThere && goesThere;
    }
}
