/*
 * Shows the session's round trip as a rolling mean of the last 30 samples, coloured by two
 * thresholds. OnFrame takes one sample per call while there is a Runner, and touches the label
 * only when the whole number has changed.
 */
using System.Globalization;
using Movaria.Game.Driving;
using Movaria.Game.Hud;
using Movaria.Game.Multiplayer.Joining;

namespace Movaria.Game.Multiplayer.Hud;

/// <summary>How long news take to the others and back, as a mean of half a second.</summary>
internal sealed class PingIndicator : HudPart
{
    private const int AverageOver = 30;
    private const float GoodThreshold = 80,
        MediumThreshold = 150;

    [Inject]
    private NetworkSessionManager _sessions;

    private readonly double[] _samples = new double[AverageOver];
    private readonly Label _label = new Label("0 ms", TypeScale.Small, Palette.Signal).Named("Ping");
    private HudPlate _plate = null!;
    private double _sum;
    private int _index,
        _count,
        _shown;

    protected override bool WorksOnFoot => true;

    /// <returns>In milliseconds.</returns>
    public double UpdateAveragedValue(double sample)
    {
        // The slot holds the oldest sample, or 0 before the first round is full, so the sum stays
        // right without adding up the array. Samples of 60 and 90 give 60, then 75.
        _sum += sample - _samples[_index];
        _samples[_index] = sample;
        _index = (_index + 1) % AverageOver;
        _count = Math.Min(_count + 1, AverageOver);
        return _sum / _count;
    }

    protected override void OnCreated() => Hud.Places.LessonHint.Add(_plate = new HudPlate { _label }.Pad(10, 4));

    protected override void OnDestroyed() => _plate.RemoveFromParent();

    protected override void OnFrame(VehicleController car)
    {
        _plate.Opacity = _sessions.Runner is null ? 0 : 1;
        if (_sessions.Runner is not { } session)
            return;

        int ping = (int)UpdateAveragedValue(session.RoundTripMilliseconds);
        // _shown starts at 0, which matches the label's first text.
        if (ping == _shown)
            return;

        _shown = ping;
        _label.Text = string.Create(CultureInfo.InvariantCulture, $"{ping} ms");
        // Both limits belong to the better colour: 80 is still Signal, and 150 still Amber.
        _label.Color =
            ping <= GoodThreshold ? Palette.Signal
            : ping <= MediumThreshold ? Palette.Amber
            : Palette.Brake;
    }
}
