using System.Text.Json;
using Movaria.Game.Ads;
using Movaria.Game.Online;
using Movaria.Game.Startup;

namespace Movaria.Game.Tests.Ads;

public sealed class BetweenLevelsTests
{
    [Fact]
    public void The_first_level_comes_without_a_commercial_and_none_keeps_the_next_away()
    {
        using var game = new StartedGame(new GarageOpening(), prepare: BookCommercials);
        var ads = AdsManager.Instance;
        Assert.False(ads.IsShowingInterstitial);

        var pause = ads.ShowBetweenLevels(CancellationToken.None);
        Assert.True(ads.IsShowingInterstitial);
        game.Host.StepFor(2);
        Assert.False(pause.IsCompleted);
        game.Host.StepFor(30);
        Assert.True(pause.IsCompleted);
    }

    private static void BookCommercials(GameHost game)
    {
        var assets = game.Get<Assets>();
        var configuration = assets.Read<Dictionary<string, JsonElement>>(RemoteConfigModule.Address);
        configuration[RemoteConfigKeys.AdsKeysJson] = JsonSerializer.SerializeToElement(new { InterstitialAdUnitId = "between-drives" });
        configuration[RemoteConfigKeys.InterstitialsDelay] = JsonSerializer.SerializeToElement(0);
        assets.Add(RemoteConfigModule.Address, configuration);
    }
}
