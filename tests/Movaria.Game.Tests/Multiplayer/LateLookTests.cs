using Movaria.Game.Looks;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Plays.Multiplayer;

namespace Movaria.Game.Tests.Multiplayer;

public sealed class LateLookTests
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
}
