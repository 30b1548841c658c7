using Movaria.Engine.Window;
using Movaria.Game.Economy;
using Movaria.Game.Garage;
using Movaria.Game.Livery;
using Movaria.Game.Online;
using Movaria.Game.Online.Friends;
using Movaria.Game.Progress;
using Movaria.Game.Saving;
using Movaria.Game.Startup;
using Movaria.Plays.Livery;
using Movaria.Services.Clients;

namespace Movaria.Plays.Profile;

/// <summary>
/// A player takes the file that the profile names along to another machine, and finds his name, friends and progress there.
/// On the way he meets the prices of the server's owner.
/// </summary>
internal sealed class AnotherMachine : Play
{
    public override bool KeepsRealTime => true;

    public override async Task Run(Player player)
    {
        var folder = Directory.CreateTempSubdirectory("movaria-");
        string prices = Path.Combine(folder.FullName, "game.json");
        File.WriteAllText(prices, """{ "item_prices_json": { "ItemPrices": [{ "Id": "pip", "Price": 7 }] } }""");
        using var server = await ServerProcess.Start($"--Data={folder.FullName}/data.db", $"--Game={prices}", "--CallsPerSecond=1000");
        await Begin(player);
        player.Check("the server's prices hold", player.Game.Get<ItemPriceRepo>().GetItemPrice("pip").Price == 7);
        var me = player.Game.Get<FriendsModuleRefs>();
        player.Check("two letters are a name", await me.Rename("민수") == Services.Requests.Reply.Yes);

        var friend = await player.BringOther(() => GameSetup.Create(new GameOptions { Display = DisplayKind.None }));
        await friend.Does(async ben =>
        {
            await Begin(ben);
            var his = ben.Game.Get<FriendsModuleRefs>();
            await his.SendFriendRequest(me.LocalUserId);
        });
        await player.Until("somebody wants to be his friend", () => me.Requests.Count == 1);
        await me.Accept(me.Requests[0].UserData!.UserId);

        GameEconomyManager.Instance.AddMoney(12_345);
        LeaderboardManager.Instance.IncreaseDistanceDrive(42);
        int money = GameEconomyManager.Instance.GetMoney();
        var car = GarageCarSpawner.Instance.ActiveCar!.Object.GetRequired<LiveryTarget>();
        string project = car.GetResolvedPersistentProjectId()!;
        string livery = TestLivery.For(player.Game, car.Looks.Design, car.Map);
        player.Game.Get<LiveryPersistence>().SaveJson(project, livery);
        await player.Click("TopProfile");
        await player.Wait(1);
        string key = player.Game.Get<CloudChoice>().KeyPlace;
        player.Check("the profile names the file to take along", player.Find("About") is Label about && about.Text.Contains(key));
        await player.Picture("here");
        await player.Click("Save");
        await player.Until("a copy is saved", () => Says(player, "BACKUP_SAVED"));

        string there = folder.CreateSubdirectory("there").FullName;
        File.Copy(key, Path.Combine(there, Path.GetFileName(key)));
        var other = await player.BringOther(() => GameSetup.Create(new GameOptions { Display = DisplayKind.None, SaveFolder = there }));
        await other.Does(async traveller =>
        {
            await Begin(traveller);
            var his = traveller.Game.Get<FriendsModuleRefs>();
            player.Check("he has his name and his friend there", his is { LocalUserNickname: "민수", Friends.Count: 1 });
            await traveller.Click("TopProfile");
            await traveller.Click("Save");
            await traveller.Until("the new game doesn't replace his progress unasked", () => traveller.Sees("PopupNo"));
            await traveller.Click("PopupNo");
            await traveller.Click("Load");
            await traveller.Click("PopupYes");
            await traveller.Until("the copy is loaded", () => Says(traveller, "BACKUP_LOADED"));
            double distance = traveller.Game.Get<PersistentDataManager>().GetData<LeaderboardData>().distanceDriven;
            player.Check("his progress is there", (GameEconomyManager.Instance.GetMoney(), distance) == (money, 42));
            await traveller.Until("a new car is on the stand", () => GarageCarSpawner.Instance is { IsBusy: false, HasCar: true });
            var arrived = GarageCarSpawner.Instance.ActiveCar!.Object.GetRequired<LiveryTarget>();
            player.Check("his car is painted there", arrived.GetResolvedPersistentProjectId() == project && arrived.ReadWornProject() == livery);
        });
        player.ExpectInLog("[Online]");
        server.Kill();
        folder.Delete(recursive: true);

        async Task Begin(Player who)
        {
            who.Game.Get<CloudChoice>().Server = $"{server.Address}";
            await who.Open<GarageOpening>();
            var friends = who.Game.Get<FriendsModuleRefs>();
            await who.Until("the player is signed in", () => friends.IsSignedIn);
        }
    }

    private static bool Says(Player player, string key) =>
        player.Find("Result") is Label result && result.Text == player.Game.Get<Strings>().Get(key);
}
