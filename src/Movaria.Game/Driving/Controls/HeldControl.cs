using SkiaSharp;

namespace Movaria.Game.Driving.Controls;

/// <summary>
/// Something to hold with the mouse or a finger while driving. It never takes the focus, so arrows, Enter and the
/// gamepad stay with the car.
/// </summary>
public abstract class HeldControl : Element
{
    protected static readonly SKColor Rubber = new(0xD81B212A);

    protected HeldControl() => Solid = true;

    public bool IsHeld { get; private set; }

    public override bool KeepsPointer => true;

    /// <summary>Lets go, however the hold ends.</summary>
    public void Release()
    {
        if (!IsHeld)
            return;
        IsHeld = false;
        OnReleased();
        Invalidate();
    }

    protected virtual void OnGrabbed(SKPoint local) => OnDragged(local);

    protected virtual void OnDragged(SKPoint local) { }

    protected virtual void OnReleased() { }

    protected sealed override void OnPointerDown(ref PointerEvent e)
    {
        if (e.Button != PointerButton.Primary)
            return;
        e.Handled = IsHeld = true;
        OnGrabbed(FromLayer(e.Position));
        Invalidate();
    }

    protected sealed override void OnPointerMove(ref PointerEvent e)
    {
        if (IsHeld)
            OnDragged(FromLayer(e.Position));
    }

    protected sealed override void OnPointerUp(ref PointerEvent e) => Release();

    protected sealed override void OnPointerCancel() => Release();

    protected sealed override void OnDetached() => Release();
}
