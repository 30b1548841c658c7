using Movaria.Engine.Playing;
using Movaria.Game.Loading;
using Movaria.Game.States;

namespace Movaria.Game.Startup;

/// <summary>Starts the game, or leads a running one back, into the garage.</summary>
public sealed class GarageOpening : Opening
{
    public override async Task Open(GameHost game)
    {
        if (GameStateManager.InstanceOrNull is null)
            await new StartOpening().Open(game);
        if (!GameStateManager.Instance.IsGarageState)
            GameStateManager.Instance.LoadMainMenu();
        await SceneLoaderManager.Settled();
    }
}
