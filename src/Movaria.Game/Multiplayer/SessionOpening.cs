using Movaria.Game.Startup;
using Movaria.Game.States;

namespace Movaria.Game.Multiplayer;

/// <summary>Takes the player through the garage into a session in a city, which friends can enter by its password.</summary>
public sealed class SessionOpening : ModeOpening<MultiplayerGameState>
{
    public string Map { get; init; } = SceneNames.WASHINGTON_DC;

    public DayTime Time { get; init; } = DayTime.Day;

    /// <summary>Without one nobody else comes in.</summary>
    public string Password { get; init; } = "";

    protected override Journey Prepare(Journey plan) =>
        plan with
        {
            MapName = Map,
            SceneName = Map,
            DayTime = Time,
            Multiplayer = new() { Private = true, Password = Password },
        };
}
