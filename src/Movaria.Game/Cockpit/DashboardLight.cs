/*
 * Holds the state of the warning lamps and switches the scene objects that show them.
 * DashboardElementsContainer assigns each Light by its place in All; after that, ToggleActive
 * decides in each frame whether it is lit. Blinking is timed by the deltas passed in, so a lamp
 * has no clock of its own.
 */
namespace Movaria.Game.Cockpit;

/// <summary>A warning lamp of the dashboard.</summary>
public sealed class DashboardLight(bool isBlinkable = false)
{
    private const float OnDuration = 0.5f,
        OffDuration = 0.05f;

    private float _activeFor;

    /// <summary>Is active while the lamp is lit.</summary>
    public SceneObject? Light { get; set; }

    public bool IsLit { get; private set; }

    /// <summary>Once in each frame.</summary>
    public void ToggleActive(bool active, float delta = 0)
    {
        // Wraps after 0.55 seconds and returns to 0 when inactive, so a lamp that comes on again
        // starts with its full lit phase.
        _activeFor = active ? (_activeFor + delta) % (OnDuration + OffDuration) : 0;
        // A blinkable lamp is dark from 0.5 to 0.55 seconds of each round; the others ignore the
        // time.
        IsLit = active && (!isBlinkable || _activeFor < OnDuration);
        Light.Alive?.Active = IsLit;
    }
}

public sealed class DashboardLights
{
    public DashboardLight LeftBlinker { get; } = new();
    public DashboardLight RightBlinker { get; } = new();
    public DashboardLight HazardLights { get; } = new();
    public DashboardLight Seatbelt { get; } = new(isBlinkable: true);
    public DashboardLight Wipers { get; } = new();
    public DashboardLight Oil { get; } = new();
    public DashboardLight Handbrake { get; } = new();
    public DashboardLight Engine { get; } = new(isBlinkable: true);
    public DashboardLight CruiseControl { get; } = new();
    public DashboardLight LightsLong { get; } = new();
    public DashboardLight LightsShort { get; } = new();
    public DashboardLight LightsFog { get; } = new();
    public DashboardLight LowFuel { get; } = new();
    public DashboardLight Sport { get; } = new();

    /// <summary>
    /// The order is that of the signs in ClusterFace.Lamps, so a lamp added or moved here needs the
    /// same change there.
    /// </summary>
    public DashboardLight[] All =>
        [
            LeftBlinker,
            RightBlinker,
            HazardLights,
            Seatbelt,
            Wipers,
            Oil,
            Handbrake,
            Engine,
            CruiseControl,
            LightsLong,
            LightsShort,
            LightsFog,
            LowFuel,
            Sport,
        ];
}
