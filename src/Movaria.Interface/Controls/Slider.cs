using SkiaSharp;

namespace Movaria.Interface.Controls;

public sealed class Slider : ClickControl
{
    private const float KnobWidth = 12;
    private readonly float _min,
        _max,
        _step;

    public Slider(float min, float max, float value, float step = 0)
    {
        (_min, _max, _step) = (min, max, step);
        Value = value;
        Height = 32;
        MinWidth = 120;
    }

    public float Value { get; private set; }

    /// <summary>A scale to choose from, such as the hues, in place of the bar that fills.</summary>
    public Brush? Track { get; init; }
    public event Action<float>? Changed;
    public override bool KeepsPointer => true;

    public void Set(float value, bool notify = true)
    {
        if (_step > 0)
            value = _min + MathF.Round((value - _min) / _step) * _step;
        value = Math.Clamp(value, _min, _max);
        if (value == Value)
            return;
        Value = value;
        Invalidate();
        if (notify)
            Changed?.Invoke(value);
    }

    protected internal override void OnPointerDown(ref PointerEvent e)
    {
        base.OnPointerDown(ref e);
        if (e.Handled)
            Follow(e.Position);
    }

    protected internal override void OnPointerMove(ref PointerEvent e)
    {
        if (Press.Target > 0)
            Follow(e.Position);
    }

    protected internal override void OnPointerUp(ref PointerEvent e) => Press.To(0, Tempo.Push);

    protected internal override void OnKey(ref KeyEvent e)
    {
        if (e.Key is not (UiKey.Left or UiKey.Right))
            return;
        e.Handled = true;
        var by = _step > 0 ? _step : (_max - _min) / 20;
        Push(Value + (e.Key == UiKey.Right ? by : -by));
    }

    protected override void Paint(Painter painter)
    {
        var middle = Bounds.Height / 2;
        var x = (Value - _min) / (_max - _min) * (Bounds.Width - KnobWidth);
        painter.Fill(SKRect.Create(0, middle - 3, Bounds.Width, 6), Palette.Paper.WithAlpha(36), 2, Corner.Lean);
        if (Track is null)
            painter.Fill(SKRect.Create(0, middle - 3, x + KnobWidth / 2, 6), Palette.Signal, 2, Corner.Lean);
        else
            painter.Fill(SKRect.Create(0, middle - 6, Bounds.Width, 12), Track, 2, Corner.Lean);
        var grow = Hover.Value * 1.5f + Press.Value * 1.5f;
        painter.Fill(SKRect.Create(x - grow / 2, middle - 11 - grow, KnobWidth + grow, 22 + grow * 2), Palette.Paper, 2, Corner.Lean);
        // The ring is low, because the label stands right above the slider.
        PaintRing(painter, Corner.Small, tall: false);
    }

    private void Follow(SKPoint position) =>
        Push(_min + (FromLayer(position).X - KnobWidth / 2) / Math.Max(1, Bounds.Width - KnobWidth) * (_max - _min));

    private void Push(float value)
    {
        var before = Value;
        Set(value);
        if (Value != before)
            Root?.Play(UiCue.Slide);
    }
}
