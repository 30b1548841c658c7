/*
 * Registers the services of the rewards and lists the steps that set them up at the start. The
 * container loads the challenge collection from the assets once and keeps it as a singleton; a
 * start step then applies the remote configuration to it. The other steps create the managers and
 * the notices.
 */
using Microsoft.Extensions.DependencyInjection;
using Movaria.Game.Ads;
using Movaria.Game.Core;
using Movaria.Game.Online;
using Movaria.Game.Rewards.Challenges;
using Movaria.Game.Rewards.Commercials;
using Movaria.Game.Rewards.Daily;
using Movaria.Game.Rewards.Deeds;
using Movaria.Game.Rewards.Notices;
using Movaria.Game.Rewards.Statistics;

namespace Movaria.Game.Rewards;

public sealed class RewardsFeature : Feature
{
    public override void AddServices(IServiceCollection services) =>
        services
            .AddSingleton<IAdService, HouseCommercials>()
            .AddSingleton<IConsentService, NoConsentNeeded>()
            .AddSingleton(provider => provider.GetRequiredService<Assets>().Get<DailyChallengesCollection>(DailyChallengesCollection.Address));
}

internal sealed class RewardsStart : IStartSteps
{
    public IEnumerable<StartStep> Steps =>
        [
            new(StartPlace.RemoteConfiguration, TakeConfiguration) { IsOptional = true },
            new(StartPlace.DailyChallenges, _ => DailyChallengesManager.InitGO()) { IsOptional = true },
            new(StartPlace.DailyChallenges, _ => DailyRewardsManager.InitGO()) { IsOptional = true },
            new(StartPlace.PlayerStats, _ => PlayerStatsManager.InitGO()) { IsOptional = true },
            new(StartPlace.Deeds, CountDeeds) { IsOptional = true },
        ];

    /// <summary>
    /// Both kinds of deeds go into the one RewardNotices object that InitGO hands back.
    /// </summary>
    private static void CountDeeds(GameHost game)
    {
        var notices = RewardNotices.InitGO().Object;
        notices.Add(new AchievementDeeds());
        notices.Add(new GoalDeeds());
    }

    /// <summary>
    /// The return value is not used: the configuration goes into the shared collection, which
    /// others get from the container as well.
    /// </summary>
    private static void TakeConfiguration(GameHost game) =>
        game.Get<DailyChallengesCollection>().ApplyRemoteConfig(game.Get<InitializationHandler>().DailyChallengesRemoteConfig);
}
