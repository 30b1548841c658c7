using Movaria.Engine.Playing;
using Movaria.Game.Loading;
using Movaria.Game.States;

namespace Movaria.Game.Startup;

/// <summary>The game as a player starts it. Ends when the first level, the garage, is there.</summary>
public sealed class StartOpening : Opening
{
    public override async Task Open(GameHost game)
    {
        await game.World.LoadScene(SceneNames.BOOTSTRAP);
        await game.World.Find<Bootstrap>()!.Finished;
        await SceneLoaderManager.Settled();
    }
}
