using SkiaSharp;

namespace Movaria.Game.Hud.Instruments;

/// <summary>An icon and a bar that turn amber when little is left, and red at the end.</summary>
internal sealed class ResourceMeter : Element
{
    private readonly Symbol _symbol;
    private float _value;

    public ResourceMeter(Symbol symbol) => (_symbol, Height) = (symbol, 16);

    protected override float Overhang => 2;

    public static SKColor ColorOf(float value) =>
        value switch
        {
            <= 0.1f => Palette.Brake,
            <= 0.25f => Palette.Amber,
            _ => Palette.Paper,
        };

    /// <param name="value">0 to 1; null hides the meter.</param>
    public void Show(float? value)
    {
        Visible = value is not null;
        if (value is not { } now || now == _value)
            return;
        _value = now;
        Invalidate();
    }

    protected override void Paint(Painter painter)
    {
        var color = ColorOf(_value);
        painter.Icon(_symbol, SKRect.Create(0, 0, 16, 16), color);
        var track = new SKRect(21, 5, Bounds.Width, 11);
        painter.Fill(track, Palette.Ink.WithAlpha(150), 1.5f, Corner.Lean);
        painter.Fill(track, Palette.Paper.WithAlpha(40), 1.5f, Corner.Lean);
        if (_value > 0)
            painter.Fill(track with { Right = track.Left + track.Width * _value }, color, 1.5f, Corner.Lean);
    }
}
