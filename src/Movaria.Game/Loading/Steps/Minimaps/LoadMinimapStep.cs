using Movaria.Game.Navigation;

namespace Movaria.Game.Loading.Steps.Minimaps;

/// <summary>Makes the navigation of the coming level. The map replaces all scenes after this, so it keeps itself across them.</summary>
internal sealed class LoadMinimapStep(string sceneName) : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        using var navmark = load.Assets.Load<Template>(NavigationFeature.NavmarkOf(sceneName));
        if (navmark.Value is { } template)
            load.World.Create($"Navmark {sceneName}", template).KeepAcrossScenes();
        else
            load.Log.Error(" --------- ERROR LOADING MINIMAP FROM ASSETRY");
        return Task.CompletedTask;
    }
}
