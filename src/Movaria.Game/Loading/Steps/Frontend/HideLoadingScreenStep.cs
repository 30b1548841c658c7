using Movaria.Game.Core;

namespace Movaria.Game.Loading.Steps.Frontend;

/// <summary>Hands the finished level to the player.</summary>
internal sealed class HideLoadingScreenStep : ILoadSceneStep
{
    public async Task Run(LoadRun load)
    {
        var screen = LoadingScreenController.Instance;
        await screen.Hide(load.Cancel);
        load.Publish(Topics.Level.LEVEL_INIT_COMPLETE);
        screen.Object.DestroyNow();
    }
}
