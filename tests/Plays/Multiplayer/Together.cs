using Movaria.Cars.Body;
using Movaria.Engine.Window;
using Movaria.Game.Cars;
using Movaria.Game.City;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Livery;
using Movaria.Game.Loading;
using Movaria.Game.Multiplayer;
using Movaria.Game.Multiplayer.Characters;
using Movaria.Game.Multiplayer.Chat;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Game.Multiplayer.Voice;
using Movaria.Game.Navigation;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.City;
using Movaria.Plays.Driving;
using Movaria.Plays.Livery;
using Movaria.Plays.Saving;
using Movaria.Roads.Network;

namespace Movaria.Plays.Multiplayer;

/// <summary>Two real games in one city: each sees the other's car drive, with its own looks.</summary>
internal sealed partial class Together : Play
{
    private const string GuestCar = "sarissa",
        Password = "sesame";

    private VehicleController _hostCar = null!,
        _guestCar = null!;

    public override async Task Run(Player player)
    {
        await player.Open<GarageOpening>();
        var options = player.Game.Get<GameOptions>() with { SaveFolder = Path.Combine(player.SaveFolder, "friend") };
        // A second picture takes as much memory as the first.
        if (!player.Game.Get<Display>().IsEverSeen)
            options = options with { Display = DisplayKind.None };
        var friend = await player.BringOther(() => GameSetup.Create(options));
        DoorOf(friend).Neighbours.Add(DoorOf(player));
        await friend.Does(guest => guest.Open<GarageOpening>());
        await friend.Does(async guest =>
        {
            PaintCar(guest);
            Dress(guest);
        });

        await ChooseInLobby(player);
        await SetOff(player, "Anna", () => player.Click("Drive"));
        _hostCar = player.Car;
        await friend.Does(guest => SetOff(guest, "Ben", TypeSamePassword));
        await friend.Does(async guest => _guestCar = guest.Car);
        player.Check(
            "they are in one room, in the same city",
            PlayersOf(player).Players.Count == 2 && PlayersOf(friend).Players.Select(one => one.Nickname).SequenceEqual(["Anna", "Ben"])
        );
        player.Check(
            $"they begin apart ({Vector3.Distance(_hostCar.Transform.Position, _guestCar.Transform.Position):0} m)",
            Vector3.Distance(_hostCar.Transform.Position, _guestCar.Transform.Position) > 10
        );
        await player.Until("each has the other's car", () => CarIn(player) is not null && CarIn(friend) is not null);

        await Task.WhenAll(DriveAlong(player, isLeft: false, start: 30), friend.Does(guest => DriveAlong(guest, isLeft: true, start: 37)));
        await Task.WhenAll(DriveAlong(player, isLeft: false, start: 40), friend.Does(guest => DriveAlong(guest, isLeft: true, start: 30)));
        var nose = player.Car.Transform;
        await player.PictureFrom(nose.ToWorld(new Vector3(-2.5f, 1.8f, 14)), nose.ToWorld(new Vector3(-1.8f, 0.6f, 0)), "from-ahead");
        await Chat(player, friend);
        await GoToFriend(player);
        JumpByTools(player);
        await MeetOnFoot(player, friend);
        await WithSixMore(player, friend);
        await friend.Does(async _ => GameStateManager.Instance.LoadMainMenu());
        await player.Until("the friend's car is gone", () => player.Game.World.Find<RemoteCar>() is null);
        await player.Picture("alone-again");
        await friend.Does(_ => SceneLoaderManager.Settled());

        await friend.Does(guest => SetOff(guest, "Ben", TypeSamePassword));
        var guests = friend.Game.Get<NetworkSessionManager>();
        var first = guests.Runner!;
        await friend.Does(guest => guest.Press(DrivingAction.GetInOrOut));
        await friend.Does(guest => guest.Until("he takes a walk", () => LevelManager.Instance.Walker is not null));
        GameStateManager.Instance.LoadMainMenu();
        await friend.Does(async guest =>
        {
            await guest.Until("he is told who has left", () => guest.Sees("Toast"), atMost: 15);
            await guest.Until("the host leaves, and his friend goes on in a new room", () => Meeting.HasGoneOn(guests, first), atMost: 15);
            await guest.Picture("host-has-left");
            guest.Check("it is as private as the first", guests.Runner is { IsPrivate: true, MaxPlayers: 8 } now && now.RoomName == first.RoomName);
            guest.Check(
                "others would see him walk there, too",
                PlayersOf(guest).LocalPlayer is { State: MPPlayerState.Character } && guests.Runner!.Objects.OfType<NetworkCharacter>().Any()
            );
            DoorOf(guest).Break();
            await guest.Until("the connection breaks, and he is told", () => guest.Sees("PopupYes"), atMost: 15);
            await guest.Picture("connection-lost");
            await guest.Click("PopupYes");
            await guest.Until("he is back in his garage", () => GameStateManager.Instance.IsGarageState);
            await SceneLoaderManager.Settled();
        });
    }

