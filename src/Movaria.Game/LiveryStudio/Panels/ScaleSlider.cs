using SkiaSharp;

namespace Movaria.Game.LiveryStudio.Panels;

/// <summary>Its thumb rests in the middle and springs back there. Held to the right it makes something larger, to the left smaller.</summary>
internal sealed class ScaleSlider : ClickControl, ITicker
{
    private const float KeyStep = 0.06f,
        KnobWidth = 12;

    private readonly AnimatedValue _thumb;
    private ScaleSliderMotion _motion;
    private bool _isHeld;

    public ScaleSlider(string name)
    {
        (Name, Height, MinWidth) = (name, 24, 80);
        _thumb = new AnimatedValue(this, 0);
    }

    /// <summary>The change of one frame, or of one press of a key.</summary>
    public event Action<float>? Changed;

    public override bool KeepsPointer => true;

    public bool Tick(float seconds)
    {
        if (!_isHeld)
            return false;

        if (_motion.Evaluate(_thumb.Value, seconds) is var change && change != 0)
            Changed?.Invoke(change);
        return true;
    }

    protected override void OnPointerDown(ref PointerEvent e)
    {
        base.OnPointerDown(ref e);
        if (!e.Handled)
            return;

        (_isHeld, _motion) = (true, default);
        Follow(e.Position);
        Root!.AddTicker(this);
    }

    protected override void OnPointerMove(ref PointerEvent e)
    {
        if (_isHeld)
            Follow(e.Position);
    }

    protected override void OnPointerUp(ref PointerEvent e) => LetGo();

    protected override void OnPointerCancel() => LetGo();

    protected override void OnDetached() => _isHeld = false;

    protected override void OnKey(ref KeyEvent e)
    {
        if (e.Key is not (UiKey.Left or UiKey.Right))
            return;

        e.Handled = true;
        float way = e.Key == UiKey.Right ? 1 : -1;
        _thumb.Jump(way * 0.5f);
        _thumb.To(0, Tempo.Push);
        Changed?.Invoke(way * KeyStep);
    }

    protected override void Paint(Painter painter)
    {
        float middle = Bounds.Height / 2,
            centre = Bounds.Width / 2,
            x = centre + _thumb.Value * (Bounds.Width - KnobWidth) / 2;
        painter.Fill(SKRect.Create(0, middle - 3, Bounds.Width, 6), Palette.Paper.WithAlpha(36), 2, Corner.Lean);
        painter.Fill(new SKRect(MathF.Min(x, centre), middle - 3, MathF.Max(x, centre), middle + 3), Palette.Signal);
        painter.Fill(SKRect.Create(centre - 1, middle - 7, 2, 14), Palette.Paper.WithAlpha(90));
        float grow = Hover.Value * 1.5f + Press.Value * 1.5f;
        painter.Fill(SKRect.Create(x - (KnobWidth + grow) / 2, middle - 10 - grow, KnobWidth + grow, 20 + grow * 2), Palette.Paper, 2, Corner.Lean);
        PaintRing(painter, Corner.Small);
    }

    private void Follow(SKPoint position) =>
        _thumb.Jump(Math.Clamp((FromLayer(position).X - Bounds.Width / 2) / MathF.Max(1, (Bounds.Width - KnobWidth) / 2), -1, 1));

    private void LetGo()
    {
        _isHeld = false;
        Press.To(0, Tempo.Push);
        _thumb.To(0, Tempo.Push);
    }
}
