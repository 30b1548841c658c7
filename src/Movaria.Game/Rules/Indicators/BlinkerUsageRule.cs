using Movaria.Game.Driving;
using Movaria.Game.States;

namespace Movaria.Game.Rules.Indicators;

/// <summary>The indicators: as a global rule it judges changes of lane, over a junction the turn through it.</summary>
[ExclusiveRule]
public sealed partial class BlinkerUsageRule : TrafficRule, IGlobalRule
{
    private static readonly Verdict blinkerUseReward = new(nameof(blinkerUseReward), "BLINKER_REWARD"),
        blinkerUsePenalty = new(nameof(blinkerUsePenalty), "BLINKER_PENALTY"),
        laneSwitchPenalty = new(nameof(blinkerUsePenalty), "BLINKER_LANE_PENALTY");

    private static BlinkerState Blinker => LevelManager.Instance.VehicleControllerManager.GetBlinkerState();

    public override void OnRuleActivate()
    {
        _lastLane = null;
        BeginTurn();
    }

    public override void OnRuleRemove()
    {
        if (Localized && IsJudging)
            JudgeTurn();
    }

    public override void Process()
    {
        if (Localized)
            WatchTurn();
        else
            CheckLaneChange();
    }
}
