namespace Movaria.Interface.Controls;

/// <summary>Anything that can be pressed by pointer, key or pad, with the three moods every control shows.</summary>
public abstract class ClickControl : Element
{
    protected readonly AnimatedValue Hover,
        Press,
        Ring;

    protected ClickControl()
    {
        Solid = true;
        Hover = new AnimatedValue(this, 0);
        Press = new AnimatedValue(this, 0);
        Ring = new AnimatedValue(this, 0);
    }

    public event Action? Clicked;
    public override bool Focusable => true;
    protected override float Overhang => 8;

    /// <summary>True for an option that is chosen already: the confirm key does nothing here, and goes to the element around the options.</summary>
    protected virtual bool LeavesConfirmKey => false;

    public void Click()
    {
        if (!Enabled)
        {
            Root?.Play(UiCue.Denied);
            return;
        }
        OnClick();
        Clicked?.Invoke();
    }

    protected virtual void OnClick() => Root?.Play(UiCue.Click);

    protected internal override void OnHover(bool inside)
    {
        Hover.To(inside ? 1 : 0, Tempo.Quick);
        if (inside)
            Root?.Play(UiCue.Hover);
    }

    protected internal override void OnFocus(bool focused) => Ring.To(focused && Root?.Focus.RingVisible == true ? 1 : 0, Tempo.Quick);

    protected internal override void OnPointerDown(ref PointerEvent e)
    {
        if (e.Button != PointerButton.Primary)
            return;
        e.Handled = true;
        Press.To(1, Tempo.Quick);
    }

    protected internal override void OnPointerUp(ref PointerEvent e)
    {
        Press.To(0, Tempo.Push);
        if (Hits(FromLayer(e.Position)))
            Click();
    }

    protected internal override void OnPointerCancel() => Press.To(0, Tempo.Push);

    protected internal override void OnKey(ref KeyEvent e)
    {
        if (e.Key != UiKey.Accept || LeavesConfirmKey)
            return;
        e.Handled = true;
        Press.Jump(1);
        Press.To(0, Tempo.Push);
        Click();
    }

    /// <summary>The mark of the focus for players without a pointer.</summary>
    /// <param name="tall">Whether there is room for it above and below.</param>
    protected void PaintRing(Painter painter, float radius, float lean = 0, bool tall = true)
    {
        if (Ring.Value <= 0.01f)
            return;
        var gap = 6 - 2 * Ring.Value;
        var area = LocalBounds;
        area.Inflate(gap, tall ? gap : -1);
        painter.Outline(area, Palette.Signal.WithAlpha((byte)(255 * Math.Clamp(Ring.Value, 0, 1))), 2, radius + gap, lean);
    }
}
