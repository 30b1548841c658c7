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
/// Checks two things at a junction: that the signs and lights at its edge let the driver in, and that he gives way to
/// those who go first.
/// </summary>
[ExclusiveRule]
public sealed class IntersectionRule(Junction junction, List<JunctionSign> signs) : TrafficRule
{
    /// <summary>Metres between the outlines of two moving cars. Less is too close.</summary>
    private const float YIELD_DISTANCE = 1.5f;
    private const float Moving = 0.5f;

    /// <summary>In m/s². A car that has to brake harder for the driver hasn't been given its right of way, however far off it stops.</summary>
    private const float EmergencyBraking = 6;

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
    private Vector3 _initialDirection;

    /// <summary>The road by which the driver has come in. Null if he was put here or backs in, and when he has made his mistake.</summary>
    private Arm? _entry;
    private bool _hasPassedLine;

    /// <summary>The light that has let the driver in for a left turn only.</summary>
    private JunctionSign? _arrow;

    public override void OnRuleActivate()
    {
        _initialDirection = Car.Transform.Forward;
        (_hasPassedLine, _arrow) = (false, null);
        // A car that is put here, or backs in, has passed no line.
        _entry = IsJudging && Car.Speed > 0 ? ArmBehind(Car) : null;
        _blamedFor.Clear();
        _wereFirst.Clear();
        var vehicles = CityMap.Instance.Traffic.Vehicles;
        for (int i = 0; i < vehicles.Count && junction.Node.Control == JunctionControl.AllWayStop; i++)
        {
            if (vehicles[i].Lane is TurnLane turn && turn.Junction == junction)
                _wereFirst.Add(vehicles[i]);
        }
    }

    public override void OnRuleRemove()
    {
        if (_arrow.Alive is { } arrow && IsJudging && Car.Speed > 0 && Ground.Turn(_initialDirection, Car.Transform.Forward) is > -135 and < Turning)
            Penalize(arrow.Offence);
    }

    public override void Process()
    {
        if (_entry is null)
            return;

        if (!_hasPassedLine)
        {
            // Between roads that meet at odd angles the zone may begin before a line.
            _hasPassedLine = Vector3.Dot(JunctionZones.LineOf(_entry) - NoseOf(Car), _entry.Outward) > JunctionZones.BehindLine - 0.5f;
            if (_hasPassedLine)
                AskSigns(_entry);
        }
        // A car that waits takes nobody's right of way.
        else if (junction.Roundabout is null && Car.Speed > Moving)
            CheckRightOfWay(_entry);
    }

    private void AskSigns(Arm entry)
    {
        foreach (var sign in signs)
        {
            if (sign.Arm != entry)
                continue;

            switch (sign.MayEnter())
            {
                case Entry.OnlyToTheLeft:
                    _arrow = sign;
                    break;
                case Entry.Refused:
                    Penalize(sign.Offence);
                    // One mistake is enough.
                    _entry = null;
                    return;
            }
        }
    }

    private void CheckRightOfWay(Arm entry)
    {
        var own = TrafficManager.Instance.Player!.Outline;
        var vehicles = CityMap.Instance.Traffic.Vehicles;
        for (int i = 0; i < vehicles.Count; i++)
        {
            var car = vehicles[i];
            if (car.Speed < Moving || car.Turn is not { } turn || turn.Junction != junction || _blamedFor.Contains(car))
                continue;

            // A car behind the driver has to keep its own distance, and one that passes close by in the opposite direction
            // loses nothing.
            float angle = MathF.Abs(Ground.Turn(car.Pose.Heading, own.Heading));
            if (
                angle > Crossing
                && GoesFirst(car, turn, entry)
                && (car.BrakingForPlayer > EmergencyBraking || (angle < 180 - Crossing && IsTooCloseTo(car, turn, own)))
                && MistakeTowards(car, turn, own, entry) is { } mistake
            )
            {
                _blamedFor.Add(car);
                Penalize(mistake);
            }
        }
    }

    /// <summary>
    /// Who turns right, or goes straight on past oncoming cars, only passes them. Some brake all the same, because he might
    /// still come their way: he is to blame only if he does.
    /// </summary>
    private Verdict? MistakeTowards(Vehicle car, TurnLane turn, Outline own, Arm entry)
    {
        bool isOncoming = IsOncoming(turn, entry);
        float turned = Ground.Turn(_initialDirection, Car.Transform.Forward);
        bool isLeft = turn.Direction == TurnDirection.Left || Car.Lights.Indicator == BlinkerState.Left || turned > Turning;
        bool isRight = Car.Lights.Indicator == BlinkerState.Right || turned < -Turning;
        if ((isRight || (isOncoming && !isLeft)) && !IsOnLineOf(car, turn, own))
            return null;
        if (isOncoming)
            return isLeft ? yieldToOncoming : WrongWayRule.wrongWayPenalty;
        return turn.FromArm.Regulation == Regulation.RightOfWay ? yieldAtSign : yieldPenalty;
    }

    private static bool IsTooCloseTo(Vehicle car, TurnLane turn, Outline own) =>
        car.Lane == turn && car.Outline.DistanceTo(own) <= YIELD_DISTANCE && IsOnLineOf(car, turn, own);

    /// <summary>Whether the driver stands or drives on the line that the other car still has before it.</summary>
    private static bool IsOnLineOf(Vehicle car, TurnLane turn, Outline own)
    {
        var taken = own.Grown(car.Type.Width / 2);
        for (float along = car.Lane == turn ? car.Along : 0; along < turn.Length; along += 0.5f)
        {
            if (taken.Covers(turn.Curve.At(along)))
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

    private Arm? ArmBehind(VehicleController car)
    {
        var (nearest, least) = ((Arm?)null, float.MaxValue);
        foreach (var arm in junction.Arms)
        {
            if (
                Vector3.Dot(-arm.Outward, car.Transform.Forward) > Following
                && JunctionZones.DistanceToLine(arm, NoseOf(car)) is var distance
                && distance < least
            )
                (nearest, least) = (arm, distance);
        }

        return nearest;
    }
}
