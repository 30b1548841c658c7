namespace Movaria.Game.Progress.Goals;

/// <summary>All milestones, as a new player has them.</summary>
public sealed record MilestonesContainer(IReadOnlyList<Milestone> Milestones)
{
    public const string Address = "progress/milestones";

    public Dictionary<string, Milestone> GetMilestones() =>
        Milestones.ToDictionary(milestone => milestone.Id, milestone => milestone.Fresh<Milestone>());
}

/// <summary>What the objectives of a day are drawn from.</summary>
public sealed record DailyObjectivesContainer(
    IReadOnlyList<DailyObjective> GameplayDailyObjectives,
    IReadOnlyList<DailyObjective> MultiplayerDailyObjectives,
    IReadOnlyList<DailyObjective> MiscDailyObjectives
)
{
    public const string Address = "progress/daily-objectives";
}
