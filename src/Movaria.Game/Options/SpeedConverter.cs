namespace Movaria.Game.Options;

/// <summary>Speeds in the unit that the player has chosen.</summary>
public static class SpeedConverter
{
    public const float MS_TO_KMH = 3.6f;
    public const float MS_TO_MH = 2.23694f;
    public const float KM_TO_MH = 0.621371f;
    public const string METRIC_UNIT = "KM/H";
    public const string IMPERIAL_UNIT = "M/H";

    public static bool IsMetric() => (SettingsManager.InstanceOrNull?.GetCurrentSettings().Units ?? 0) == (int)Units.Km;

    public static float ConvertSpeed(float metresPerSecond) => metresPerSecond * (IsMetric() ? MS_TO_KMH : MS_TO_MH);

    public static float ConvertSpeedToKm(float metresPerSecond) => metresPerSecond * MS_TO_KMH;

    public static string GetSpeedUnit() => IsMetric() ? METRIC_UNIT : IMPERIAL_UNIT;

    /// <summary>The figure that signs show for a limit in km/h.</summary>
    public static int OnSign(int kmh) => IsMetric() ? kmh : (int)KmToMphRoundedOff(kmh);

    /// <summary>A limit in km/h as the player reads it: where a sign rounds 60 km/h to 40 mph, 64 km/h are allowed.</summary>
    public static int AsSigned(int kmh) => IsMetric() ? kmh : (int)MathF.Round(OnSign(kmh) / KM_TO_MH);

    /// <summary>In tens, as a sign would show it.</summary>
    public static float KmToMphRoundedOff(float kmh) => (float)(Math.Round(kmh * KM_TO_MH / 10.0) * 10);
}
