namespace Movaria.Game.Options;

/// <summary>
/// How much there is in a level at each step of <see cref="Settings.Quality"/>. How it is drawn stands in
/// <see cref="Quality.QualityLevel"/>.
/// </summary>
/// <param name="ParkedCars">The share of the places at the kerb that are taken.</param>
/// <param name="GarageTraffic">The share of the cars behind the garage's window.</param>
/// <param name="FirstDriveTraffic">Cars in the small town of the first drive.</param>
/// <param name="FewestAnimals">In a herd.</param>
/// <param name="SmallProps">Metres up to which things are drawn that are lower than a person.</param>
/// <param name="HasOrnaments">Things that are only there to be looked at.</param>
/// <param name="HasAllLamps">Headlights reach their full way, and the other lamps of cars light the street. Without them there is no night.</param>
public sealed record LevelDetail(
    float ParkedCars,
    float GarageTraffic,
    int FirstDriveTraffic,
    int FewestAnimals,
    int MostAnimals,
    float SmallProps,
    bool HasOrnaments,
    bool HasAllLamps
)
{
    private static readonly LevelDetail[] Steps =
    [
        new(0, 0, 2, 0, 0, 120, HasOrnaments: false, HasAllLamps: false),
        new(0.5f, 0.5f, 4, 3, 5, 200, HasOrnaments: false, HasAllLamps: true),
        new(0.75f, 1, 6, 8, 10, 300, HasOrnaments: true, HasAllLamps: true),
        new(1, 1, 6, 8, 10, 300, HasOrnaments: true, HasAllLamps: true),
    ];

    /// <summary>What the player has set; the highest in a game without settings.</summary>
    public static int Step => SettingsManager.InstanceOrNull?.GetCurrentSettings().Quality ?? (int)DeviceRange.Ultra;

    public static LevelDetail Current => At(Step);

    public static LevelDetail At(int quality) => Steps[Math.Clamp(quality, 0, Steps.Length - 1)];
}
