using Movaria.Game.Core;
using Movaria.Game.Online;

namespace Movaria.Game.Rewards.Challenges;

/// <summary>All that can be asked of a player. A day has one challenge of each tier.</summary>
public sealed class DailyChallengesCollection
{
    public const string Address = "rewards/daily-challenges";

    private readonly Dictionary<string, DailyChallengeConfiguration> _challengesById = [];

    public DailyChallengesCollection(IReadOnlyList<IReadOnlyList<DailyChallengeConfiguration>> tiers, int chestReward)
    {
        (Tiers, ChestReward) = (tiers, chestReward);
        foreach (var (index, tier) in tiers.Index())
        {
            foreach (var challenge in tier)
            {
                challenge.Tier = index + 1;
                _challengesById[challenge.Id] = challenge;
            }
        }
    }

    public IReadOnlyList<IReadOnlyList<DailyChallengeConfiguration>> Tiers { get; }

    /// <summary>The money for doing all of a day.</summary>
    public int ChestReward { get; private set; }

    public bool Enabled { get; private set; }

    public DailyChallengeConfiguration? GetChallenge(string id) => _challengesById.GetValueOrDefault(id);

    /// <param name="used">The kinds that the day has already.</param>
    /// <returns>None if the tier has nothing else to offer.</returns>
    public static DailyChallengeConfiguration? GetRandomChallenge(
        IEnumerable<DailyChallengeConfiguration> tier,
        IReadOnlySet<DailyChallengeType> used,
        Random random
    )
    {
        var weighted = new WeightedList<DailyChallengeConfiguration>(random);
        foreach (var challenge in tier)
        {
            if (
                challenge is { Weight: > 0, Target: > 0 }
                && DailyChallengesFactory.Knows(challenge.ChallengeType)
                && !used.Contains(challenge.ChallengeType)
            )
                weighted.AddEntry(challenge, challenge.Weight);
        }

        return weighted.GetRandom();
    }

    /// <summary>Changes this run's challenges. What makes no sense is 0, and what has a target of 0 is never drawn.</summary>
    public void ApplyRemoteConfig(DailyChallengesRemoteConfig remote)
    {
        (Enabled, ChestReward) = (remote.Enabled, Math.Max(remote.ChestReward, 0));
        foreach (var change in remote.ChallengesOverrides ?? [])
        {
            if (GetChallenge(change.ChallengeId ?? "") is not { } challenge)
                continue;
            challenge.Target = Math.Max(change.Target, 0);
            challenge.RewardAmount = Math.Max(change.RewardAmount, 0);
            challenge.RewardType = change.RewardType;
            challenge.Weight = Math.Max(change.Weight, 0);
        }
    }

    /// <summary>As a start for whoever writes a remote configuration.</summary>
    public DailyChallengesRemoteConfig ToRemoteConfig() =>
        new()
        {
            Enabled = Enabled,
            ChestReward = ChestReward,
            ChallengesOverrides =
            [
                .. Tiers
                    .SelectMany(tier => tier)
                    .Select(challenge => new DailyChallengeRemoteConfig(
                        challenge.Id,
                        (float)challenge.Target,
                        challenge.RewardAmount,
                        challenge.RewardType,
                        (float)challenge.Weight
                    )),
            ],
        };
}
