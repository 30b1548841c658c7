using Movaria.Game.Cars.Ownership;
using Movaria.Game.City;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Lessons.Results;
using Movaria.Game.Loading;
using Movaria.Game.Menus;
using Movaria.Game.Multiplayer.DragRace.Screens;
using Movaria.Game.Profile;
using Movaria.Game.Progress;
using Movaria.Game.Races;
using Movaria.Game.Races.Results;
using Movaria.Game.Saving;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Loading;
using Movaria.Plays.Looks;
using Movaria.Plays.Multiplayer;

namespace Movaria.Plays.Whole;

/// <summary>Two hours of random but legal input. Every few minutes there must be a way back to the main menu.</summary>
internal class RandomInput : Play
{
    private const float RoundSeconds = 150;
    private const int ActsBetweenLuck = 30,
        RoundsToJudge = 20,
        Hesitations = 8;

    // Chance alone leads nobody to the end of a race, or to another player, and rarely to what only the owner of a car may do.
    // Of each so many rounds, one begins there.
    private const int Series = 12,
        OwnersRound = 2,
        RaceRound = 4,
        MeetingRound = 6,
        DragRaceRound = 8,
        VanRound = 10;

    // What a person would click to get out, the most final first.
    private static readonly string[] WaysOut = ["PopupYes", "CloseLicence", "GiveUp", "MainMenu"];

    public override float TimeLimit => 600 + Rounds * (RoundSeconds + 120);

    public override bool RunsInCi => false;

    protected virtual int Rounds => 48;

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 1 / 30f;
        player.ExpectInLog("No localized audio clips");
        await player.Open<StartOpening>();
        var (monkey, luck) = (new Monkey(player), new Luck(player));
        var unseen = typeof(UIBehaviour).Assembly.GetTypes().Where(type => !type.IsAbstract && type.IsSubclassOf(typeof(UIBehaviour))).ToHashSet();
        var burdens = new List<(Burden Game, long ProcessMegabytes)>();
        long driver = 0;
        Player? friend = null;
        await Hesitate(player);
        for (int round = 1; round <= Rounds; round++)
        {
            bool wasDriverAsleep = unseen.Contains(typeof(UIDriversLicense));
            long before = Environment.WorkingSet >> 20;
            bool isInCompany = round % Series == MeetingRound;
            if (isInCompany)
                await Meet(player, friend ??= await player.BringFriend());
            else if (round % Series == OwnersRound)
                await player.Open<CustomizeOpening>();
            else if (round % Series == RaceRound)
                await player.Open<RaceOpening>();
            else if (round % Series == DragRaceRound)
                await StartDragRace(player);
            else if (round % Series == VanRound)
                await ChooseVehicle(player);
            double end = player.Game.Time.RealNow + RoundSeconds;
            for (int act = 1; player.Game.Time.RealNow < end; act++)
            {
                await monkey.Act();
                if (act % ActsBetweenLuck == 0)
                    luck.Strike();
                unseen.ExceptWith(player.Game.World.FindAll<UIBehaviour>().Where(view => view.IsOpen).Select(view => view.GetType()));
            }

            var state = GameStateManager.Instance.CurrentState?.ID;
            bool isBack = await FindWayBack(player);
            player.Check($"round {round}: there is a way back from {state}", isBack);
            if (!isBack)
            {
                player.Note(string.Join(' ', player.Shown().Select(element => element.Name).OfType<string>()));
                await player.Picture("dead-end");
                return;
            }

            if (isInCompany)
                await friend!.Does(guest => guest.Open<GarageOpening>());
            await player.Wait(1);
            string faults = string.Join(", ", FaultsOfMainMenu(player));
            player.Check($"round {round}: the main menu is whole{(faults == "" ? "" : ", but " + faults)}", faults == "");
            var burden = Burden.Of(player.Game);
            // Without pictures nothing is drawn until the licence's photograph wakes the graphics driver. That is no leak.
            if (wasDriverAsleep && !unseen.Contains(typeof(UIDriversLicense)))
                player.Note($"the graphics driver takes {driver = Math.Max(0, (Environment.WorkingSet >> 20) - before)} MB");
            burdens.Add((burden, (Environment.WorkingSet >> 20) - driver));
            player.Note($"{burdens[^1].Game}, process {burdens[^1].ProcessMegabytes} MB, {unseen.Count} views not yet opened");
        }

        player.Note($"never opened: {string.Join(' ', unseen.Select(type => type.Name).Order())}");
        if (Rounds < RoundsToJudge)
            return;

        Type[] results = [typeof(UIMissionComplete), typeof(UIRaceComplete), typeof(UIDragRaceStats)];
        // Without a server there is nobody to invite.
        string[] missing =
        [
            .. unseen
                .Where(type => results.Contains(type) || (type.IsSubclassOf(typeof(BaseScreen)) && type != typeof(SendInvitePanel)))
                .Select(type => type.Name),
        ];
        player.Check($"every screen and result has been open{string.Concat(missing.Select(name => $", not {name}"))}", missing.Length == 0);
        // The first rounds fill the caches: cars, icons, fonts.
        var (early, late) = (burdens[(Rounds / 4)..(Rounds / 2)], burdens[^5..]);
        CheckFlat("the managed memory", burden => burden.Game.Megabytes, slack: 20);
        CheckFlat("the memory of the meshes", burden => burden.Game.MeshMegabytes, slack: 10);
        CheckFlat("the memory of the process", burden => burden.ProcessMegabytes, slack: 100);
        CheckFlat("the number of components", burden => burden.Game.Components, slack: 20);

