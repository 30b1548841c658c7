/*
 * Tests what players in one session see of each other: cars and their looks, names, emojis, visits
 * and the weather. Tests that need only a second player let BringBen put a scripted one into
 * Anna's room; those that depend on what the other game does start two or three whole games.
 * Whatever is reached through an Instance property belongs to the current game, so it is used
 * inside SessionGames.In. Changes need time to cross the simulated network, so nearly every check
 * waits with Run, which also says whether its condition came true in time.
 */
using Movaria.Game.Livery;
using Movaria.Game.Livery.Documents;
using Movaria.Game.Livery.Moderation;
using Movaria.Game.Looks;
using Movaria.Game.Multiplayer.Characters;
using Movaria.Game.Multiplayer.DragRace;
using Movaria.Game.Multiplayer.Interaction;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Nameplates;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Game.OnFoot;
using Movaria.Game.Online;
using Movaria.Game.Online.Friends;
using Movaria.Game.States;
using Movaria.Services.Clients;
using Movaria.Services.Requests;

namespace Movaria.Game.Tests.Multiplayer;

public sealed class SessionTests
{
    [Fact]
    public void AnotherPlayersCarGetsItsOwnLook_HoweverLateThatComes()
    {
        using var games = new SessionGames(new());
        var game = games.StartInside("Anna");
        // With keepsLook Ben holds his look back, so his car has to appear without it and wear the
        // default plate until he lets go of it.
        var other = games.BringBen(game, keepsLook: true);

        Assert.True(games.Run(10, () => Plate() is not null));
        // Long enough for loads in the background to end, so that a game still busy afterwards is
        // one that would stay so.
        games.Run(15);
        // Whoever makes way for a load, as the making of new drivers does, would otherwise wait as long as the session lasts.
        Assert.Equal((false, true), (game.Busy.Any, game.Awake.Any));
        Assert.Equal(VehiclePlateController.DEFAULT_LICENSEPLATE_MSG, Plate());
        other.KeepsLook = false;
        Assert.True(games.Run(10, () => Plate() == other.Plate));

        // Null as long as there is no car, which lets the first wait tell a missing car from one
        // with the default plate.
        string? Plate() =>
            game.World.Find<RemoteCar>()?.Car.Alive?.Object.GetRequired<DressedVehicle>().VehiclePlateController.GetCarPlateData().PlateString;
    }

    [Fact]
    public void HowOthersCallThemselvesIsNoLink_AndOnlyAServerKnowsTheirAccounts()
    {
        using var games = new SessionGames(new());
        var game = games.StartInside("Anna");
        // The name is written as link markup. The game shows its square brackets as round ones,
        // which is why CanBeAsked looks for a button with those in its name.
        var ben = games.BringBen(game, "[https://example.org]Ben[/]");
        ben.Avatar!.SocialUID.Value = new string('b', 28);

        Open();
        Assert.DoesNotContain(RichText.Parse(Find<Label>("PopupMessage")!.Text), span => span.Link is not null);
        Assert.False(CanBeAsked());
        // Nothing has to answer there: it is enough that a server is set for the offer to appear.
        game.Get<CloudChoice>().Server = "http://127.0.0.1:9";
        Open();
        Assert.True(CanBeAsked());
        var friends = game.Get<FriendsModuleRefs>();
        SessionGames.In(game, () => new AddFriendAction().Press(game.Get<NetworkPlayerSpawner>().Players[^1], PlayerAction.FromMap));
        games.Run(2);
        // Two seconds after the action Ben still isn't listed as invited, since no server has
        // taken the request.
        Assert.Empty(friends.InvitedPlayers);

        bool CanBeAsked() => Find<Element>("AddFriend (https://example.org)Ben(/)") is not null;

        // Takes the last layer that has such an element, so that a newer one wins over an older
        // one of the same name.
        T? Find<T>(string name)
            where T : Element => game.Get<UiRoot>().Layers.Select(layer => layer.Content.Find<T>(name)).LastOrDefault(found => found is not null);

        // Closes the panel before opening it, so that its offers are made anew for the server set
        // by then.
        void Open()
        {
            SessionGames.In(game, () =>
            {
                var panel = game.World.Find<PlayerInteractPanel>()!;
                panel.Close();
                panel.OpenWithTarget(game.Get<NetworkPlayerSpawner>().Players.Single(player => !player.IsMine));
            });
            games.Run(1);
        }
    }

