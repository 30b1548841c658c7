namespace Movaria.Game.Tuning.Performance;

/// <summary>The sign of the shown part, large and faint behind its texts. It lights up when something has been bought.</summary>
internal sealed class PartPicture : Element
{
    private readonly AnimatedValue _glow;
    private Symbol _sign;

    public PartPicture()
    {
        this.Size(92, 92);
        _glow = new AnimatedValue(this, 0);
    }

    public void Show(Symbol sign)
    {
        if (_sign == sign)
            return;

        _sign = sign;
        (Opacity, ShiftX) = (0, 28);
        FadeTo(1, Tempo.Slow);
        SlideTo(0, 0, Tempo.Slow);
        Invalidate();
    }

    public void Flash()
    {
        Zoom = 1.3f;
        ZoomTo(1, Tempo.Slow);
        _glow.Jump(1);
        _glow.To(0, Tempo.Slow);
    }

    protected override void Paint(Painter painter)
    {
        var color = ColorMixing.Mix(Palette.Paper, Palette.Signal, _glow.Value);
        painter.Icon(_sign, LocalBounds, color.WithAlpha((byte)(20 + 180 * _glow.Value)));
    }
}
