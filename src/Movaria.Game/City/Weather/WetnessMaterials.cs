using Movaria.Game.States;
using Movaria.Rendering.Lighting;

namespace Movaria.Game.City.Weather;

/// <summary>How the roads shine at each time of day, and in the rain.</summary>
public sealed record WetnessMaterials
{
    public WetnessMaterialConfiguration? DayConfiguration { get; init; }

    public WetnessMaterialConfiguration? NightConfiguration { get; init; }

    public WetnessMaterialConfiguration? SunsetConfiguration { get; init; }

    public WetnessMaterialConfiguration? RainConfiguration { get; init; }

    public WetnessMaterialConfiguration? GetMaterialConfiguration(DayTime time, bool isRaining) =>
        time switch
        {
            _ when isRaining => RainConfiguration,
            DayTime.Sunset => SunsetConfiguration,
            DayTime.Night => NightConfiguration,
            _ => DayConfiguration,
        };

    /// <summary>Without a configuration the roads keep their shine, but still get wet or dry.</summary>
    public void SetWetnessMaterialsState(DayTime time, bool isRaining, LightingEnvironment environment)
    {
        if (GetMaterialConfiguration(time, isRaining) is { } look)
            environment.Ground = new GroundFinish(look.MaskTiling, look.CoatSmoothness, look.ChannelSmoothness, !look.DisableEnvironmentReflections);
        environment.Wetness = isRaining ? 1 : 0;
    }
}

/// <summary>Its members are those of a <see cref="GroundFinish"/>.</summary>
public sealed record WetnessMaterialConfiguration(
    float MaskTiling = .035f,
    float CoatSmoothness = 0,
    float ChannelSmoothness = .96f,
    bool DisableEnvironmentReflections = false
);
