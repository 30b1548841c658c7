namespace Movaria.Game.Rules;

/// <summary>Whoever has the driving judged, such as a lesson. Without one, rules report to nobody.</summary>
public interface IExaminer : IComponent
{
    /// <summary>Once in each fixed step in which the rules count.</summary>
    event Action? OnMissionTick;

    /// <param name="rewardID">One of the <see cref="RewardPenaltyManager"/>.</param>
    /// <param name="reason">The key of a text.</param>
    void RewardPlayerCredits(int rewardID, string reason);

    /// <inheritdoc cref="RewardPlayerCredits"/>
    /// <returns>Whether it counted.</returns>
    bool PenalizePlayerCredits(int penaltyID, string reason);
}
