using System.ComponentModel.DataAnnotations;
using Movaria.Game.Saving;

namespace Movaria.Game.Progress.Achievements;

public sealed class AchievementData : IPersistentData
{
    public Dictionary<AchievementsId, Achievement> Achievements = [];
}

public sealed class AchievementDataHandler : PersistentDataHandler<AchievementData>;

/// <summary>How far the player is. The goal is that of the day on which he began: a later one doesn't move it away.</summary>
public sealed class Achievement
{
    public AchievementsId AchievementId;

    public string ServiceId = "";

    [Range(0, 1e9)]
    public double Goal;

    /// <summary>True for those that are done.</summary>
    public Dictionary<string, bool> Categories = [];

    /// <summary>Summed up from single metres, so a float would stop growing.</summary>
    [Range(0, 1e9)]
    public double Progress;

    public bool AchievementGranted;

    public bool DebugWhenProgress;
}
