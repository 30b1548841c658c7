namespace Movaria.Game.Options;

/// <summary>
/// What each step of <see cref="Settings.Quality"/> means for what there is in a level. How it is drawn stands in
/// <see cref="Quality.QualityLevel"/>.
/// </summary>
public readonly record struct LevelDetail(int Quality)
{
    /// <summary>What the player has set; the highest in a game without settings.</summary>
    public static LevelDetail Current => new(SettingsManager.InstanceOrNull?.GetCurrentSettings().Quality ?? (int)DeviceRange.Ultra);

    /// <summary>The share of the places at the kerb that are taken.</summary>
    public float ParkedCars => Of(0, 0.5f, 0.75f, 1);

    /// <summary>The share of the cars that pass outside the garage.</summary>
    public float GarageTraffic => Of(0, 0.5f, 1, 1);

    /// <summary>Cars in the small town of the first drive.</summary>
    public int FirstDriveTraffic => Of(2, 4, 6, 6);

    /// <summary>The least and the most animals in a herd.</summary>
    public Vector2 Herd => Of(new Vector2(0, 0), new(3, 5), new(8, 10), new(8, 10));

    /// <summary>Metres up to which things are drawn that are lower than a person.</summary>
    public float SmallProps => Of(120, 200, 300, 300);

    /// <summary>Things that are only there to be looked at.</summary>
    public bool HasOrnaments => Of(false, false, true, true);

    /// <summary>Headlights reach their full way, and the other lamps of cars light the street. Without them there is no night.</summary>
    public bool HasAllLamps => Of(false, true, true, true);

    /// <summary>Drops of rain in the air.</summary>
    public int RainDrops => Of(2500, 4500, 7000, 9000);

    /// <summary>Handfuls of drops in the splash of a puddle.</summary>
    public int SplashDrops => Of(6, 10, 16, 20);

    /// <summary>The share of the rings on puddles that are drawn.</summary>
    public float Ripples => Of(0.4f, 0.7f, 1, 1);

    /// <summary>The drops on a windscreen are fine, and side windows have some, too.</summary>
    public bool HasFineDrops => Of(false, true, true, true);

    /// <summary>The most pictures a second while the machine runs on a battery.</summary>
    public int BatteryFrames => Of(30, 45, 60, 60);

    private T Of<T>(T low, T medium, T high, T ultra) =>
        Quality switch
        {
            <= (int)DeviceRange.Low => low,
            (int)DeviceRange.Medium => medium,
            (int)DeviceRange.High => high,
            _ => ultra,
        };
}
