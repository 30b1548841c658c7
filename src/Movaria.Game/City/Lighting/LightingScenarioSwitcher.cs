using Movaria.Rendering.Lighting;

namespace Movaria.Game.City.Lighting;

public static class LightingScenarioSwitcher
{
    /// <summary>Puts the world under the open sky of a scenario; nothing of the last one stays.</summary>
    public static void LoadScenario(BakedLightingScenarioData scenario, LightingEnvironment environment)
    {
        environment.Room = null;
        environment.TimeOfDay = scenario.Hour;
        environment.CloudCover = scenario.CloudCover;
        environment.FogDensity = scenario.FogDensity;
        environment.Exposure = scenario.Exposure;
        environment.Saturation = scenario.Saturation;
        environment.SkyLight = scenario.SkyLight;
        environment.PaintLight = scenario.PaintLight;
        environment.EarlyLamps = scenario.EarlyLamps;
        environment.Rain = scenario.Rain;
        environment.Heat = scenario.Heat;
        environment.SunTint = new Vector3(scenario.SunTint);
    }

    /// <summary>The weather must not follow the player into the garage.</summary>
    public static void UnloadCurrentScenario(LightingEnvironment environment)
    {
        environment.Rain = environment.Heat = environment.Wetness = environment.PaintLight = environment.EarlyLamps = 0;
        (environment.SkyLight, environment.SunTint, environment.Ground) = (1, Vector3.One, new GroundFinish());
    }
}
