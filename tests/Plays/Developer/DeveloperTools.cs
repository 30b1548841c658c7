using Movaria.Game.Ads;
using Movaria.Game.Developer;
using Movaria.Game.Driving.Resources;
using Movaria.Game.Economy;
using Movaria.Game.Garage;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Multiplayer.TestLobby;
using Movaria.Game.Online;
using Movaria.Game.Options;
using Movaria.Game.Rewards.Daily;
using Movaria.Game.Scenarios.Authoring;
using Movaria.Game.Scenarios.Maps;
using Movaria.Game.Scenarios.Online;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Movaria.Plays.Multiplayer;

namespace Movaria.Plays.Developer;

/// <summary>Each test scene opens and works. The tools of developer mode do what they say, and without it no screen leads to them.</summary>
internal sealed partial class DeveloperTools : Play
{
    public override async Task Run(Player player)
    {
        await Catalogue(player);
        await Sounds(player);
        await Light(player);
        await Cars(player);
        await Authoring(player);
        await Drive(player);
        await Menus(player);
        await Online(player);
        await Maps(player);
        await Lobby(player);
    }

    private static async Task Drive(Player player)
    {
        var mode = player.Game.Get<DeveloperMode>();
        await player.Open<ProvingGround>();
        await player.Press(Key.Escape);
        await player.Until("the pause is there", () => player.Sees("Resume"));
        player.Check("players find no tools in the pause", !player.Sees("Developer"));
        await player.Click("Resume");
        await player.Wait(Tempo.Panel.Seconds);

        // As the configuration does it.
        string here = DeviceInfo.GetDeviceId(player.Game.Get<Preferences>());
        mode.Initialize(new DebugModeRemoteConfig { TestAdsEnabled = true, DebugModeEntries = [new DebugModeEntry(here, "this play", true)] });
        await player.Press(Key.Escape);
        await player.Click("Developer");
        await player.Click("LaunchTestSuite");
        player.Check("commercials are told of", AdsManager.Instance.IsVerbose);
        int money = GameEconomyManager.Instance.GetMoney();
        await player.Click("DebugGetMoney");
        player.Check("a press brings money", GameEconomyManager.Instance.GetMoney() == money + 10_000);
        await player.Click("ShowFps");
        await player.Until("frames are counted", () => player.Find("FPS") is Label { Text: "FPS: 60" });
        await player.Picture("popup");
        await player.Click("CloseDeveloper");
        await player.Click("Resume");
        await player.Click("ToggleTestButtons");
        await player.Click("ToggleResourceDebug");
        FuelManager.Instance.TakeResource(0.5f, positive: false);
        player.Check("the tank stays full", FuelManager.Instance.GetResourceValue() > 0.9f);
        await player.Click("DebugCar");
        await player.Picture("hud");
        mode.IsEnabled = false;
    }

    private static async Task Menus(Player player)
    {
        var mode = player.Game.Get<DeveloperMode>();
        await player.Open<GarageOpening>();
        player.Check("players find no tools in the main menu", !player.Sees("UIDeveloperButton"));
        UIDeveloperPopup.Show(player.Game);
        await player.Wait(Tempo.Panel.Seconds);
        player.Check("and can't be led to them", !player.Sees("CloseDeveloper"));

        mode.IsEnabled = true;
        await Garage(player);
        await player.Wait(Tempo.Panel.Seconds);
        await player.Picture("menu");
        await player.Click("UIDeveloperButton");
        await player.Click("DebugPopupButton");
        await player.Click("PopupYes");
        await player.Click("DebugButton");
        await player.Click("ToggleMenu");
        for (int i = 0; i < 3; i++)
            await player.Click("+");
        await player.Click("Pass so many lessons");
        player.Check("three lessons have all stars", ProgressionMissionManager.Instance.GetTotalStars() == 9);
        await player.Click("Forget this map's lessons");
        player.Check("and none again", ProgressionMissionManager.Instance.GetTotalStars() == 0);
        await player.Click("Sixth daily reward");
        player.Check("the sixth day is due", DailyRewardsManager.Instance is { CurrentActiveRewardIndex: 5, DailyRewardReady: true });
        await player.Click("One voucher");
        await player.Click("100,000,000 money");
        player.Check("the player is rich", GameEconomyManager.Instance.GetMoney() == 100_000_000);
        await player.Click("No money");
        player.Check("and poor", GameEconomyManager.Instance.GetMoney() == 0);
        await player.Picture("cheats");
        await player.Click("CloseCheats");
        await player.Click("CloseDeveloper");
    }

