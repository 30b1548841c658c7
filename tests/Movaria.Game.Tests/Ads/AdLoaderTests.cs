/*
 * Checks that AdLoader leaves the ad service alone for a while after a failed load, and altogether
 * when its second argument is empty. Service counts the requests and answers with whatever Has
 * says.
 */
using Movaria.Game.Ads;

namespace Movaria.Game.Tests.Ads;

public sealed class AdLoaderTests
{
    [Fact]
    public void After_a_failure_nobody_is_asked_for_a_while()
    {
        using var game = new GameHost();
        var service = new Service();
        var loader = new AdLoader("ads_rewarded", "rewarded", service, game.Time);

        game.Finish(loader.Load());
        // At 44 the loader must still keep quiet, so Asked stays 1; at 44 + 2 = 46 it asks again.
        game.StepFor(44);
        game.Finish(loader.Load());
        Assert.Equal((1, false), (service.Asked, loader.Loaded));

        service.Has = true;
        game.StepFor(2);
        game.Finish(loader.Load());
        Assert.Equal((2, true), (service.Asked, loader.Loaded));

        // The service would now say yes, so false here shows that it was not asked.
        var unbooked = new AdLoader("ads_interstitial", "", service, game.Time);
        game.Finish(unbooked.Load());
        Assert.Equal((2, false), (service.Asked, unbooked.Loaded));
    }

    internal sealed class Service : IAdService
    {
        public int Asked { get; private set; }

        public bool Has { get; set; }

        public bool HasUserConsent { get; set; }

        public Task<bool> Load(string unit)
        {
            Asked++;
            return Task.FromResult(Has);
        }

        public bool IsReady(string unit) => Has;

        public Task<AdResult> Show(string unit, bool isRewarded) => Task.FromResult(default(AdResult));
    }
}
