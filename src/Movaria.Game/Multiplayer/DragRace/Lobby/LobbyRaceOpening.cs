using Movaria.Engine.Playing;
using Movaria.Game.Loading;
using Movaria.Game.Startup;
using Movaria.Game.States;

namespace Movaria.Game.Multiplayer.DragRace.Lobby;

/// <summary>Takes the player through the garage to the airfield, where he waits for an opponent with the same room.</summary>
public sealed class LobbyRaceOpening : Opening
{
    public string Room { get; init; } = "airfield";

    public int Stake { get; init; } = 1000;

    /// <summary>0 or 1.</summary>
    public int Track { get; init; }

    public string? Car { get; init; }

    public override async Task Open(GameHost game)
    {
        await new GarageOpening().Open(game);
        var states = GameStateManager.Instance;
        states.Plan = states.Plan with { GivenCar = Car ?? "" };
        DragRaceGameState.Enter(new DragRaceConfiguration(Stake, default, Room, Track));
        await SceneLoaderManager.Settled();
        if (states.CurrentState is not DragRaceGameState)
            throw new LoadException("The airfield could not be loaded; the log says why");
    }
}
