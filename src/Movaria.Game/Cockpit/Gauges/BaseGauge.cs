using Movaria.Game.Options;

namespace Movaria.Game.Cockpit.Gauges;

public enum GaugeType
{
    RPM,
    Speed,
    Gear,
    Fuel,
}

/// <summary>Shows one value of the car. Speeds come in km/h.</summary>
public abstract class BaseGauge : Component
{
    public required GaugeType Type { get; init; }

    /// <summary>The least and the most that it can show, in the unit that it shows.</summary>
    public Vector2 ValueInterval { get; set; } = new(0, 360);

    public bool ConvertToMiles { get; set; }

    /// <summary>Replaces the gauge's own smoothing time.</summary>
    public float? LerpTimeOverride { get; set; }

    public abstract void UpdateGauge(float value, bool engineIsRunning);

    protected float InShownUnit(float value) => Type == GaugeType.Speed && ConvertToMiles ? value * SpeedConverter.KM_TO_MH : value;

    protected float GetProgress(float value) => Math.Clamp((InShownUnit(value) - ValueInterval.X) / (ValueInterval.Y - ValueInterval.X), 0, 1);
}
