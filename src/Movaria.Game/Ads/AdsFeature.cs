using Microsoft.Extensions.DependencyInjection;
using Movaria.Game.Core;
using Movaria.Game.Economy;

namespace Movaria.Game.Ads;

public sealed class AdsFeature : Feature
{
    public override void AddServices(IServiceCollection services) =>
        services.AddSingleton<IRewardedVideo, RewardedVideo>().AddSingleton<AdsConsent>();
}

internal sealed class AdsStart : IStartSteps
{
    public IEnumerable<StartStep> Steps =>
        [
            new(StartPlace.AdsConsent, game => game.Get<AdsConsent>().Init().Forget()) { IsOptional = true },
            new(StartPlace.Ads, _ => AdsManager.InitGO()) { IsOptional = true },
        ];
}

/// <summary>For offers in folders that don't know commercials.</summary>
internal sealed class RewardedVideo(World world) : IRewardedVideo
{
    public bool IsLoaded => world.Find<AdsManager>()?.CanShowRewardedVideo == true;

    public Task<bool> Show() => world.Find<AdsManager>()?.ShowRewarded() ?? Task.FromResult(false);
}
