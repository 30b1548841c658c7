/*
 * Goes by the menu buttons into free ride, multiplayer, race and lessons, and compares each drive
 * that begins with what was chosen. Run gives the player three cars and then plays the modes in a
 * fixed order, because the selected car, the last map and the time of day carry over from one to
 * the next. Click presses a row of buttons, Arrive waits for the drive and checks it, and Leave
 * returns to the main menu, where the next part starts. FollowInvitation is played in the middle
 * of the lessons, from the garage, and brings in a second game as the host.
 */
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Garage.Elements;
using Movaria.Game.Loading;
using Movaria.Game.Menus;
using Movaria.Game.Multiplayer;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Online;
using Movaria.Game.Progress;
using Movaria.Game.Saving;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Movaria.Plays.Garage;
using Movaria.Plays.Lessons;
using Movaria.Plays.Multiplayer;
using Movaria.Plays.PhotoStudio;
using Movaria.Plays.Profile;
using Movaria.Services.Clients;

namespace Movaria.Plays.Menus;

/// <summary>From the menus into each mode and back, by the buttons: every drive has the map, the car, the time and the weather that were chosen.</summary>
internal sealed class WaysToTheRoad : Play
{
    /// <summary>
    /// First is too weak for the friend's map and Second is not; the bus isn't admitted to the next
    /// lesson. NotOwned must stay out of the inventory, or the first refusal in FollowInvitation
    /// can't happen.
    /// </summary>
    private const string First = "marlo",
        Second = "sarissa",
        Bus = "metroline",
        NotOwned = "veyle",
        Password = "sesame";

    public override float TimeLimit => 1200;

    /// <summary>
    /// Read anew at each use, so it describes the level that is current at that moment.
    /// </summary>
    private static GameStateConfiguration Level => LevelManager.Instance.GameStateConfiguration;

    public override async Task Run(Player player)
    {
        await player.Open<GarageOpening>();
        InventoryManager.Instance.AddCarToInventory(First);
        InventoryManager.Instance.AddCarToInventory(Second);
        InventoryManager.Instance.AddCarToInventory(Bus);

        await ChangeMindAtStudio(player);
        await DriveTogether(player);
        await Race(player);
        await TakeLessons(player);
    }

    /// <summary>The livery is still being checked for the studio when the player steps back and chooses another map.</summary>
    private static async Task ChangeMindAtStudio(Player player)
    {
        await Click(player, "Singleplayer", "FreeRide", "Select");
        await player.UntilInGarageScreen();
        await player.BrowseTo(First);
        await player.UntilOnStand(First);
        RacingColours.Paint(player.Game, "27");
        await player.Wait(1);
        await player.Click("photoStudioButton");
        // Steps back out of the studio's way without waiting for it to open.
        await player.Press(Key.Escape);
        await player.Until("the maps are back", () => player.Sees("NextMap"));
        await Click(player, "Chicago", "Rain", "Drive");
        await Arrive(player, GameStateID.FreeRide, "Chicago", DayTime.Rain, First);
        await Leave(player);
    }

    private static async Task DriveTogether(Player player)
    {
        await Click(player, "Multiplayer", "Night", "Select");
        await player.UntilInGarageScreen();
        await player.BrowseTo(Second);
        await player.Click("GarageMain");
        // No map is clicked here, so the default one is expected.
        await Arrive(player, GameStateID.Multiplayer, LevelManager.DEFAULT_MAP_NAME, DayTime.Night, Second);
        await Leave(player);
    }

    /// <summary>
    /// Into a friend's room, where it rains, while the player is looking at a car that isn't his. Nor will his first one do for the
    /// friend's roads, which shows only there.
    /// </summary>
    private static async Task FollowInvitation(Player player)
    {
        var host = await player.BringFriend();
        ((ScriptedDoor)player.Game.Get<RoomDoor>()).Neighbours.Add((ScriptedDoor)host.Game.Get<RoomDoor>());
        // The room is opened inside the host's own game, with a map, time and password that differ
        // from the player's last choices.
        await host.Does(_ =>
            new SessionOpening
            {
                Map = SceneNames.HIGHWAY_USA,
                Time = DayTime.Rain,
                Password = Password,
            }.Open(host.Game)
        );
        var friend = await ScriptedFriend.Of(player, new LocalCloud(new(() => player.Game.Get<CloudChoice>().Own!)));
        await player.BrowseTo(First);
        await player.BrowseTo(NotOwned);
        await Invite();
        // From here three cars meet the same room: one not owned is refused at once, one too weak
        // is sent back by the loading, and the third gets in.
        Select(NotOwned);
        await player.Click("AcceptInvitation");
        string lack = player.Game.Get<Strings>().Get("NEED_OWN_CAR");
        player.Check("who has no car reads what he needs", player.Find("InvitationResult") is Label { Text: var told } && told == lack);
        await player.Picture("invitation-refused");
        // The refusal has left the invitation on the screen, so it can be accepted again with
        // another car.
        Select(First);
        // Announced before the click, because the failed loading writes this line to the log.
        player.ExpectInLog("The level could not be loaded");
        await player.Click("AcceptInvitation");
        lack = Departure.PowerText(SceneNames.HIGHWAY_USA);
        await player.Until("a car that is too weak is sent back", () => player.Find("PopupMessage") is Label { Text: var told } && told == lack);
        await player.Click("PopupYes");
        Select(Second);
        // The second attempt used up the invitation although it failed, so a new one is needed.
        await Invite();
        await player.Click("AcceptInvitation");
        await Arrive(player, GameStateID.Multiplayer, SceneNames.HIGHWAY_USA, DayTime.Rain, Second);
        // Two players are the host and himself.
        player.Check("he has come to his friend", player.Game.Get<NetworkPlayerSpawner>().Players.Count == 2);
        await Leave(player);
        // The host closes his drive only after the player has left, and is waited for, so that no
        // loading of his runs into the lessons.
        await host.Does(async _ =>
        {
            GameStateManager.Instance.LoadMainMenu();
            await SceneLoaderManager.Settled();
        });

        async Task Invite()
        {
            await friend.Invite(host.Game.Get<NetworkSessionManager>().RoomName, Password);
            await player.Until("he is invited", () => player.Sees("AcceptInvitation"));
        }
    }