    private static ScriptedDoor DoorOf(Player player) => (ScriptedDoor)player.Game.Get<RoomDoor>();

    private static NetworkPlayerSpawner PlayersOf(Player player) => player.Game.Get<NetworkPlayerSpawner>();

    private static GuidedCar? CarIn(Player player) => player.Game.World.Find<RemoteCar>()?.Car;

    private static void PaintCar(Player guest)
    {
        var design = guest.Game.Get<CarsDatabase>().FindVariation(GuestCar)!.Design;
        guest.Game.Get<LiveryPersistence>().SaveJson(GuestCar, TestLivery.For(guest.Game, design, new LiveryMap(design)));
    }

    /// <summary>A private room in a city: friends meet there by its password.</summary>
    private static async Task ChooseInLobby(Player player)
    {
        await player.Click("Multiplayer");
        await player.Until("the lobby is open", () => player.Sees("SessionLanguage"));
        await player.Wait(1);
        await player.Picture("lobby");
        string name = NameInField();
        await player.Click("Nickname");
        await player.Type(" shit");
        await player.Press(Key.Enter);
        await player.Until("a bad word is no name", () => player.Sees("PopupYes"));
        await player.Wait(0.7f);
        await player.Click("PopupYes");
        await player.Until("and he keeps his own", () => !player.Sees("PopupYes") && NameInField() == name);
        await player.Wait(0.5f);
        await player.Click("Nickname");
        for (int letters = name.Length; letters > 0; letters--)
            await player.Press(Key.Backspace);
        player.Check("a name can be erased", NameInField() == "");
        await player.Press(Key.Enter);
        await player.Until("but nobody is without one", () => NameInField() == name, atMost: 1);
        await player.Click("SessionPrivate");
        await player.Until("he learns why friends need a password", () => player.Sees("WhyPassword"));
        await player.Click("SessionPassword");
        await player.Type(Password);
        await player.Wait(0.5f);
        await player.Picture("lobby-private");

        string NameInField() => ((TextField)player.Find("Nickname")!).Text;
    }

    private static async Task Chat(Player player, Player friend)
    {
        await player.Press(DrivingAction.Chat);
        await player.Until("the chat is open", () => player.Sees("ChatField"));
        await player.Wait(0.5f);
        await player.Type("What a shit road, Ben!");
        await player.Press(Key.Enter);
        await player.Wait(0.5f);
        await player.Picture("chat");
        await friend.Does(guest => guest.Picture("chat"));
        player.Check(
            "the friend reads it, with one word masked",
            friend.Game.Get<TextChatManager>().Entries is [{ Name: "Anna", Message: "What a @^%&$ road, Ben! " }]
        );
        await player.Press(Key.Enter);
        await player.Until("an empty line closes the chat", () => !player.Sees("ChatField"));
    }

    private async Task GoToFriend(Player player)
    {
        player.Car.Teleport(new Pose(_guestCar.Transform.ToWorld(new Vector3(0, 0, -60)), _guestCar.Transform.Rotation));
        await player.Wait(1);
        await player.Press(DrivingAction.PlayersList);
        await player.Until("the list names the friend", () => player.Sees("Teleport Ben"));
        await player.Wait(0.7f);
        await player.Picture("players");
        await player.Click("Profile Ben");
        await player.Until("who he is comes before the list", () => player.Sees("CloseProfile"));
        await player.Wait(0.7f);
        await player.Picture("profile");
        await player.Click("CloseProfile");
        await player.Until("the list is still there", () => !player.Sees("CloseProfile") && player.Sees("Mute Ben"));
        await player.Wait(0.7f);
        await player.Click("Mute Ben");
        var (voices, ben) = (player.Game.Get<VoiceChat>(), PlayersOf(player).Players.Single(one => !one.IsMine));
        await player.Until("the player hears no more of him", () => voices.IsMuted(ben.Owner));
        player.Check("the list stays open for more", player.Sees("Interact Ben"));
        await player.Picture("muted");
        await player.Click("Interact Ben");
        await player.Until("it leads to all that can be done with him", () => player.Sees("CloseInteract"));
        await player.Wait(0.7f);
        await player.Click("Mute Ben");
        await player.Until("he is heard again", () => !voices.IsMuted(ben.Owner));
        await player.Press(DrivingAction.PlayersList);
        await player.Until("the list is there once more", () => player.Sees("OpenChat"));
        await player.Wait(0.7f);
        await player.Click("OpenChat");
        await player.Until("the list leads to the chat", () => player.Sees("ChatField"));
        await player.Press(Key.Escape);
        await ChooseOnMap(player);
        await player.Click("Teleport Ben");
        await player.Wait(0.7f);
        await player.Click("PopupYes");
        await player.Wait(1.5f);
        float distance = Vector3.Distance(_hostCar.Transform.Position, _guestCar.Transform.Position);
        player.Check($"the player stands beside his friend ({distance:0.0} m)", distance is > 2 and < 9);
        await player.Picture("beside-the-friend");
    }

