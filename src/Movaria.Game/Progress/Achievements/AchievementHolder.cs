namespace Movaria.Game.Progress.Achievements;

/// <summary>What an achievement demands: a sum, or one deed in each of several categories.</summary>
/// <param name="ServiceId">What the platform's game service calls it.</param>
/// <param name="Text">The key of the line that tells the player what to do; it may name the goal.</param>
/// <param name="Goal">The sum; 0 for one that goes by categories.</param>
/// <param name="DebugWhenProgress">Whether each step is logged.</param>
public sealed record AchievementInfo(
    AchievementsId AchievementId,
    string ServiceId,
    string Text,
    double Goal = 0,
    IReadOnlyList<string>? Categories = null,
    bool DebugWhenProgress = false
);

/// <summary>All achievements, by subject.</summary>
public sealed record AchievementHolder(
    IReadOnlyList<AchievementInfo> Missions,
    IReadOnlyList<AchievementInfo> Distance,
    IReadOnlyList<AchievementInfo> Gameplay,
    IReadOnlyList<AchievementInfo> Cars,
    IReadOnlyList<AchievementInfo> Character,
    IReadOnlyList<AchievementInfo> CarCustomization,
    IReadOnlyList<AchievementInfo> CarPerformance,
    IReadOnlyList<AchievementInfo> Racetrack,
    IReadOnlyList<AchievementInfo> Multiplayer
)
{
    public const string Address = "progress/achievements";

    public List<AchievementInfo> GetAchievements() =>
        [.. Missions, .. Distance, .. Gameplay, .. Cars, .. Character, .. CarCustomization, .. CarPerformance, .. Racetrack, .. Multiplayer];
}
