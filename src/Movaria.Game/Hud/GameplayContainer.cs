using Movaria.Game.States;

namespace Movaria.Game.Hud;

/// <summary>The root of what every level has besides its map: the place for the player's car, and the HUD.</summary>
public sealed class GameplayContainer : Component
{
    public const string SinglePlayerAddress = "GameplayContainerSingleplayer_Variant";

    /// <summary>The player's car is spawned below it.</summary>
    public required Transform CarHolder { get; init; }

    internal static void SinglePlayer(SceneObject container) => Furnish(container, new UISinglePlayer());

    internal static void Furnish(SceneObject container, UISinglePlayer hud)
    {
        container.Add(new GameplayContainer { CarHolder = container.AddChild("CarHolder").Transform });
        container.AddChild("UI").Add(hud);
        GameStateManager.Mode?.AddScreens(container);
    }
}
