/*
 * Plays a seeded random session of three whole games and then compares what each shows of the
 * others. After the players have entered one by one, Act lets a random one do something, with up
 * to two seconds between turns. Each round then ends with a quiet time, Reunite, which brings back
 * whoever has been separated, and AssertAgree, which takes each player's own game as the truth.
 * The games share one SessionGames, which steps them together and keeps the log.
 */
using Movaria.Game.Driving;
using Movaria.Game.Looks;
using Movaria.Game.Multiplayer.Characters;
using Movaria.Game.Multiplayer.Chat;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Game.OnFoot;
using Movaria.Game.States;

namespace Movaria.Game.Tests.Multiplayer;

/// <summary>Three players do anything at any time over a poor connection. Once it is quiet, all have to see the same.</summary>
public sealed class RandomSessionTests(ITestOutputHelper output)
{
    /// <summary>
    /// The names have to stay in alphabetical order, because AssertAgree sorts the nicknames it
    /// finds and compares them with this array as it stands.
    /// </summary>
    private static readonly string[] Names = ["Anna", "Ben", "Carla"],
        Cars = ["pip", "tumble", "sarissa"];

    [Fact]
    public void AllSeeTheSame_WhateverTheyDo()
    {
        // Feeds both the choice of actions and the simulated network, so another number gives
        // another course of events on both sides.
        const int seed = 2;
        var random = new Random(seed);
        using var games = new SessionGames(new(), seed);
        // The log is written in any case. When an assertion fails, it is the only trace of which
        // actions led there.
        try
        {
            // Each waits until the one before is inside, so that the later ones find a room to
            // join and don't open their own.
            foreach (string name in Names)
            {
                var game = games.Start(name);
                games.Enter(game);
                Assert.True(games.Run(60, () => SessionGames.IsInside(game)), $"{name} doesn't get in");
            }

            for (int round = 0; round < 2; round++)
            {
                for (int turn = 0; turn < 12; turn++)
                {
                    var game = games.Games.ElementAt(random.Next(Names.Length));
                    Act(games, game, random);
                    // Often shorter than what the action sets going, so that the next one falls
                    // into the middle of a load, a car change or a cut.
                    games.Run(random.NextDouble() * 2);
                }

                // Has to be longer than the longest cut in Act. One of 20 seconds on the last turn
                // still leaves 20 for the games to recover.
                games.Run(40);
                Reunite(games);
                games.Run(5);
                AssertAgree(games, $"round {round}");
            }
        }
        finally
        {
            foreach (string line in games.Log)
                output.WriteLine(line);
        }

        // Loads that fail and messages with " is out: " are expected when players are cut off. A
        // complaint of another kind fails the test.
        Assert.DoesNotContain(games.Complaints, entry =>
            entry.Exception is not LoadException && !entry.Message.Contains(" is out: ", StringComparison.Ordinal)
        );
    }

    /// <summary>Who has lost the others comes back, as a player would.</summary>
    private static void Reunite(SessionGames games)
    {
        // The largest group stays and the rest come to it. If Anna and Ben see each other and
        // Carla sees only herself, Carla is lost. If nobody is inside, the list of names is empty
        // and all three count as lost.
        var most = games.Games.Where(SessionGames.IsInside).MaxBy(game => game.Get<NetworkPlayerSpawner>().Players.Count);
        var names = most?.Get<NetworkPlayerSpawner>().Players.Select(player => player.Nickname).ToList() ?? [];
        // The list is made now because leaving for the garage changes the answer. A lazy query
        // would choose other games in the second loop.
        var lost = games.Games.Where(game => !names.Contains(game.Get<NetworkSessionManager>().Nickname)).ToList();
        foreach (var game in lost)
        {
            SessionGames.In(game, () =>
            {
                // A popup may still be open over the game, so it is withdrawn before the player
                // goes back and enters anew.
                if (game.Get<UiRoot>().Popups.Current is { } popup)
                    game.Get<UiRoot>().Popups.Withdraw(popup);
                if (!GameStateManager.Instance.IsGarageState)
                    GameStateManager.Instance.LoadMainMenu();
            });
        }

        games.Run(10);
        foreach (var game in lost)
        {
            games.Enter(game);
            Assert.True(games.Run(60, () => SessionGames.IsInside(game)), "nobody stays outside for good");
        }
    }

