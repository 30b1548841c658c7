using Movaria.Game.City.Traffic;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;
using Movaria.Traffic;

namespace Movaria.Game.Rules.Junctions;

/// <summary>Judges the way into a junction by what the lights and signs before it have told it, and the right of way inside.</summary>
[ExclusiveRule]
public sealed class IntersectionRule : TrafficRule
{
    /// <summary>Metres between the outlines of two cars.</summary>
    private const float YIELD_DISTANCE = 1.5f;

    /// <summary>The same for a car that brakes with more than so many m/s²: it is only its driver who keeps the two apart.</summary>
    private const float CutOffDistance = 6,
        HardBraking = 4;
    private const float Moving = 0.5f;

    /// <summary>Degrees off the way in from which a car is turning.</summary>
    private const float Turning = 20;

    private static readonly Verdict redLightPenalty = new(nameof(redLightPenalty), "RED_LIGHT"),
        stopSignPenalty = new(nameof(stopSignPenalty), "STOP_SIGN"),
        yieldPenalty = new(nameof(yieldPenalty), "YIELD_RIGHT");

    /// <summary>With the heading that each came in with.</summary>
    private readonly List<(TrafficBody Car, Vector3 Direction)> _otherCars = [];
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
        // A car that is put here, or backs in, has passed no line.
        _checkEntry = IsJudging && Car.Speed > 0;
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
        else if (_entry is { Regulation: Regulation.GiveWayToRight or Regulation.Stop } && !MustYield && !IsRoundabout)
            CheckRightOfWay();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Close();
    }

    protected override void OnOtherCarEntered(TrafficBody car)
    {
        // Where all must stop, the one who was first goes first.
        if (_entry is null || Junction.Node.Control != JunctionControl.AllWayStop)
            _otherCars.Add((car, car.Transform.Forward));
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

    private void CheckRightOfWay()
    {
        // Waiting takes nobody's way, and neither does turning right.
        if (Car.Speed < Moving || TurnedLeft < -Turning)
            return;

        var own = TrafficManager.Instance.Player!.Outline;
        foreach (var (car, direction) in _otherCars)
        {
            if (!car.IsAlive || car.IsWreck || Ground.Turn(_initialDirection, direction) is < 30 or > 150)
                continue;

            // Who turns left goes round the other corner than one who comes from the right and turns right.
            if (TurnedLeft > Turning && car.Vehicle.Lane is TurnLane { Direction: TurnDirection.Right })
                continue;

            var other = car.Vehicle.Outline;
            float tooNear = car.Vehicle.Acceleration < -HardBraking ? CutOffDistance : YIELD_DISTANCE;
            if (IsAboutToCross(other, own) && other.DistanceTo(own) < tooNear)
            {
                OnOtherCarExited(car.Object);
                Penalize(yieldPenalty);
                return;
            }
        }
    }

    /// <summary>Its way crosses the driver's by more than 30°, and it has not gone by yet.</summary>
    private static bool IsAboutToCross(Outline other, Outline own) =>
        MathF.Abs(Ground.Turn(other.Heading, own.Heading)) is > 30 and < 150 && Vector3.Dot(own.Middle - other.Middle, other.Heading) > 0;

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