    [Fact]
    public void WhoVisitsAnotherPlayerWhileOnFoot_ComesInHisCar()
    {
        using var games = new SessionGames(new());
        var game = games.StartInside("Anna");
        var (car, feet) = (LevelManager.Instance.PlayerCar!, game.World.Find<FreeRideEnterExit>()!);
        // Ben stands 40 ahead of Anna's car, measured along the car's own direction. The range at
        // the end only means something because he starts this far away.
        games.BringBen(game, place: car.Transform.Pose with { Position = car.Transform.ToWorld(new Vector3(0, 0, 40)) });
        Assert.True(games.Run(20, () => game.World.Find<RemoteCar>()?.Car.IsAlive == true));
        SessionGames.In(game, () => feet.Press());
        Assert.True(feet.IsOutside);
        games.Run(1);

        var (ben, isRacing) = (game.Get<NetworkPlayerSpawner>().Players[^1], false);
        // The condition reads the local variable each time, so the loop below can let Ben start
        // and stop racing while the question stays open.
        game.Get<PlayerActions>().Occupations.Add(player => isRacing && player == ben);
        SessionGames.In(game, () => new TeleportAction().Press(ben, PlayerAction.FromMap));
        // The same popup goes through all three states: its yes is enabled, disabled while Ben
        // races, then enabled again.
        foreach (bool races in (bool[])[false, true, false])
        {
            isRacing = races;
            games.Run(0.5);
            Assert.Equal(!races, game.Get<UiRoot>().PopupLayer.Content.Find<Button>("PopupYes")!.Enabled);
        }

        bool hasCome = false;
        SessionGames.In(game, () => hasCome = game.Get<PlayerVisit>().TeleportTo(game.Get<NetworkPlayerSpawner>().Players[^1]));
        Assert.True(hasCome && !feet.IsOutside);
        // At least 2, so that the cars don't stand in each other, and at most 20, so that Anna's
        // car has really come along from 40 away.
        Assert.InRange(Vector3.Distance(car.Transform.Position, game.World.Find<RemoteCar>()!.Transform.Position), 2, 20);
    }

    [Fact]
    public void ACarThatIsHiddenBecauseItsPlayerIsSilent_LeavesNoNameAndNoOfferInTheAir()
    {
        using var games = new SessionGames(new());
        var (anna, ben) = (games.StartInside("Anna"), games.StartInside("Ben"));
        // Worked out in Anna's game and used in Ben's. It carries the place across, because each
        // game knows only its own player's car.
        var ahead = Pose.Origin;
        SessionGames.In(anna, () =>
        {
            var car = LevelManager.Instance.PlayerCar!.Transform;
            ahead = car.Pose with { Position = car.ToWorld(new Vector3(0, 0.5f, 15)) };
        });
        SessionGames.In(ben, () => LevelManager.Instance.PlayerCar!.Teleport(ahead));
        Assert.True(games.Run(20, IsNameShown));

        // The cut outlasts the 5 seconds in which the car must be hidden, so it is still silent
        // when the name is checked. The 10 seconds after that reach beyond its end, when the name
        // has to return.
        games.Cut(ben, 8);
        Assert.True(games.Run(5, () => !anna.World.Find<RemoteCar>()!.Car!.Object.Active));
        games.Run(0.2);
        Assert.False(IsNameShown());
        Assert.True(games.Run(10, IsNameShown));

        // A plate whose distance isn't finite counts as not shown, even if its object is still
        // there.
        bool IsNameShown() => anna.World.FindAll<CarFloatingUI>().Any(plate => !plate.Car.IsMine && float.IsFinite(plate.Distance));
    }

