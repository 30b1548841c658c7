using Movaria.Game.Options;
using Movaria.Game.Texts;

namespace Movaria.Game.Navigation;

/// <summary>The length of a drive, as the player reads them.</summary>
public static class TripFormat
{
    private const float MetresInMile = 1609.344f,
        FeetPerMetre = 3.2808f;

    /// <summary>As metres or as feet, whichever the player reads.</summary>
    public static float InShortUnit(float metres) => SpeedConverter.IsMetric() ? metres : metres * FeetPerMetre;

    public static string Distance(float metres, Strings strings)
    {
        var (key, unit) = SpeedConverter.IsMetric() ? ("TRIP_KILOMETRES", 1000) : ("TRIP_MILES", MetresInMile);
        return strings.Get(key, NumberFormatter.Format(metres / unit, "0.0"));
    }
}
