using Movaria.Engine.Playing;
using Movaria.Game.Loading;
using Movaria.Game.Startup;
using Movaria.Game.States;

namespace Movaria.Game.Tutorial;

/// <summary>The first drive, from its first page.</summary>
public sealed class TutorialOpening : Opening
{
    public override async Task Open(GameHost game)
    {
        if (GameStateManager.InstanceOrNull is null)
            await new GarageOpening().Open(game);
        GameStateManager.Instance.Enter<TutorialGameState>();
        await SceneLoaderManager.Settled();
    }
}
