namespace Movaria.Game.Loading.Steps.Map;

/// <summary>Adds what a scene has on top at the chosen quality.</summary>
internal sealed class LoadQualityAssetsStep(string sceneName) : EmptyStep
{
    public string SceneName => sceneName;
}
