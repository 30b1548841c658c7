/*
 * Eases a bar towards its value's share of the interval, and empties it at once when the engine
 * stops.
 */
using Movaria.Game.Core;

namespace Movaria.Game.Cockpit.Gauges;

/// <summary>A bar: stretches its object along X.</summary>
public sealed class DigitalImageGauge : BaseGauge
{
    private const float LerpTime = 0.2f;

    public float Fill
    {
        get;
        // Only the scale has the lower limit, which keeps it from collapsing to zero; Fill itself
        // can be 0.
        private set => Transform.LocalScale = new Vector3(MathF.Max(0.001f, field = value), 1, 1);
    }

    public override void UpdateGauge(float value, bool engineIsRunning) =>
        Fill = engineIsRunning ? float.Lerp(Fill, GetProgress(value), Lag.Share(Time.Delta, LerpTimeOverride ?? LerpTime)) : 0;

    protected override void OnCreated() => Fill = 1;
}
