using Movaria.Game.City;
using Movaria.Game.City.Traffic;
using Movaria.Game.Driving;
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
    /// <summary>Metres between the outlines of two cars that drive.</summary>
    private const float YIELD_DISTANCE = 1.5f;
    private const float Moving = 0.5f;

    /// <summary>In m/s². Who has to brake harder for the driver has lost his way to him, however far off he comes to a halt.</summary>
    private const float EmergencyBraking = 6;

    /// <summary>Degrees off the way in from which a car is turning.</summary>
    private const float Turning = 20;

    /// <summary>Degrees between the ways of two cars that cross.</summary>
    private const float Crossing = 30;

    /// <summary>The cosine of the angle within which a car follows a road.</summary>
    private const float Following = 0.5f;

    private static readonly Verdict yieldPenalty = new(nameof(yieldPenalty), "YIELD_RIGHT"),
        yieldAtSign = new(nameof(yieldPenalty), "YIELD_INCOMING"),
        yieldToOncoming = new(nameof(yieldPenalty), "YIELD_ONCOMING");

    /// <summary>Where all must stop, those who were in the junction before the driver.</summary>
    private readonly List<Vehicle> _wereFirst = [];
    private readonly List<Vehicle> _blamedFor = [];
    private Vector3 _initialDirection;

    /// <summary>By which the driver has come in; null if there is none, and once he isn't judged any more.</summary>
    private Arm? _entry;
    private bool _hasPassedLine;

    /// <summary>It lets the driver turn left, and go nowhere else.</summary>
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
        // Waiting takes nobody's way.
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

            // Who follows the driver has to keep his distance, and who passes him close by the other way loses nothing.
            float angle = MathF.Abs(Ground.Turn(car.Pose.Heading, own.Heading));
            if (
                angle > Crossing
                && GoesFirst(car, turn, entry)
                && (car.BrakingForPlayer > EmergencyBraking || (angle < 180 - Crossing && IsTooCloseTo(car, turn, own)))
            )
            {
                _blamedFor.Add(car);
                Penalize(
                    IsOncoming(turn, entry) ? yieldToOncoming
                    : turn.FromArm.Regulation == Regulation.RightOfWay ? yieldAtSign
                    : yieldPenalty
                );
            }
        }
    }

    /// <summary>The driver is on the line that the other still has to drive.</summary>
    private static bool IsTooCloseTo(Vehicle car, TurnLane turn, Outline own)
    {
        if (car.Lane != turn || car.Outline.DistanceTo(own) > YIELD_DISTANCE)
            return false;

        var taken = own.Grown(car.Type.Width / 2);
        for (float along = car.Along; along < turn.Length; along += 0.5f)
        {
            if (taken.Covers(turn.Curve.At(along)))
                return true;
        }

        return false;
    }

    /// <summary>Before some way that the driver can take from his road. In the way of another he is on just that one.</summary>
    private bool GoesFirst(Vehicle car, TurnLane turn, Arm entry)
    {
        if (junction.Node.Control == JunctionControl.AllWayStop)
            return _wereFirst.Contains(car);
        // Lights part those who cross.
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