    /// <summary>By the legend, and by his mark.</summary>
    private static async Task ChooseOnMap(Player player)
    {
        await player.Press(DrivingAction.Map);
        await player.Until("the legend names the players", () => player.Sees("Legend Ben"));
        player.Check("time goes on for the others", !player.Game.Time.Paused.Any);
        await player.Wait(0.7f);
        await player.Picture("map");
        await player.Press(PadButton.North);
        player.Check("the gamepad turns the legend's pages", !player.Sees("Legend Ben"));
        await player.Press(PadButton.North);
        await player.Click("Legend Ben");
        await player.Until("the legend leads to the friend", () => player.Sees("CloseInteract"));
        await player.Wait(0.7f);
        await player.Click("CloseInteract");
        await player.Wait(0.5f);
        var map = player.Find("FullMap") as FullMap;
        var mark = map!.View.Show(player.Game.World.Find<RemoteCar>()!.Transform.Position);
        await player.Click(player.PlaceIn(map, mark.X / map.Bounds.Width, mark.Y / map.Bounds.Height));
        await player.Until("so does his mark on the map", () => player.Sees("CloseInteract"));
        await player.Wait(0.7f);
        await player.Picture("choice");
    }

    private static Task TypeSamePassword()
    {
        var level = LevelManager.Instance;
        level.SetMap(SceneNames.WASHINGTON_DC);
        level.SetTimeOfDay(DayTime.Day);
        var states = GameStateManager.Instance;
        states.Plan = states.Plan with
        {
            GivenCar = GuestCar,
            Multiplayer = new MultiplayerConfiguration { Private = true, Password = Password },
        };
        states.SetNextState(nameof(MultiplayerGameState));
        states.CommitNextStateChange();
        return Task.CompletedTask;
    }

    private static async Task SetOff(Player player, string name, Func<Task> drive)
    {
        player.Game.Get<Preferences>().Set(NetworkSessionManager.PLAYER_NICKNAME, name);
        await drive();
        await player.Until($"{name} sets off", () => SceneLoaderManager.IsLoading);
        await SceneLoaderManager.Settled();
        player.Check($"{name} is in the city", GameStateManager.Instance.CurrentState is MultiplayerGameState);
        await player.Picture("in-the-city");
    }

    /// <summary>Both along one street, side by side.</summary>
    private async Task DriveAlong(Player player, bool isLeft, float start)
    {
        var right = CityMap
            .Instance.Network.Lanes.Where(lane => lane is { Road: not null, Left: not null } and not TurnLane)
            .MaxBy(lane => lane.Length)!;
        var lane = isLeft ? right.Left! : right;
        player.Car.Teleport(Pose.Facing(lane.Curve.At(start), lane.Curve.DirectionAt(start)));
        await player.GetReadyToDrive(lights: isLeft);
        await player.Wait(1);
        await player.Picture("side-by-side");
        var driver = new ScriptedDriver(player, Course.Over([lane], from: start, shortBy: 20));
        float largest = 0;
        for (int i = 0; i < 2; i++)
        {
            await driver.Drive(2, until: () =>
            {
                largest = MathF.Max(largest, Error(player));
                return false;
            });
            await player.Picture($"driving-{i + 1}");
        }

        player.Check($"the other car is where it really is (at most {largest:0.00} m off)", largest < 0.5f);
        await player.Stop();
    }

    private float Error(Player player)
    {
        if (CarIn(player) is not { } shown)
            return float.PositiveInfinity;

        // The guest's game takes its turn after the host's, and has still to move on.
        var truth =
            player.Car == _hostCar
                ? _guestCar.Transform.Position + _guestCar.Transform.Forward * _guestCar.Speed * player.FrameSeconds
                : _hostCar.Transform.Position;
        return Vector3.Distance(shown.Transform.Position, truth);
    }
}
