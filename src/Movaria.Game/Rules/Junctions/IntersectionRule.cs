using Movaria.Game.City;
using Movaria.Game.City.Traffic;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;
using Movaria.Traffic;

namespace Movaria.Game.Rules.Junctions;

/// <summary>
/// Checks two things at a junction: that the driver was allowed to enter, which its lights and stop signs decide, and
/// that he gives way to those who go first.
/// </summary>
[ExclusiveRule]
public sealed class IntersectionRule : TrafficRule
{
    /// <summary>Metres between the outlines of two cars.</summary>
    private const float YIELD_DISTANCE = 1.5f;

    /// <summary>The same for a car that has braked with more than so many m/s²: it is only its driver who keeps the two apart.</summary>
    private const float CutOffDistance = 6,
        HardBraking = 4;
    private const float Moving = 0.5f;

    /// <summary>On the main road a car may have to stop before it reaches the junction: braking in m/s², and metres to the junction.</summary>
    private const float EmergencyBraking = 6,
        InSight = 30;

    /// <summary>Degrees off the way in from which a car is turning.</summary>
    private const float Turning = 20;

    private static readonly Verdict redLightPenalty = new(nameof(redLightPenalty), "RED_LIGHT"),
        stopSignPenalty = new(nameof(stopSignPenalty), "STOP_SIGN"),
        yieldPenalty = new(nameof(yieldPenalty), "YIELD_RIGHT"),
        yieldAtSign = new(nameof(yieldPenalty), "YIELD_INCOMING");

    /// <summary>With the heading that each came in with, and whether it has had to brake hard since the driver came in.</summary>
    private readonly List<(IStreetBody Car, Vector3 Direction, bool HasBraked)> _otherCars = [];
    private readonly List<Vehicle> _cutOff = [];
    private bool _checkEntry;
    private bool _mustTurnLeft;
    private Vector3 _initialDirection;
    private Arm? _entry;

    public required Junction Junction { get; init; }

    public bool EntryAllowed { get; set; } = true;

    /// <summary>The main light is red, and only the arrow lets the car in.</summary>
    public bool OnlyToTheLeft { get; set; }

    public bool MustYield { get; set; }

    public bool IsRoundabout => Junction.Roundabout is not null;

    private float TurnedLeft => Ground.Turn(_initialDirection, Car.Transform.Forward);

    public void ResetCheckEntry() => _checkEntry = true;

    public override void OnRuleActivate()
    {
        _initialDirection = Car.Transform.Forward;
        _cutOff.Clear();
        // A car that is put here, or backs in, has passed no line.
        _checkEntry = IsJudging && Car.Speed > 0;
        for (int i = 0; i < _otherCars.Count; i++)
            _otherCars[i] = _otherCars[i] with { HasBraked = false };
        _entry = _checkEntry ? NearestArm(NoseOf(Car)) : null;
    }

    public override void OnRuleRemove()
    {
        if (_mustTurnLeft && IsJudging && Car.Speed > 0 && TurnedLeft is > -135 and < Turning)
            Penalize(redLightPenalty);
        Close();
    }

    public override void Process()
    {
        if (_checkEntry)
            CheckEntry();
        else if (_entry is not null && JudgesRightOfWay(_entry.Regulation))
            CheckRightOfWay();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Close();
    }

    protected override void OnOtherCarEntered(IStreetBody car)
    {
        // Where all must stop, the one who was first goes first.
        if (_entry is null || Junction.Node.Control != JunctionControl.AllWayStop)
            _otherCars.Add((car, car.Object.Transform.Forward, false));
    }

    protected override void OnOtherCarExited(SceneObject car)
    {
        for (int i = _otherCars.Count - 1; i >= 0; i--)
        {
            if (_otherCars[i].Car.Object == car)
                _otherCars.RemoveAt(i);
        }
    }

    private void Close() => (EntryAllowed, OnlyToTheLeft, MustYield, _mustTurnLeft, _entry) = (!Junction.HasLights, false, false, false, null);

    private void CheckEntry()
    {
        _checkEntry = false;
        _mustTurnLeft = EntryAllowed && OnlyToTheLeft;
        if (!EntryAllowed)
            Penalize(Junction.HasLights ? redLightPenalty : stopSignPenalty);
    }

