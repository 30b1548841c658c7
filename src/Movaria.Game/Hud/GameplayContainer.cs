using Movaria.Game.Driving.Controls;
using Movaria.Game.States;

namespace Movaria.Game.Hud;

/// <summary>The root of what every level has besides its map: the place for the player's car, and the HUD.</summary>
public sealed class GameplayContainer : Component
{
    public const string SinglePlayerAddress = "GameplayContainerSingleplayer_Variant";

    /// <summary>The player's car is spawned below it.</summary>
    public required Transform CarHolder { get; init; }

    internal static void SinglePlayer(SceneObject container) => Furnish(container, driver => new UISinglePlayer(driver));

    internal static void Furnish(SceneObject container, Func<PlayerDriver, UISinglePlayer> hud)
    {
        var holder = container.AddChild("CarHolder");
        container.Add(new GameplayContainer { CarHolder = holder.Transform });
        container.AddChild("UI").Add(hud(holder.Add(new PlayerDriver())));
        GameStateManager.Mode?.AddScreens(container);
    }
}
