using Movaria.Game.Audio;
using Movaria.Game.Options;

namespace Movaria.Game.City.Weather;

/// <summary>What the rain sounds like, and what it may cost.</summary>
public sealed record RainSceneData
{
    public const string Address = "lighting/rain";

    /// <summary>One of them is drawn for a level.</summary>
    public IReadOnlyList<AudioElementID> RainSounds { get; init; } = [];

    public IReadOnlyList<RainQualitySetting> RainQualitySettings { get; init; } = [];

    /// <summary>For the quality that the player has set.</summary>
    public RainQualitySetting GetRainQualitySetting()
    {
        int? quality = SettingsManager.InstanceOrNull?.GetCurrentSettings().Quality;
        return RainQualitySettings.FirstOrDefault(setting => setting.Quality == quality) ?? new RainQualitySetting();
    }
}

/// <param name="RainHeavyEmissionsAmount">Drops in the air.</param>
/// <param name="WaterSplashEmissionsAmount">Handfuls of drops in a splash.</param>
/// <param name="WaterRippleEmissionsAmount">The share of the rings on puddles that are drawn.</param>
public sealed record RainQualitySetting(
    int Quality = 2,
    int RainHeavyEmissionsAmount = 7000,
    int WaterSplashEmissionsAmount = 16,
    float WaterRippleEmissionsAmount = 1
);
