using Movaria.Roads.Network;

namespace Movaria.Game.Rules.Everywhere;

/// <summary>Facing against a lane for longer than it takes to pass something. Standing there, or reversing, is no mistake.</summary>
[ExclusiveRule]
public sealed class WrongWayRule : TrafficRule, IGlobalRule
{
    private const float CHECK_DIRECTION_INTERVAL = 0.5f;
    private const float Reach = 3,
        LeastMetres = 2;

    /// <summary>The cosine of 120°.</summary>
    private const float Against = -0.5f;

    private static readonly Verdict wrongWayPenalty = new(nameof(wrongWayPenalty), "WRONG_WAY_PENALTY");

    private (double Time, Vector3 Position)? _stretch;
    private double _lastDirectionCheckTime;

    public float MaxTime { get; init; } = 8;

    public override void OnRuleActivate() => _stretch = null;

    public override void Process()
    {
        if (Time.Now - _lastDirectionCheckTime < CHECK_DIRECTION_INTERVAL)
            return;

        _lastDirectionCheckTime = Time.Now;
        // In a junction the ways run in all directions.
        if (LaneFacts.LaneUnder(Car.Transform, Reach) is not { Lane: not TurnLane } point)
            return;

        if (LaneFacts.Agreement(Car.Transform, point) >= Against)
            _stretch = null;
        else if (_stretch is not var (since, from))
            _stretch = (Time.Now, Car.Transform.Position);
        else if (Time.Now - since > MaxTime)
        {
            _stretch = null;
            if (Vector3.Distance(from, Car.Transform.Position) > LeastMetres)
                Penalize(wrongWayPenalty);
        }
    }
}
