using Movaria.Game.Looks;
using Movaria.Game.Multiplayer.Characters;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Game.OnFoot;
using Movaria.Game.States;
using Movaria.Plays.Multiplayer;

namespace Movaria.Game.Tests.Multiplayer;

public sealed class SessionTests
{
    [Fact]
    public void AnotherPlayersCarGetsItsOwnLook_HoweverLateThatComes()
    {
        using var games = new SessionGames(new());
        var game = games.Start("Anna");
        games.Enter(game);
        Assert.True(games.Run(60, () => SessionGames.IsInside(game)));
        ScriptedPlayer other = null!;
        SessionGames.In(game, () => other = game
                .World.Create("Ben")
                .Add(
                    new ScriptedPlayer
                    {
                        PlayerName = "Ben",
                        Variation = "pip",
                        Password = SessionGames.Password,
                        KeepsLook = true,
                    }
                ));

        Assert.True(games.Run(10, () => Plate() is not null));
        games.Run(15);
        Assert.Equal(VehiclePlateController.DEFAULT_LICENSEPLATE_MSG, Plate());
        other.KeepsLook = false;
        Assert.True(games.Run(10, () => Plate() == other.Plate));

        string? Plate() =>
            game.World.Find<RemoteCar>()?.Car.Alive?.Object.GetRequired<DressedVehicle>().VehiclePlateController.GetCarPlateData().PlateString;
    }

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
        SessionGames.In(anna, GameStateManager.Instance.LoadMainMenu);
        Assert.True(games.Run(10, () => ben.Get<NetworkSessionManager>().Runner is null));
        SessionGames.In(ben, () => ben.World.Find<FreeRideEnterExit>()!.Press());

        Assert.True(games.Run(20, () => carla.World.Find<RemoteCharacter>() is { IsShown: true }));
        var seen = carla.Get<NetworkPlayerSpawner>().Players.Single(player => !player.IsMine);
        Assert.Equal(("Ben", MPPlayerState.Character), (seen.Nickname.Value, seen.State));
        Assert.Equal("tumble", seen.Session.Find<NetworkCar>(seen.Car.Value)?.Variation.Value);
    }
}
