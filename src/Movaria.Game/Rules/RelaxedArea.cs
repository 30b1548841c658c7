namespace Movaria.Game.Rules;

/// <summary>A box around its object in which some penalties are waived, for as long as it is enabled.</summary>
public sealed class RelaxedArea : Component, IRelaxedArea
{
    public required Vector3 Size { get; init; }

    /// <summary>Keys of the <see cref="RewardPenaltyManager"/>.</summary>
    public required IReadOnlyList<string> RelaxedPenaltiesIds { get; init; }

    public bool PositonInsideArea(Vector3 position) => Enabled && Vector3.LessThanOrEqualAll(Vector3.Abs(Transform.ToLocal(position)), Size / 2);
}
