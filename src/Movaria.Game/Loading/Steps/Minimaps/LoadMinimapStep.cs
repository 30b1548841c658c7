namespace Movaria.Game.Loading.Steps.Minimaps;

/// <summary>Makes the map's markers and picture. It comes before the map, so they must keep themselves across scenes.</summary>
internal sealed class LoadMinimapStep(string sceneName) : EmptyStep
{
    public string SceneName => sceneName;
}