    private static async Task Race(Player player)
    {
        await Click(player, "Singleplayer", "Race", "Sunset", "TopExit");
        await player.Press(Key.Escape);
        await player.Until("the tracks are back", () => player.Sees("Sunset"));
        // The track isn't chosen by name, so it is read from the plan. "Sunset" isn't clicked
        // again either: Arrive shows that the choice outlived the step away and back.
        string track = GameStateManager.Instance.Plan.MapName;
        await player.Click("Drive");
        // The race offers no choice of car here; Second is still selected from the multiplayer
        // drive.
        await Arrive(player, GameStateID.Race, track, DayTime.Sunset, Second);
        await player.Press(Key.Escape);
        await player.Click("Restart");
        await Arrive(player, GameStateID.Race, track, DayTime.Sunset, Second);
        await Leave(player);
    }

    private static async Task TakeLessons(Player player)
    {
        await Click(player, "Singleplayer", "Missions", "Day", "Play");
        await Arrive(player, GameStateID.Missions, LevelManager.DEFAULT_MAP_NAME, DayTime.Day, Second, lesson: 1);
        await Finish(player);
        await player.Click("RestartMission");
        await Arrive(player, GameStateID.Missions, LevelManager.DEFAULT_MAP_NAME, DayTime.Day, Second, lesson: 1);
        await Finish(player);
        // Leaves the player in the garage with the bus selected, which is where FollowInvitation
        // begins.
        await BeRefused(player);
        await FollowInvitation(player);
        await player.Click("Garage");
        await player.UntilInGarageScreen();
        await player.BrowseTo(First);
        // The refused lesson had sent him here for a suitable car; after the drive with his
        // friend, the button has to be the ordinary one again.
        player.Check("the garage no longer asks for the lesson's car", player.MainButton() == GarageButtonStates.Select);
        await Click(player, "GarageMain", "Singleplayer", "Missions", "Play");
        // Day was chosen for lesson 1 and isn't clicked again, so it must have survived the rain
        // in the friend's room.
        await Arrive(player, GameStateID.Missions, LevelManager.DEFAULT_MAP_NAME, DayTime.Day, First, lesson: 2);
        await Finish(player);

        await BeRefused(player);
        await player.BrowseTo(Second);
        await player.EnterStudio();
        await player.Press(Key.Escape);
        await player.UntilBackInGarage();
        // His last free ride was there.
        await Click(player, "Back", "Singleplayer", "FreeRide", "Drive");
        // The map comes from the free ride in Chicago, but the time doesn't: that ride was in
        // rain, and Day is what the lessons used.
        await Arrive(player, GameStateID.FreeRide, "Chicago", DayTime.Day, Second);
        await Leave(player);
    }

    private static async Task Finish(Player player)
    {
        // Skipping needs a running lesson. The method ends with the focus on "NextMission", when
        // the result screen is ready for either of its buttons.
        await player.UntilLessonRuns();
        player.SkipToFinish();
        await player.UntilFocusOn("NextMission");
    }

    /// <summary>The next lesson isn't for the bus that he has now, and leads to the garage.</summary>
    private static async Task BeRefused(Player player)
    {
        Select(Bus);
        await player.Click("NextMission");
        await player.Click("PopupYes");
        await player.UntilInGarageScreen();
    }

    /// <summary>
    /// Writes the choice straight into the progress, past the garage and its buttons; that is how
    /// even a car he doesn't own can be selected.
    /// </summary>
    private static void Select(string car) => PersistentDataManager.Instance.GetDataHandler<ProgressDataHandler>().SelectCar(car);

    private static async Task Click(Player player, params string[] buttons)
    {
        foreach (string button in buttons)
            await player.Click(button);
    }

    private static async Task Arrive(Player player, GameStateID mode, string map, DayTime time, string car, int lesson = 0)
    {
        // The start of the loading has to be seen first. After "Restart" the old drive already has
        // the expected map, car and time, and would pass the check below.
        await player.Until($"{mode} begins", () => SceneLoaderManager.IsRunning);
        await SceneLoaderManager.Settled();
        await player.Wait(1);
        // Compared as one value, so the title of the check shows all that was found. Lesson is 0
        // outside the missions, which also proves that a drive after a lesson has forgotten it.
        // Map name and scene name must both equal the map.
        var found = (GameStateManager.Mode?.ID, Level.MapName, Level.SceneName, Level.DayTime, player.Car.Design.Id, Level.Mission);
        player.Check($"{mode}: {found}", found == (mode, map, map, time, car, lesson));
        await player.Picture($"{mode}{lesson}");
    }

    private static async Task Leave(Player player)
    {
        await player.Press(Key.Escape);
        await player.Click("MainMenu");
        await player.Click("PopupYes");
        await player.Until("the menu is back", () => player.Sees("Singleplayer") && !SceneLoaderManager.IsRunning, atMost: 60);
    }
}