    /// <summary>
    /// Does one random thing in the given game. A player in the garage only sets off again, and one
    /// who is still loading lets the turn pass.
    /// </summary>
    private static void Act(SessionGames games, GameHost game, Random random)
    {
        if (!SessionGames.IsInside(game))
        {
            if (SessionGames.IsInGarage(game))
                games.Enter(game);
            return;
        }

        // The share of each action is the distance between its bounds: 6 in 100 for a cut, 6 for
        // the menu, 28 for getting in or out, 10 each for emoji, animation, chat and visit, 8 for
        // a new car and 12 for a jump. The cases are tried from the top, so their bounds must
        // rise.
        int choice = random.Next(100);
        games.Log.Add($"{games.Now:0.00} ---- {game.Get<NetworkSessionManager>().Nickname}: {choice}");
        if (choice < 6)
        {
            games.Cut(game, random.NextDouble() * 20);
            return;
        }

        SessionGames.In(game, () =>
        {
            var players = game.Get<NetworkPlayerSpawner>();
            switch (choice)
            {
                case < 12:
                    GameStateManager.Instance.LoadMainMenu();
                    break;
                case < 40:
                    game.World.Find<FreeRideEnterExit>()!.Press(bypassDistanceCheck: true);
                    break;
                case < 50:
                    players.LocalPlayer!.RPC_DisplayEmoji(random.Next(256));
                    break;
                case < 60:
                    players.LocalPlayer!.RPC_DoAnimation("Emote_Wave");
                    break;
                case < 70:
                    game.Get<TextChatManager>().SetMessage($"{random.Next()}");
                    break;
                case < 80:
                    // The list also holds the player himself, so he may happen to visit himself.
                    game.Get<PlayerVisit>().TeleportTo(players.Players[random.Next(players.Players.Count)]);
                    break;
                case < 88:
                    // Runs on while the next turns are played. ChangeCar gives up if the player
                    // has left or has no car by the time the new one is prepared.
                    SessionGames.ChangeCar(game, Cars[random.Next(Cars.Length)]).Forget();
                    break;
                default:
                    LevelManager.Instance.PlayerCar.Alive?.Teleport(Pose.At(new Vector3(random.Next(-100, 100), 0.5f, random.Next(0, 500))));
                    break;
            }
        });
    }

    /// <summary>
    /// Compares each ordered pair of games, six in all. The message says who sees what of whom, so
    /// that a failure can be found in the log.
    /// </summary>
    private static void AssertAgree(SessionGames games, string when)
    {
        foreach (var game in games.Games)
        {
            string me = game.Get<NetworkSessionManager>().Nickname;
            var players = game.Get<NetworkPlayerSpawner>().Players;
            Assert.True(
                players.Select(player => player.Nickname).Order().SequenceEqual(Names),
                $"{when}: {me} sees {string.Join(", ", players.Select(player => player.Nickname))}"
            );
            // Inactive cars count too, so a car left over from an earlier room or a car change is
            // noticed even when it is hidden.
            var cars = game.World.FindAll<RemoteCar>(Include.Inactive);
            Assert.True(cars.Count == Names.Length - 1, $"{when}: {me} sees {cars.Count} cars");
            foreach (var other in games.Games.Where(other => other != game))
            {
                string name = other.Get<NetworkSessionManager>().Nickname;
                var player = players.First(player => player.Nickname == name);
                var truth = other.Get<NetworkPlayerSpawner>().LocalPlayer!;
                string what = $"{when}: {me} sees of {name}";
                Assert.True(truth.State == player.State, $"{what} {player.State}");
                // The car is found by the id its player has shared, so a leftover one can't pass
                // for his.
                var car = cars.Find(car => car.Shared.Id == player.Car.Value);
                Assert.True(car?.Car is { IsDestroyed: false, Object.Active: true }, $"{what} no car");
                var look = car.Car.Object.GetRequired<DressedVehicle>();
                // LevelManager.Instance belongs to the current game, so the owner's game has to be
                // current here. The car and look of the observer were fetched before and are only
                // read.
                SessionGames.In(other, () =>
                {
                    var own = LevelManager.Instance.PlayerCar!;
                    var outside = other.World.Find<FreeRideEnterExit>()!.IsOutside;
                    Assert.True(outside == (truth.State == MPPlayerState.Character), $"{name} has told {truth.State}");
                    Assert.True(
                        Vector3.Distance(own.Transform.Position, car.Transform.Position) < 1,
                        $"{what} the car at {car.Transform.Position}, not {own.Transform.Position}"
                    );
                    Assert.True(own.Object.GetRequired<CarLooks>().VariationId == car.Shared.Variation.Value, $"{what} {car.Shared.Variation}");
                    var plate = own.Object.GetRequired<BaseCustomizableVehicle>().VehiclePlateController.GetCarPlateData().PlateString;
                    Assert.True(plate == look.VehiclePlateController.GetCarPlateData().PlateString, $"{what} another plate than {plate}");
                });
                // Only bodies that are shown count. With Ben on foot and Carla driving, Anna must
                // see exactly one.
                var body = game.World.FindAll<RemoteCharacter>(Include.Inactive).Where(body => body.IsShown).ToList();
                Assert.True(
                    body.Count == players.Count(one => !one.IsMine && one.State == MPPlayerState.Character),
                    $"{me} sees {body.Count} on foot"
                );
            }
        }
    }
}
