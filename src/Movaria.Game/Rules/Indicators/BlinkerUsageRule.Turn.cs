using Movaria.Game.Driving;
using Movaria.Game.Rules.Junctions;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.Game.Rules.Indicators;

// A turn: switching on late is accepted, switching off before it is done is not.
public sealed partial class BlinkerUsageRule
{
    /// <summary>Degrees after which the indicator ends by itself.</summary>
    private const float FullTurn = 88;

    /// <summary>A gentler turn is done when the car is within so many degrees of its new road, or roughly so with its nose on it.</summary>
    private const float LinedUp = 15,
        Taken = 45;

    private BlinkerState _forceBlinkerState;
    private bool _hasSignalled,
        _hasMisled,
        _blinkerTurnedOffDuringTurn,
        _isTurnDone;

    /// <summary>None for the rule about changes of lane.</summary>
    public TurnLane? Turn { get; private init; }

    public static void LayOver(SceneObject parent, TurnLane turn)
    {
        var rule = new BlinkerUsageRule { Turn = turn, _forceBlinkerState = turn.Signal };
        RuleZone.Add(parent, rule, turn.Curve.At(0), turn.Curve.DirectionAt(0), JunctionZones.Outline(turn.Junction));
    }

    /// <summary>Whether a car that is past the line still has to signal: it is being judged, or would be as soon as it drives on.</summary>
    public bool WantsSignal(VehicleController car) => TrafficRulesManager.Instance.ActiveRules.Contains(this) ? !_isTurnDone : Concerns(car);

    private static bool IsDone(TurnLane turn, VehicleController car) =>
        MathF.Abs(Ground.Turn(turn.Curve.DirectionAt(0), car.Transform.Forward)) > FullTurn
        || OffNewRoad(turn, car) < LinedUp
        || (OffNewRoad(turn, car) < Taken && Vector3.Dot(NoseOf(car) - turn.To.Curve.At(0), turn.To.Curve.DirectionAt(0)) > 0);

    /// <summary>A route may cross one junction twice: each crossing has its zone, for those who come in its way.</summary>
    protected override bool Concerns(VehicleController car) =>
        Facing(car) > 0.7f && Transform.ToLocal(NoseOf(car)) is { X: > -6 and < 6, Z: < 2 * JunctionZones.BehindLine };

    private void BeginTurn() => _hasSignalled = _hasMisled = _blinkerTurnedOffDuringTurn = _isTurnDone = false;

    private void WatchTurn()
    {
        _isTurnDone |= IsDone(Turn!, Car);
        Car.Lights.IsInTurn = !_isTurnDone;
        if (Blinker == _forceBlinkerState)
            (_hasSignalled, _blinkerTurnedOffDuringTurn) = (true, _blinkerTurnedOffDuringTurn && _isTurnDone);
        else if (Blinker == BlinkerState.None)
            _blinkerTurnedOffDuringTurn |= _hasSignalled && !_isTurnDone;
        else
            _hasMisled |= !_isTurnDone;
    }

    private void JudgeTurn()
    {
        // Who leaves the route here needs another signal, or none.
        bool hasTakenIt =
            OffNewRoad(Turn!, Car) < Taken && Vector3.Distance(Car.Transform.Position, Turn!.Curve.At(Turn.Length)) < 4 + Car.Design.Size.Length;
        if (_forceBlinkerState == BlinkerState.None || !hasTakenIt)
            return;

        if (!_hasSignalled || _hasMisled || _blinkerTurnedOffDuringTurn || Car.Lights.Hazard)
            Penalize(blinkerUsePenalty);
        else
            Reward(blinkerUseReward);
    }

    private static float OffNewRoad(TurnLane turn, VehicleController car) =>
        MathF.Abs(Ground.Turn(car.Transform.Forward, turn.To.Curve.DirectionAt(0)));
}
