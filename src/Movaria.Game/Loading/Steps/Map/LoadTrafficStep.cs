namespace Movaria.Game.Loading.Steps.Map;

/// <summary>Fills the streets around the player's car.</summary>
internal sealed class LoadTrafficStep(string sceneName, string trafficConfigurationPath, bool createNewTarget) : EmptyStep
{
    public string SceneName => sceneName;

    public string TrafficConfigurationPath => trafficConfigurationPath;

    public bool CreateNewTarget => createNewTarget;
}
