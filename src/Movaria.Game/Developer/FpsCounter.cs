/*
 * Counts frames and shows their average about five times a second, on a screen that it adds to its
 * own object when it is created.
 */
namespace Movaria.Game.Developer;

/// <summary>Frames a second, over everything else and through all scenes.</summary>
public sealed class FpsCounter : Manager<FpsCounter>
{
    private const float UPDATE_INTERVAL = 0.2f;

    private readonly Label _text = new("", TypeScale.BodyStrong, Palette.Signal);
    /// <summary>
    /// Seconds and frames since the text last changed; both start again together, or the average
    /// would be wrong.
    /// </summary>
    private float _time;
    private int _frames;

    public string Text => _text.Text;

    protected override void OnCreated() =>
        Object.Add(
            new Screen
            {
                Content = new Panel(PanelLook.Solid) { Tint = Palette.Ink.WithAlpha(170) }
                    .Holding(_text.Named("FPS"))
                    .Pad(10, 2)
                    // The one corner that no screen uses.
                    .Pin(Anchor.TopLeft),
                Depth = ScreenDepth.Effect,
            }
        );

    protected override void OnFrame()
    {
        _time += Time.RealDelta;
        _frames++;
        if (_time < UPDATE_INTERVAL)
            return;
        // Twelve frames in 0.2 seconds give 60; the cast cuts off fractions. The time is at least
        // the interval here, so it never divides by zero.
        _text.Text = $"FPS: {(int)(_frames / _time)}";
        (_time, _frames) = (0, 0);
    }
}