        void CheckFlat(string what, Func<(Burden Game, long ProcessMegabytes), long> of, long slack) =>
            player.Check($"{what} is flat: {early.Max(of)}, then {late.Min(of)}", late.Min(of) <= early.Max(of) + slack);
    }

    private static async Task Hesitate(Player player)
    {
        var hesitation = new Hesitation(player);
        await hesitation.SlowDown();
        for (int time = 1; time <= Hesitations; time++)
        {
            bool isBack = await FindWayBack(player);
            if (isBack)
                await hesitation.Waver();
            var state = GameStateManager.Instance.CurrentState?.ID;
            isBack = isBack && await FindWayBack(player);
            string faults = string.Join(", ", FaultsOfMainMenu(player));
            player.Check($"hesitation {time}: there is a way back from {state} to a whole menu {faults}", isBack && faults == "");
        }

        player.Note($"{hesitation}");
    }

    /// <summary>Some windows open only where somebody else is: a friend stands in the sale zone and wants to sell his car.</summary>
    private static async Task Meet(Player player, Player friend)
    {
        await player.MeetInCity("Somebody");
        await player.GoToSaleZone(1, facesStreet: false);
        await friend.Does(async guest =>
        {
            // Nobody can sell his only car.
            InventoryManager.Instance.AddCarsToInventory(["marlo", "rusk"]);
            PersistentDataManager.Instance.GetDataHandler<ProgressDataHandler>().SelectCar("marlo");
            await guest.MeetInCity("Friend");
            await guest.GoToSaleZone(0, facesStreet: true);
            await guest.OfferCar(price: 20_000);
        });
    }

    private static async Task StartDragRace(Player player)
    {
        await player.MeetInCity("Somebody");
        // Chance may have chosen a gearbox with which nobody just drives off.
        player.ArriveAt(CityMap.Instance.Places.Strips[0]);
        await player.Until("the strip's panel is there", () => player.Sees("DragRaceAreaPanel"), atMost: 10);
        await player.StartDragRaceAlone();
    }

    /// <summary>The screen that asks what to drive comes with the vans, and those open late.</summary>
    private static async Task ChooseVehicle(Player player)
    {
        for (int lesson = 0; lesson < 10; lesson++)
            ProgressionMissionManager.Instance.AddMissionInfo(VehicleType.Car, LevelManager.DEFAULT_MAP_NAME, new(lesson, 3));
        await player.Click("Singleplayer");
        await player.Click("Missions");
        await player.Until("there is more to drive than cars", () => player.Sees("VehicleTypeSelectionScreen"), atMost: 5);
    }

    /// <summary>What is wrong with it: keys must reach it, and no hold and no piece of another screen may be left over.</summary>
    private static IEnumerable<string> FaultsOfMainMenu(Player player)
    {
        var root = player.Game.Get<UiRoot>();
        var views = root.Screen.Content.Children.Where(view => view.Depth != (int)ScreenDepth.Bar).ToArray();
        return new (string Fault, bool Is)[]
        {
            ($"the focus is on {root.Focus.Current?.Name ?? "nothing"}", root.Focus.Current?.IsInside(root.Screen.Content) != true),
            ("a panel is open", !root.Panels.IsEmpty),
            ("a popup is open", !root.PopupLayer.IsEmpty),
            ($"several screens are open: {string.Join(' ', views.Select(view => view.Name))}", views.Length != 1),
            ("the game is paused", player.Game.Time.Paused.Any),
            ("the picture is covered", player.Game.Get<PictureModule>().Covered.Any),
            ("the view is locked", UIManager.Instance.ViewLocked.Any),
        }
            .Where(entry => entry.Is)
            .Select(entry => entry.Fault);
    }

    private static async Task<bool> FindWayBack(Player player)
    {
        var root = player.Game.Get<UiRoot>();
        for (int attempt = 0; attempt < 30; attempt++)
        {
            await Wait.Until(() => !LoadingScreenController.IsShowing, atMost: 60);
            await player.Wait(0.7f);
            bool isInGarage = GameStateManager.Instance.IsGarageState;
            if (isInGarage && player.Sees("MainMenuScreen") && root.Popups.Current is null && root.Panels.IsEmpty && root.TakesInput)
                return true;

            if (!isInGarage && WaysOut.Select(player.Find).FirstOrDefault(way => way is not null) is { } button && attempt % 4 != 3)
                await player.Click(player.PlaceIn(button));
            else
                await player.Press(Key.Escape);
        }

        return false;
    }
}

internal sealed class RandomMinutes : RandomInput
{
    public override bool RunsInCi => true;

    protected override int Rounds => 3;
}
