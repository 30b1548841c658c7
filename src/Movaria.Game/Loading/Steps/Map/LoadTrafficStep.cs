using Movaria.Game.City.Traffic;
using Movaria.Game.Options;
using Movaria.Game.States;

namespace Movaria.Game.Loading.Steps.Map;

/// <summary>Fills the streets around the player's car. A scene without streets stays as it is.</summary>
internal sealed class LoadTrafficStep(string trafficConfigurationPath) : ILoadSceneStep
{
    private const string MONTREAL_TRAFFIC_CONFIGURATION_PATH = "Traffic_Settings/Montreal_Settings.asset";

    private const decimal Least = (decimal)Settings.LeastTraffic;

    /// <summary>Any density keeps a fifth of the traffic.</summary>
    public static int GetNrOfVehicles(TrafficSettings settings, float density) =>
        (int)Math.Ceiling(Math.Clamp((decimal)density * (1 - Least) + Least, 0, 1) * settings.NrOfVehicles);

    /// <summary>For the street that is only seen from the garage: there it is a matter of the picture alone.</summary>
    public static int GetNrOfVehiclesGarage(TrafficSettings settings, int quality) =>
        (int)(settings.NrOfVehicles * new LevelDetail(quality).GarageTraffic);

    /// <summary>For a first drive that must stay easy to survey.</summary>
    public static int GetNrOfVehiclesTutorial(int quality) => new LevelDetail(quality).FirstDriveTraffic;

    public async Task Run(LoadRun load)
    {
        if (TrafficManager.InstanceOrNull is not { } traffic)
            return;

        string path = LevelManager.Instance.GameStateConfiguration.MapName.Contains(SceneNames.MONTREAL)
            ? MONTREAL_TRAFFIC_CONFIGURATION_PATH
            : trafficConfigurationPath;
        using var handle = await load.Assets.Load<TrafficSettings>(path);
        if (handle.Value is not { } settings)
        {
            load.Log.Error($"Failed to load traffic settings at {path}");
            return;
        }

        var options = SettingsManager.Instance.GetCurrentSettings();
        int count = GetNrOfVehicles(settings, options.TrafficDensity);
        if (count == 0)
            return;

        traffic.Initialize(settings, count);
        traffic.UpdateVehicleLights(LightingResolver.LastDayTime.NeedsLights);
    }
}
