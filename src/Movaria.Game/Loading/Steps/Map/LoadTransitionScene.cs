using Movaria.Game.Online;
using Movaria.Game.States;

namespace Movaria.Game.Loading.Steps.Map;

/// <summary>Ends the old level before the new one is built, so that the two are never in memory together.</summary>
internal sealed class LoadTransitionScene : ILoadSceneStep
{
    public async Task Run(LoadRun load)
    {
        FaultlogBreadcrumbs.SetScene(SceneNames.TRANSITION_SCENE);
        await load.LoadScene(SceneNames.TRANSITION_SCENE, SceneMode.Single);
    }
}
