/*
 * Checks how the download screen words amounts of bytes and how it takes asset packs through
 * waiting, failure, retry and completion. The second test hands the screen a scripted source of
 * packs, changes its status between steps of the game, and then reads back what was fetched and
 * asked.
 */
using Movaria.Game.Startup;
using Movaria.Game.Startup.Packs;

namespace Movaria.Game.Tests.Startup;

public sealed class AssetPackTests
{
    [Theory]
    [InlineData(0ul, "0B")]
    [InlineData(1023ul, "1023 B")]
    [InlineData(1024ul, "1 KB")]
    [InlineData(1536ul, "1.5 KB")]
    public void Amounts_are_short(ulong bytes, string expected) => Assert.Equal(expected, UIDownloadAssetPacksScreen.BytesToString(bytes));

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_pack_that_fails_can_be_tried_again_and_mobile_data_is_asked_for_once(bool throws)
    {
        using var game = GameSetup.Create();
        var packs = new ScriptedPacks();
        var screen = game.World.Create("Packs").Add(new UIDownloadAssetPacksScreen(packs));
        var all = screen.DownloadAssetPacks();

        // The status stays WaitingForWifi for this whole stretch, so a screen that asked at each
        // look would count more than one question.
        game.StepFor(3);
        Assert.Equal(1, packs.Questions);
        (packs.Throws, packs.Status) = (throws, AssetPackStatus.Failed);
        game.StepFor(1);
        (packs.Throws, packs.Status) = (false, AssetPackStatus.Completed);
        // The source reports Completed by now, but a failed pack waits for the player's TryAgain.
        game.StepFor(1);
        Assert.False(all.IsCompleted);

        ((Button)Find(game.Get<UiRoot>().Overlay.Content, "TryAgain")!).Click();
        game.Finish(all);
        // The first pack is there twice, for the failed attempt and the retry. The on-demand pack
        // follows only then.
        Assert.Equal(["CustomFastFollow", "CustomFastFollow", "CustomOnDemand"], packs.Fetched);
    }

    private static Element? Find(Element root, string name) =>
        root.Name == name ? root : root.Children.Select(child => Find(child, name)).FirstOrDefault(found => found is not null);

    private sealed class ScriptedPacks : IAssetPacks
    {
        public AssetPackStatus Status { get; set; } = AssetPackStatus.WaitingForWifi;

        public bool Throws { get; set; }

        public int Questions { get; private set; }

        public List<string> Fetched { get; } = [];

        public void Fetch(string pack) => Fetched.Add(pack);

        public AssetPackState StateOf(string pack) => Throws ? throw new IOException("The disk is full") : new(Status, 0.5f, 1536);

        public Task<bool> AskForMobileData()
        {
            Questions++;
            return Task.FromResult(true);
        }
    }
}
