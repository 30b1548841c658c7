using Movaria.Game.City;
using Movaria.Game.City.Traffic;
using Movaria.Game.Driving;
using Movaria.Game.Rules.Everywhere;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;
using Movaria.Traffic;

namespace Movaria.Game.Rules.Junctions;

/// <summary>
/// Checks two things at a junction: that the signs and lights at its edge let the driver in and out again where he does,
/// and that he gives way to those who go first. Its zone begins at the lines.
/// </summary>
[ExclusiveRule]
public sealed class IntersectionRule(Junction junction, List<JunctionSign> signs) : TrafficRule
{
    /// <summary>Metres between the outlines of two moving cars. Less is too close.</summary>
    private const float YIELD_DISTANCE = 1.5f;
    private const float Moving = 0.5f;

    /// <summary>In m/s². Some brake so hard for a driver who will long be gone: he is to blame only if they would have hit him.</summary>
    private const float EmergencyBraking = 6;

    /// <summary>Seconds. If another car gets to a spot sooner after the driver, or he after it, they have only just missed each other.</summary>
    private const float NearMiss = 0.7f;

    /// <summary>Degrees from its first direction at which a car counts as turning.</summary>
    private const float Turning = 20;

    /// <summary>Degrees between the ways of two cars that cross.</summary>
    private const float Crossing = 30;

    /// <summary>The cosine of the angle within which a car follows a road.</summary>
    private const float Following = 0.5f;

    private static readonly Verdict yieldPenalty = new(nameof(yieldPenalty), "YIELD_RIGHT"),
        yieldAtSign = new(nameof(yieldPenalty), "YIELD_INCOMING"),
        yieldToOncoming = new(nameof(yieldPenalty), "YIELD_ONCOMING");

    /// <summary>At an all-way stop: the cars that were in the junction before the driver.</summary>
    private readonly List<Vehicle> _wereFirst = [];
    private readonly List<Vehicle> _blamedFor = [];

    /// <summary>Those who brake hard for the driver, as they were when they began: the time, where on their turn, and their speed.</summary>
    private readonly Dictionary<Vehicle, (double Since, float Along, float Speed)> _braking = [];
    private Vector3 _initialDirection;

    /// <summary>The road by which the driver has come in. Null if he was put here or backs in, and when he has made his mistake.</summary>
    private Arm? _entry;
    private bool _isInside;

    public override void OnRuleActivate()
    {
        _initialDirection = Car.Transform.Forward;
        _isInside = false;
        // A car that is put inside, or backs in, has passed no line.
        _entry = Car.Speed >= 0 && ArmAlong(-Car.Transform.Forward) is { } arm && !HasPassedLine(arm) ? arm : null;
        _blamedFor.Clear();
        _braking.Clear();
        _wereFirst.Clear();
    }

    public override void OnRuleRemove()
    {
        if (_entry is not null && _isInside && IsJudging && Car.Speed > 0 && ArmAlong(Car.Transform.Forward) is { } exit)
            AskSigns(_entry, exit);
    }

    public override void Process()
    {
        if (_entry is null)
            return;

        if (!_isInside && HasPassedLine(_entry))
        {
            (_isInside, _initialDirection) = (true, Car.Transform.Forward);
            NoteWhoWasFirst();
            AskSigns(_entry, exit: null);
        }

        if (_entry is not null && junction.Roundabout is null)
            CheckRightOfWay(_entry);
    }

    /// <summary>By more than one needs to see who comes.</summary>
    private static bool HasPassedLine(Arm entry) =>
        Vector3.Dot(JunctionZones.LineOf(entry) - NoseOf(Car), entry.Outward) > JunctionZones.BehindLine - 0.5f;

    private void NoteWhoWasFirst()
    {
        var vehicles = CityMap.Instance.Traffic.Vehicles;
        for (int i = 0; i < vehicles.Count && junction.Node.Control == JunctionControl.AllWayStop; i++)
        {
            if (vehicles[i].Lane is TurnLane turn && turn.Junction == junction)
                _wereFirst.Add(vehicles[i]);
        }
    }

    /// <param name="exit">None for a driver who comes in.</param>
    private void AskSigns(Arm entry, Arm? exit)
    {
        foreach (var sign in signs)
        {
            if (sign.Arm != entry || (exit is null ? sign.MayEnter() : sign.MayTake(exit)))
                continue;

            Penalize(sign.Offence);
            // One mistake is enough.
            _entry = null;
            return;
        }
    }

