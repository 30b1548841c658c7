/*
 * Smooths a value and writes it as a whole number, in miles if asked.
 */
using Movaria.Game.Core;
using Movaria.Game.Driving;

namespace Movaria.Game.Cockpit.Gauges;

/// <summary>A whole number; blank while the engine is off.</summary>
public sealed class TextGauge : BaseGauge
{
    private const float LerpTime = 0.1f;

    private float _currentValue;

    public string Text { get; private set; } = "";

    public override void UpdateGauge(float value, bool engineIsRunning)
    {
        // Goes on while the engine is off, so the text does not return with an outdated number.
        _currentValue = float.Lerp(_currentValue, InShownUnit(value), Lag.Share(Time.Delta, LerpTime));
        Text = engineIsRunning ? Figures.Of((int)_currentValue) : "";
    }
}
