/*
 * Keeps the sums and ticked categories of all achievements and grants each one once. OnCreated
 * loads the definitions and asks for the saved record, which SetData adopts and fills up. The deed
 * methods then end in UpdateNumberProgress or UpdateCategoryProgress, which change the record,
 * request a save and, when the goal is met, call GrantAchievement. That one flushes the save,
 * reports to the platform's service and publishes the topic.
 */
using Movaria.Game.Saving;

namespace Movaria.Game.Progress.Achievements;

/// <summary>Counts the player's deeds towards his achievements. The other part has a method for each kind of deed.</summary>
public sealed partial class AchievementsManager : Manager<AchievementsManager>
{
    [Inject]
    private PersistentDataManager _saves;

    [Inject]
    private IAchievementService _service;

    [Inject]
    private Assets _assets;

    /// <summary>
    /// The same dictionary as in the saved record once SetData has run, so changes made here are
    /// what gets saved. Before that it is empty, and deeds are ignored.
    /// </summary>
    private Dictionary<AchievementsId, Achievement> _achievements = [];

    /// <summary>What there is to reach, in the order of the list.</summary>
    public IReadOnlyList<AchievementInfo> Definitions { get; private set; } = [];

    /// <summary>Adopts a record, and adds what has been thought up since it was written.</summary>
    public void SetData(AchievementData data)
    {
        _achievements = data.Achievements;
        foreach (var info in Definitions)
        {
            // What the player already has stays as it is, including its goal and categories.
            if (_achievements.ContainsKey(info.AchievementId))
                continue;
            _achievements.Add(
                info.AchievementId,
                new Achievement
                {
                    AchievementId = info.AchievementId,
                    ServiceId = info.ServiceId,
                    Goal = info.Goal,
                    Categories = (info.Categories ?? []).ToDictionary(category => category, _ => false),
                    DebugWhenProgress = info.DebugWhenProgress,
                }
            );
        }
    }

    public Achievement? Find(AchievementsId id) => _achievements.GetValueOrDefault(id);

    protected override void OnCreated()
    {
        // Must come before the record is asked for, since SetData goes through Definitions to add
        // missing entries.
        Definitions = _assets.Get<AchievementHolder>(AchievementHolder.Address).GetAchievements();
        _saves.GetDataHandler<AchievementDataHandler>().HandTo(SetData, UntilDestroyed);
    }

    // Runs for every metre driven, so it leaves no garbage.
    private void UpdateNumberProgress(double amount, params ReadOnlySpan<AchievementsId> ids)
    {
        foreach (var id in ids)
        {
            // Skips an id that has no entry as well as one already granted.
            if (Find(id) is not { AchievementGranted: false } achievement)
                continue;

            achievement.Progress += amount;
            _saves.SaveData<AchievementData>();
            if (achievement.DebugWhenProgress)
                Log.Info($"Achievement Progress {id} : {achievement.Progress}");
            if (achievement.Progress >= achievement.Goal)
                GrantAchievement(achievement);
        }
    }

    private void UpdateCategoryProgress(string category, AchievementsId id)
    {
        if (Find(id) is not { AchievementGranted: false } achievement)
            return;

        if (achievement.Categories.TryGetValue(category, out bool isDone))
        {
            if (isDone)
                return;
            achievement.Categories[category] = true;
            _saves.SaveData<AchievementData>();
            if (achievement.DebugWhenProgress)
                Log.Info($"Achievement Progress {id} : {category}");
        }

        // With three categories and two ticked, a false is left and nothing is granted. An
        // achievement without categories has no false, so the first call grants it.
        if (!achievement.Categories.ContainsValue(false))
            GrantAchievement(achievement);
    }

    private void GrantAchievement(Achievement achievement)
    {
        Log.Info($"Achievement Granted {achievement.AchievementId}");
        // Set before the flush so that the save holds it, and before publishing so that a listener
        // that counts another deed can't grant it twice.
        achievement.AchievementGranted = true;
        _saves.GetDataHandler<AchievementDataHandler>().SaveAndFlush();
        _service.ReportProgress(achievement.ServiceId, 100);
        Publish(Topics.Achievements.ACHIEVEMENT_GRANTED, achievement.AchievementId);
    }
}
