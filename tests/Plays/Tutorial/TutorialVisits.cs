/*
 * Brings up the screens of the first drive and of the questions before it, one after the other,
 * and hands each to the look callback under a name of its own. FirstDriveVisit opens the real
 * tutorial but calls up its tips and its result by messages, so that nothing has to be driven.
 * FirstQuestionsVisit needs no level and builds its screens on an object that it destroys at the
 * end.
 */
using Movaria.Game;
using Movaria.Game.Loading;
using Movaria.Game.Loading.LoadingScreen;
using Movaria.Game.Startup.Packs;
using Movaria.Game.Startup.Policy;
using Movaria.Game.Tutorial;
using Movaria.Game.Tutorial.Panels;
using Movaria.Plays.Menus;

namespace Movaria.Plays.Tutorial;

internal sealed class FirstDriveVisit : ScreenVisit
{
    /// <summary>
    /// These only name the looks, but their count is also the number of times Continue is clicked
    /// to reach the road.
    /// </summary>
    private static readonly string[] Pages = ["language", "controls", "keys"];

    public override Opening Opening => new TutorialOpening();

    public override async Task Walk(Player player, Func<string, Task> look)
    {
        foreach (string page in Pages)
        {
            await look($"first-drive-{page}");
            await player.Click("Continue");
        }

        await look("first-drive");
        var messenger = player.Game.Get<Messenger>();
        foreach (
            var tip in (FirstTimeTutorialPopups[])
                [FirstTimeTutorialPopups.PutOnSeatbelt, FirstTimeTutorialPopups.Blinker, FirstTimeTutorialPopups.Mistakes]
        )
        {
            // Each tip is clicked away before the next is published, so they are seen one at a
            // time.
            messenger.Publish(Topics.UI.SHOW_TUTORIAL_PANEL, tip);
            await look($"first-drive-tip-{tip}");
            await player.Click("Interact");
            await player.Wait(0.5f);
        }

        messenger.Publish(Topics.Tutorial.TUTORIAL_COMPLETED);
        await player.Wait(2);
        await look("first-drive-result");
        // The controls are asked for only once on each installation.
        await SceneLoaderManager.HotReloadMission();
    }
}

/// <summary>What a first start may show before there is a level.</summary>
internal sealed class FirstQuestionsVisit : ScreenVisit
{
    public override async Task Walk(Player player, Func<string, Task> look)
    {
        var home = player.Game.World.Create("First questions");
        home.Add(new UIPrivacyConsentPopup()).Show();
        await look("consent");
        await player.Click("AcceptPrivacy");

        home.Add(new UIAgeSlider()).Open();
        await look("age");
        await player.Click("ConfirmAge");
        await player.Wait(Tempo.Panel.Seconds);

        // Announced before the download starts, since the cancelled packs may be logged as soon as
        // it runs.
        player.ExpectInLog("Cancelled asset pack");
        home.Add(new UIDownloadAssetPacksScreen(new CancelledPacks())).DownloadAssetPacks().Forget();
        await look("asset-packs");
        home.Destroy();
        await player.Wait(0.1f);
    }

    /// <summary>
    /// Fetches nothing and reports each pack as cancelled from the first query, so the screen shows
    /// the same state on every visit without a network.
    /// </summary>
    private sealed class CancelledPacks : IAssetPacks
    {
        public void Fetch(string pack) { }

        public AssetPackState StateOf(string pack) => new(AssetPackStatus.Canceled, 0.4f, 115_000_000);

        public Task<bool> AskForMobileData() => Task.FromResult(false);
    }
}
