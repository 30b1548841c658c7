using SkiaSharp;

namespace Movaria.Interface.Controls;

public sealed class Toggle : ClickControl
{
    private readonly AnimatedValue _knob;

    public Toggle(bool isOn = false)
    {
        IsOn = isOn;
        _knob = new AnimatedValue(this, isOn ? 1 : 0);
        Width = 56;
        Height = 28;
    }

    public bool IsOn { get; private set; }
    public event Action<bool>? Changed;

    public void Set(bool isOn, bool notify = true)
    {
        if (IsOn == isOn)
            return;
        IsOn = isOn;
        _knob.To(isOn ? 1 : 0, Tempo.Push);
        if (notify)
            Changed?.Invoke(isOn);
    }

    protected override void OnClick()
    {
        Root?.Play(UiCue.Toggle);
        Set(!IsOn);
    }

    protected override void Paint(Painter painter)
    {
        var on = Math.Clamp(_knob.Value, 0, 1);
        painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)(28 + 20 * Hover.Value)), Corner.Small, Corner.Lean);
        painter.Fill(LocalBounds, Palette.Signal.WithAlpha((byte)(235 * on)), Corner.Small, Corner.Lean);
        painter.Outline(LocalBounds, Palette.Paper.WithAlpha(40), 1, Corner.Small, Corner.Lean);
        var width = 24 + Press.Value * 3;
        var x = 4 + (Bounds.Width - 8 - width) * _knob.Value;
        painter.Fill(SKRect.Create(x, 4, width, Bounds.Height - 8), on > 0.5f ? Palette.Ink : Palette.Paper, 2, Corner.Lean);
        PaintRing(painter, Corner.Small, Corner.Lean);
    }
}
