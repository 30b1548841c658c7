/*
 * Keeps the state of the daily challenges between sessions: the day they were drawn for, the state
 * of the chest, and one record per challenge. The handler looks a record up by its id, changes it
 * in place and then saves. Progress goes through SaveData, while a new claim state goes through
 * SaveAndFlush.
 */
using System.ComponentModel.DataAnnotations;
using System.Runtime.InteropServices;
using Movaria.Game.Saving;

namespace Movaria.Game.Rewards.Challenges;

public enum DailyChallengeClaimState
{
    InProgress,

    /// <summary>Done, and the reward waits.</summary>
    Ready,
    Claimed,
}

public sealed class DailyChallengesPersistence : IPersistentData
{
    /// <summary>The player's day for which the challenges were drawn.</summary>
    public DateTime CreateDate;

    public DailyChallengeClaimState DailyChestState;

    /// <summary>In the order of their tiers.</summary>
    public List<DailyChallengeProgress> ChallengesProgress = [];
}

public record struct DailyChallengeProgress(string ChallengeId, [property: Range(0, 1e9)] double Progress, DailyChallengeClaimState State);

public sealed class DailyChallengesDataHandler : PersistentDataHandler<DailyChallengesPersistence>
{
    public void SetChallengeProgress(string id, double progress)
    {
        // The records are structs, so the loop takes references into the list's own storage; a
        // plain foreach would hand out copies. The list must not grow or shrink meanwhile.
        foreach (ref var saved in CollectionsMarshal.AsSpan(Data.ChallengesProgress))
        {
            if (saved.ChallengeId != id)
                continue;
            saved.Progress = progress;
            SaveData();
        }
    }

    public void SetChallengeState(string id, DailyChallengeClaimState state)
    {
        foreach (ref var saved in CollectionsMarshal.AsSpan(Data.ChallengesProgress))
        {
            if (saved.ChallengeId != id)
                continue;
            saved.State = state;
            SaveAndFlush();
        }
    }

    public void SetDailyChestState(DailyChallengeClaimState state)
    {
        Data.DailyChestState = state;
        SaveAndFlush();
    }
}