    private void CheckRightOfWay(Arm entry)
    {
        // A car that waits takes nobody's right of way, unless it has stopped in the middle of it.
        bool isDriving = Car.Speed > Moving;
        var own = TrafficManager.Instance.Player!.Outline;
        var vehicles = CityMap.Instance.Traffic.Vehicles;
        for (int i = 0; i < vehicles.Count; i++)
        {
            var car = vehicles[i];
            if (car.Turn is not { } turn || turn.Junction != junction || _blamedFor.Contains(car) || !GoesFirst(car, turn, entry))
                continue;

            bool isInItsWay = IsOnLineOf(car, turn, own, MathF.Max(0, car.AlongTurn(turn)), turn.Length);
            if (isDriving)
                NoteWhetherItBrakes(car, turn, own);
            else if (!isInItsWay)
                _braking.Remove(car);
            if ((isDriving && isInItsWay && IsTooCloseTo(car, turn, own)) || HadToBrake(car, turn, own))
            {
                _blamedFor.Add(car);
                Penalize(MistakeTowards(turn, entry));
            }
        }
    }

    private Verdict MistakeTowards(TurnLane turn, Arm entry)
    {
        if (!IsOncoming(turn, entry))
            return turn.FromArm.Regulation == Regulation.RightOfWay ? yieldAtSign : yieldPenalty;

        bool isLeft =
            turn.Direction == TurnDirection.Left
            || Car.Lights.Indicator == BlinkerState.Left
            || Ground.Turn(_initialDirection, Car.Transform.Forward) > Turning;
        return isLeft ? yieldToOncoming : WrongWayRule.wrongWayPenalty;
    }

    private void NoteWhetherItBrakes(Vehicle car, TurnLane turn, Outline own)
    {
        // A car behind the driver has to keep its own distance.
        if (car.BrakingForPlayer > EmergencyBraking && AngleBetween(car, own) > Crossing)
            _braking.TryAdd(car, (Time.Now, car.AlongTurn(turn), car.Speed));
    }

    /// <summary>Whether a car that has braked hard for the driver would hit him now if it hadn't, or only just miss him.</summary>
    private bool HadToBrake(Vehicle car, TurnLane turn, Outline own)
    {
        if (!_braking.TryGetValue(car, out var before))
            return false;

        float nose = before.Along + before.Speed * (float)(Time.Now - before.Since),
            spare = before.Speed * NearMiss;
        return IsOnLineOf(car, turn, own, MathF.Max(0, nose - car.Length - spare), MathF.Min(nose + spare, turn.Length));
    }

    /// <summary>One that passes close by in the opposite direction loses nothing.</summary>
    private static bool IsTooCloseTo(Vehicle car, TurnLane turn, Outline own) =>
        car.Lane == turn
        && car.Speed > Moving
        && AngleBetween(car, own) is > Crossing and < 180 - Crossing
        && car.Outline.DistanceTo(own) <= YIELD_DISTANCE;

    private static float AngleBetween(Vehicle car, Outline own) => MathF.Abs(Ground.Turn(car.Pose.Heading, own.Heading));

    /// <summary>Whether the driver stands or drives on a stretch of the line that the other car follows.</summary>
    private static bool IsOnLineOf(Vehicle car, TurnLane turn, Outline own, float from, float to)
    {
        var taken = own.Grown(car.Type.Width / 2);
        for (float along = from; along < to; along += 0.5f)
        {
            if (taken.Covers(turn.Curve.AtExtended(along)))
                return true;
        }

        return false;
    }

    /// <summary>
    /// Whether the car goes before any of the turns that the driver can make from his road. Which one he makes needn't be
    /// known: if he gets in the car's way, it is one of these.
    /// </summary>
    private bool GoesFirst(Vehicle car, TurnLane turn, Arm entry)
    {
        if (junction.Node.Control == JunctionControl.AllWayStop)
            return _wereFirst.Contains(car);
        // Traffic lights keep crossing traffic apart.
        if (junction.HasLights && !IsOncoming(turn, entry))
            return false;

        foreach (var conflict in turn.Conflicts)
        {
            if (conflict.Other.FromArm == entry && conflict.Other.ConflictWith(turn) is { MustYield: true })
                return true;
        }

        return false;
    }

    private static bool IsOncoming(TurnLane turn, Arm entry) => Vector3.Dot(turn.FromArm.Outward, entry.Outward) < -0.7f;

    /// <summary>The one nearest to the car's nose of those that lead in a direction.</summary>
    private Arm? ArmAlong(Vector3 direction)
    {
        var (nearest, least) = ((Arm?)null, float.MaxValue);
        foreach (var arm in junction.Arms)
        {
            if (Vector3.Dot(arm.Outward, direction) > Following && JunctionZones.DistanceToLine(arm, NoseOf(Car)) is var distance && distance < least)
                (nearest, least) = (arm, distance);
        }

        return nearest;
    }
}
