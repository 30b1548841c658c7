using Movaria.Game.Driving;
using Movaria.Roads.Network;

namespace Movaria.Game.Rules.Indicators;

// A change of lane: it counts once the car is well over the line, so that wandering is none.
public sealed partial class BlinkerUsageRule
{
    private const float LANE_DISTANCE_BIAS = 0.5f,
        NODE_MAX_DISTANCE = 2.5f;

    /// <summary>Metres from a lane's middle within which a car has chosen it; after a turn many straddle two at first.</summary>
    private const float Settled = 0.8f;

    /// <summary>Metres at both ends of a road in which cars swing into and out of their turns.</summary>
    private const float Swing = 10;

    /// <summary>Seconds for which a signal still counts: many end it as soon as the nose is over the line.</summary>
    private const float Afterglow = 2;

    private Lane? _lastLane,
        _touchedLane;
    private (BlinkerState Side, double Until) _lastSignal;

    private void CheckLaneChange()
    {
        if (Blinker != BlinkerState.None)
            _lastSignal = (Blinker, Time.Now + Afterglow);
        if (LaneFacts.LaneFollowedBy(Car.Transform, NODE_MAX_DISTANCE) is not var (lane, along, offset) || lane == _lastLane)
            return;

        if (_lastLane is not { } old || (old.Left != lane && old.Right != lane) || along < Swing || along > lane.Length - Swing)
        {
            _lastLane = lane is not TurnLane && offset < Settled ? lane : null;
            return;
        }

        float fromOld = lane.Road!.Kind.LaneWidth - offset;
        if (offset > fromOld * LANE_DISTANCE_BIAS)
        {
            // A car can straddle the line for a long time.
            if (_touchedLane != lane)
                Log.Info($"MISSIONS - New closest node but still closer to old segment. Ignoring. {fromOld} {offset}");
            _touchedLane = lane;
            return;
        }

        (_lastLane, _touchedLane) = (lane, null);
        var side = old.Left == lane ? BlinkerState.Left : BlinkerState.Right;
        Log.Info($"MISSIONS - New lane {fromOld}, {offset}, {side}");
        if (Car.Speed > 0)
            JudgeLaneChange(side);
    }

    private void JudgeLaneChange(BlinkerState side)
    {
        if (_lastSignal.Side != side || _lastSignal.Until < Time.Now)
            Penalize(laneSwitchPenalty);
        else if (!Car.Lights.Hazard)
            Reward(blinkerUseReward);
    }
}