    [Fact]
    public void AnEmojiThatWasShownInTheCar_DoesNotComeBackWhenThePlayerGetsOut()
    {
        using var games = new SessionGames(new());
        var game = games.StartInside("Anna");
        ShowEmoji();
        Assert.True(games.Run(1, () => IsShownOver<CarFloatingUI>()));
        // Lets the emoji over the car run out before the player gets out.
        games.Run(5);

        SessionGames.In(game, () => game.World.Find<FreeRideEnterExit>()!.Press());
        // Run looks in each frame, so false means that the emoji didn't appear at any time in that
        // second, not just at its end.
        Assert.False(games.Run(1, () => IsShownOver<CharacterFloatingUI>()));
        // The counter-check: a new emoji does show over the character, so the one before wasn't
        // missing merely because nothing can be shown there.
        ShowEmoji();
        Assert.True(games.Run(1, () => IsShownOver<CharacterFloatingUI>()));

        void ShowEmoji() => SessionGames.In(game, () => game.Get<NetworkPlayerSpawner>().LocalPlayer!.RPC_DisplayEmoji(0));

        bool IsShownOver<T>()
            where T : FloatingUIBase => game.World.Find<T>()?.Object.GetRequired<Screen>().Content.Find<Element>("ShownEmoji") is { Visible: true };
    }

    /// <summary>
    /// Anna enters first and her leaving ends the room. Ben gets out of his car while he has no
    /// session, and Carla must then see him on foot in the room that follows, still with the car he
    /// changed to before.
    /// </summary>
    [Fact]
    public void WhatAPlayerDoesWhileTheRoomIsGone_IsSeenInTheNextOne()
    {
        using var games = new SessionGames(new());
        var (anna, ben, carla) = (games.Start("Anna"), games.Start("Ben"), games.Start("Carla"));
        foreach (var game in games.Games)
        {
            games.Enter(game);
            Assert.True(games.Run(60, () => SessionGames.IsInside(game)));
        }

        Task change = null!;
        SessionGames.In(ben, () => change = SessionGames.ChangeCar(ben, "tumble"));
        Assert.True(games.Run(20, () => change.IsCompletedSuccessfully));
        games.Run(2);
        var (sessions, races) = (ben.Get<NetworkSessionManager>(), ben.Get<DragRaces>());
        // Kept to compare with later: it has to be gone with the old session, and the next one
        // must bring another object instead of this one.
        var lobby = races.LobbyPlayer;
        SessionGames.In(anna, GameStateManager.Instance.LoadMainMenu);
        Assert.True(games.Run(10, () => sessions.Runner is null));
        Assert.True(lobby is not null && races.LobbyPlayer is null);
        // Pressed while Ben has no runner, so there is nobody to tell. What Carla sees later has
        // to come from the state his game holds when it joins again.
        SessionGames.In(ben, () => ben.World.Find<FreeRideEnterExit>()!.Press());

        Assert.True(games.Run(20, () => carla.World.Find<RemoteCharacter>() is { IsShown: true }));
        var seen = carla.Get<NetworkPlayerSpawner>().Players.Single(player => !player.IsMine);
        Assert.Equal(("Ben", MPPlayerState.Character), (seen.Nickname, seen.State));
        // Looks the car up in Carla's session by the id that Ben's player shares, so it also
        // proves that this id is valid in the new room.
        Assert.Equal("tumble", seen.Session.Find<NetworkCar>(seen.Car.Value)?.Variation.Value);
        Assert.True(races.LobbyPlayer is { } next && next != lobby);
    }

