using Movaria.Engine.Playing;
using Movaria.Game.Loading;
using Movaria.Game.Startup;
using Movaria.Game.States;

namespace Movaria.Game.Multiplayer;

/// <summary>Takes the player through the garage into a session in a city, which friends can enter by its password.</summary>
public sealed class SessionOpening : Opening
{
    public string Map { get; init; } = SceneNames.WASHINGTON_DC;

    public DayTime Time { get; init; } = DayTime.Day;

    /// <summary>Without one nobody else comes in.</summary>
    public string Password { get; init; } = "";

    /// <summary>The id of any car, owned or not; without one the selected car.</summary>
    public string? Car { get; init; }

    public override async Task Open(GameHost game)
    {
        await new GarageOpening().Open(game);
        var (level, states) = (LevelManager.Instance, GameStateManager.Instance);
        level.SetMap(Map);
        level.SetTimeOfDay(Time);
        states.Plan = states.Plan with
        {
            GivenCar = Car ?? "",
            Multiplayer = new MultiplayerConfiguration { Private = true, Password = Password },
        };

        states.Enter<MultiplayerGameState>();
        await SceneLoaderManager.Settled();
        if (states.CurrentState is not MultiplayerGameState)
            throw new LoadException("The session could not be entered; the log says why");
    }
}