    private bool JudgesRightOfWay(Regulation regulation) =>
        !IsRoundabout
        && regulation switch
        {
            Regulation.Yield or Regulation.GiveWayToRight => true,
            // After a stop sign that was ignored, one mistake is enough.
            Regulation.Stop => !MustYield,
            _ => false,
        };

    private void CheckRightOfWay()
    {
        // Waiting takes nobody's way.
        if (Car.Speed < Moving)
            return;

        var own = TrafficManager.Instance.Player!.Outline;
        for (int i = 0; i < _otherCars.Count; i++)
        {
            var (car, direction, hasBraked) = _otherCars[i];
            if (!car.IsAlive || car.IsWreck || car.Vehicle.Lane is not TurnLane turn || !HasPriority(turn, direction))
                continue;

            hasBraked |= Brakes(car.Vehicle, HardBraking);
            _otherCars[i] = (car, direction, hasBraked);
            if (IsInTheWayOf(car.Vehicle, turn, own) && car.Vehicle.Outline.DistanceTo(own) < (hasBraked ? CutOffDistance : YIELD_DISTANCE))
            {
                _otherCars.RemoveAt(i);
                Blame(car.Vehicle, turn);
                return;
            }
        }

        if (_entry!.Regulation != Regulation.GiveWayToRight)
            CheckMainRoad(own);
    }

    /// <summary>A car that stands keeps its foot on the brake, such as a tram at its stop. Nobody has made it do so.</summary>
    private static bool Brakes(Vehicle car, float limit) => car.Speed > Moving && car.Acceleration < -limit;

    private void CheckMainRoad(Outline own)
    {
        var vehicles = CityMap.Instance.Traffic.Vehicles;
        for (int i = 0; i < vehicles.Count; i++)
        {
            var car = vehicles[i];
            if (!Brakes(car, EmergencyBraking) || car.Remaining > InSight)
                continue;

            foreach (var next in car.Lane.Next)
            {
                if (
                    next is TurnLane { Direction: TurnDirection.Straight, FromArm.Regulation: Regulation.RightOfWay } turn
                    && turn.Junction == Junction
                    && HasPriority(turn, car.Pose.Heading)
                    && IsInTheWayOf(car, turn, own)
                )
                    Blame(car, turn);
            }
        }
    }

    /// <summary>Coming from a side: behind a sign all who are on the main road go first, elsewhere those from the right.</summary>
    private bool HasPriority(TurnLane turn, Vector3 direction)
    {
        float angle = Ground.Turn(_initialDirection, direction);
        // Turning right takes no way from those who come from there.
        return MathF.Abs(angle) is >= 30 and <= 150 && (angle > 0 ? TurnedLeft >= -Turning : turn.FromArm.Regulation == Regulation.RightOfWay);
    }

    /// <summary>Once for each car.</summary>
    private void Blame(Vehicle car, TurnLane turn)
    {
        if (_cutOff.Contains(car))
            return;

        _cutOff.Add(car);
        Penalize(turn.FromArm.Regulation == Regulation.RightOfWay ? yieldAtSign : yieldPenalty);
    }

    /// <summary>The driver is on the line that the other still has to drive, and crosses it by more than 30°. Cars that pass close by are not.</summary>
    private static bool IsInTheWayOf(Vehicle other, TurnLane turn, Outline own)
    {
        if (MathF.Abs(Ground.Turn(other.Pose.Heading, own.Heading)) is < 30 or > 150)
            return false;

        var taken = own.Grown(other.Type.Width / 2);
        for (float along = other.Lane == turn ? other.Along : 0; along < turn.Length; along += 0.5f)
        {
            if (taken.Covers(turn.Curve.At(along)))
                return true;
        }

        return false;
    }

    private Arm NearestArm(Vector3 point)
    {
        var nearest = Junction.Arms[0];
        foreach (var arm in Junction.Arms)
        {
            if (Vector3.DistanceSquared(JunctionZones.LineOf(arm), point) < Vector3.DistanceSquared(JunctionZones.LineOf(nearest), point))
                nearest = arm;
        }

        return nearest;
    }
}
