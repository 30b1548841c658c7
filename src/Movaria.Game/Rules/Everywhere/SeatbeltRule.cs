using Movaria.Game.States;

namespace Movaria.Game.Rules.Everywhere;

/// <summary>One reward for putting the belt on, and one penalty for each time that the car is driven without it.</summary>
[ExclusiveRule]
public sealed class SeatbeltRule : TrafficRule, IGlobalRule
{
    private const float CHECK_SEATBELT_INTERVAL = 5;

    private static readonly Verdict seatbeltUsePenalty = new(nameof(seatbeltUsePenalty), "SEATBELT_PENALTY"),
        seatbeltUseReward = new(nameof(seatbeltUseReward), "SEATBELT_REWARD");

    private double _lastSeatbeltCheckTime;
    private bool _rewarded,
        _penalized;

    /// <summary>In m/s.</summary>
    public float ThresholdSpeed { get; init; } = 2;

    public override void OnRuleActivate() => (_lastSeatbeltCheckTime, _penalized) = (Time.Now, false);

    public override void Process()
    {
        if (LevelManager.Instance.VehicleControllerManager.SeatbeltOn)
        {
            if (!_rewarded)
                Reward(seatbeltUseReward);
            (_rewarded, _penalized) = (true, false);
        }
        else if (!_penalized && Time.Now - _lastSeatbeltCheckTime >= CHECK_SEATBELT_INTERVAL)
        {
            _lastSeatbeltCheckTime = Time.Now;
            _penalized = MathF.Abs(Car.Speed) > ThresholdSpeed && Penalize(seatbeltUsePenalty);
        }
    }
}