    [Fact]
    public void ARoomHasTheWeatherOfItsFirstPlayer_AndABlockedLiveryStaysUnseenAlsoOnACarThatComesLater()
    {
        using var games = new SessionGames(new());
        var (anna, ben) = (games.Start("Anna"), games.Start("Ben"));
        // The order matters: Anna opens the room with rain, and Ben, who asks for sunset, must get
        // rain as well.
        foreach (var (game, time) in ((GameHost, DayTime)[])[(anna, DayTime.Rain), (ben, DayTime.Sunset)])
        {
            games.Enter(game, time);
            Assert.True(games.Run(60, () => SessionGames.IsInside(game)));
            SessionGames.In(game, () => Assert.True(LevelManager.Instance.IsRaining()));
        }

        // The text on the livery is "False" in the first round and "True" in the second, so the
        // two have different fingerprints. Blocking the second can't touch the first.
        foreach (bool isBlocked in (bool[])[false, true])
        {
            string livery = new LiverySaveData
            {
                layers =
                [
                    new LayerSaveData
                    {
                        isText = true,
                        tx = $"{isBlocked}",
                        ca = 1,
                        sx = 1,
                        sy = 1,
                    },
                ],
            }.ToJson();
            // Blocked before Anna puts it on, so no earlier look of the same livery can have gone
            // out.
            if (isBlocked)
                anna.Get<CloudChoice>().Own!.BlockLivery(LiveryModerationSnapshot.Fingerprint(livery));
            Task change = null!;
            SessionGames.In(anna, () =>
            {
                anna.Get<LiveryPersistence>().SaveJson("tumble", livery);
                change = SessionGames.ChangeCar(anna, "tumble");
            });
            Assert.True(games.Run(20, () => change.IsCompletedSuccessfully));
            // Ben's game asks once by itself.
            games.Run(6);

            var look = Task.CompletedTask;
            string? shown = "";
            SessionGames.In(ben, () => look = See());
            Assert.True(games.Run(30, () => look.IsCompletedSuccessfully));
            Assert.Equal(isBlocked ? null : livery, shown);

            // Finds the car anew in each round, since ChangeCar destroys the old one. It is
            // started while Ben's game is current, and the frames that Run steps let it finish.
            async Task See()
            {
                var seen = ben.Get<NetworkPlayerSpawner>().Players.Single(player => !player.IsMine);
                var car = seen.Session.Find<NetworkCar>(seen.Car.Value)!;
                shown = (await ben.Get<CarCustomizationSync>().Fetch(car, TestContext.Current.CancellationToken))!.Livery;
            }
        }
    }

    [Fact]
    public void ACarWhoseLiveryCouldNotBeCheckedComesWithoutIt_AndGetsItOnceTheServerAnswers()
    {
        // Serves as the mark by which the livery is recognised on Ben's side. 0.75 is exact as a
        // float, so Worn can compare it with equality.
        const float metallic = 0.75f;
        using var games = new SessionGames(new());
        var (anna, ben) = (games.StartInside("Anna"), games.StartInside("Ben"));
        var check = anna.Get<LiveryModerationCheck.Request>();
        // Points the check at a cloud that gives no answer, before the livery is saved and the car
        // changed.
        check.Initialize(new HttpCloud(new Uri("http://127.0.0.1:9")));
        Task change = null!;
        SessionGames.In(anna, () =>
        {
            var livery = new LiverySaveData
            {
                layers =
                [
                    new LayerSaveData
                    {
                        isText = true,
                        tx = "Anna",
                        ca = 1,
                        sx = 1,
                        sy = 1,
                    },
                ],
            };
            livery.SetDecalMaterial(metallic, metallic);
            anna.Get<LiveryPersistence>().SaveJson("tumble", livery.ToJson());
            change = SessionGames.ChangeCar(anna, "tumble");
        });
        Assert.True(games.Run(20, () => change.IsCompletedSuccessfully));
        // Waits until a look has arrived at all. Otherwise the missing livery below could simply
        // mean that nothing had come yet.
        Assert.True(games.Run(30, () => Seen()?.Shared.Look is not null));
        games.Run(8);
        Assert.NotEqual(metallic, Worn());

        // Only the check gets a working cloud again. Anna doesn't change her car a second time, so
        // the livery has to follow by itself onto the car that Ben already sees.
        check.Initialize(anna.Get<SocialModule>().Cloud);
        Assert.True(games.Run(30, () => Worn() == metallic));

        // The variation tells the new car from the one that Anna came in.
        RemoteCar? Seen() => ben.World.FindAll<RemoteCar>().FirstOrDefault(car => car.Shared.Variation.Value == "tumble");

        float? Worn() => Seen()?.Car.Alive?.Object.GetRequired<LiveryTarget>().DecalMetallic;
    }
}
