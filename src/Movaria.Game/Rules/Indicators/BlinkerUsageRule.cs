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

    private static BlinkerState Blinker => Car.Lights.Indicator;

    public override void OnRuleActivate()
    {
        _lastLane = null;
        BeginTurn();
    }

    public override void OnRuleRemove()
    {
        if (!Localized)
            return;
        if (LevelManager.Instance.PlayerCar is { } car)
            car.Lights.IsInTurn = false;
        if (IsJudging)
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
