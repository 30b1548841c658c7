using Movaria.Game.Ads;

namespace Movaria.Game.Loading.Steps;

/// <summary>A commercial between two drives, if there are any of that kind.</summary>
internal sealed class ShowInterstitialStep : ILoadSceneStep
{
    public async Task Run(LoadRun load)
    {
        if (load.World.Find<AdsManager>() is { } ads)
            await ads.ShowBetweenLevels(load.Cancel);
    }
}

/// <summary>One is at hand when the drive has an offer to make.</summary>
internal sealed class LoadRewardedVideo : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        try
        {
            load.World.Find<AdsManager>()?.LoadRewardedVideo();
        }
        catch (Exception failure)
        {
            // The player has his level by now; no provider of commercials may take it away again.
            load.Log.Error(failure);
        }

        return Task.CompletedTask;
    }
}