    private static async Task Garage(Player player)
    {
        await player.Click("Garage");
        await player.Until("the garage tells what the car would bring", () => player.Find("MinimumPrice") is Button { Text: not ("" or "0") });
        await player.Click("MinimumPrice");
        await player.Click("DuplicateCar");
        await player.Until("a copy of the car stands there", () => player.Sees("FilterCustom") && player.Find("DuplicateCar") is { Enabled: false });
        await player.Until("it has been spawned", () => !GarageCarSpawner.Instance.IsBusy);
        await player.Wait(1);
        await player.Picture("garage");
        await player.Click("Back");
    }

    private static async Task Online(Player player)
    {
        await player.Open<OnlineTestsOpening>();
        foreach (
            var (button, answer) in ((string, string)[])
                [("Create", "True"), ("Update", "True"), ("Delete", "True"), ("Compare clocks", "successes: 3/3")]
        )
        {
            await player.Click(button);
            await player.Until(button, () => player.Find("OnlineAnswer") is Label label && label.Text.Contains(answer));
        }

        await player.Press(Key.Escape);
        await player.Wait(Tempo.Panel.Seconds);
    }

    private static async Task Maps(Player player)
    {
        int own = SettingsManager.Instance.GetCurrentSettings().Quality;
        await player.Open<ScenariosOpening>();
        await player.Click(SceneNames.RACE_TRACK_02);
        await player.Click("ModeSunset");
        await player.Click("ScenarioDecals");
        await player.Click("250");
        await player.Click("ScenarioQuality");
        await player.Click("Low");
        await player.Picture("scenarios");
        await player.Click("ScenarioStart");
        await player.Until("the map has a car with decals on its paint", () => player.Game.World.Find<DecalsSpawner>() is { Shown: > 150 }, 60);
        player.Check("the player's own quality is as before", SettingsManager.Instance.GetCurrentSettings().Quality == own);
        await player.Picture("decals");
        new ReduceCameraRenderDistances().Run();
        await player.Wait(0.2f);
        await player.Picture("only-what-is-near");
        new PropsExport().Run();
        string props = Path.Combine(player.Game.Get<GameOptions>().SaveFolder!, PropsExport.FileOf(SceneNames.RACE_TRACK_02));
        await player.Until("the map's props are saved", () => File.Exists(props));
    }

    private static async Task Lobby(Player player)
    {
        await player.Open<TestLobbyOpening>();
        await player.Until("the player stands in the lobby", () => player.Game.World.Find<LobbyNetworkSpawner>()?.MyCharacter is not null, 60);
        var friend = await player.BringFriend();
        await friend.Does(guest => new TestLobbyOpening().Open(guest.Game));
        await player.Until(
            "a second game stands beside him, and each hears the other's number",
            () =>
                Others(player) is [{ Value: > 0 } other]
                && Others(friend) is [{ Value: > 0 }]
                && Vector3.Distance(other.Transform.Position, Lobby().MyCharacter!.Transform.Position) is > 1.9f and < 2.1f,
            60
        );
        await player.Picture("lobby");
        await friend.Does(async guest => guest.Game.World.Find<LobbyNetworkSpawner>()!.Object.Destroy());
        await player.Until("and leaves again", () => Others(player).Length == 0, 20);
        Lobby().Object.Destroy();

        LobbyNetworkSpawner Lobby() => player.Game.World.Find<LobbyNetworkSpawner>()!;

        static TestSumWatcher[] Others(Player player) => [.. player.Game.World.FindAll<TestSumWatcher>().Where(number => !number.IsMine)];
    }
}
