using Movaria.Game.Driving;

namespace Movaria.Game.Cockpit.Gauges;

/// <summary>R, N or the number of the gear, D in an electric car; blank while the engine is off.</summary>
public sealed class GearDisplay : BaseGauge
{
    public string Text { get; private set; } = "";

    public bool IsElectric { get; set; }

    public override void UpdateGauge(float value, bool engineIsRunning) => Text = engineIsRunning ? Figures.OfGear((int)value, IsElectric) : "";
}
