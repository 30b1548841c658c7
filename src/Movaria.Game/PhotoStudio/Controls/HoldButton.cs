/*
 * Reports a start and an end of holding through PointerDown and PointerUp, whether a pointer or a
 * key works it. Hold and Release share _isHeld, which keeps the two events in strict turn. A key
 * has no release here, so the ticker ends its hold after a short countdown.
 */
namespace Movaria.Game.PhotoStudio.Controls;

/// <summary>Works for as long as it is held. A key or a gamepad's button moves things on a little with each press.</summary>
internal sealed class HoldButton : Button, ITicker
{
    private const float KeySeconds = 0.16f;

    private float _left;
    private bool _isHeld;

    public HoldButton(Symbol symbol)
        : base("", icon: symbol) { }

    public event Action? PointerDown;

    public event Action? PointerUp;

    public override bool KeepsPointer => true;

    bool ITicker.Tick(float seconds)
    {
        if ((_left -= seconds) > 0)
            return true;
        Release();
        return false;
    }

    protected override void OnPointerDown(ref PointerEvent e)
    {
        base.OnPointerDown(ref e);
        if (e.Handled)
            Hold();
    }

    protected override void OnPointerUp(ref PointerEvent e)
    {
        base.OnPointerUp(ref e);
        Release();
    }

    protected override void OnPointerCancel()
    {
        base.OnPointerCancel();
        Release();
    }

    protected override void OnKey(ref KeyEvent e)
    {
        base.OnKey(ref e);
        if (!e.Handled)
            return;
        // Set anew with each press: a press within 0.16 s of the last prolongs the same hold and
        // raises no second PointerDown.
        _left = KeySeconds;
        Hold();
        Root?.AddTicker(this);
    }

    /// <summary>
    /// A button removed while held, as when the page turns, must still raise PointerUp, or its
    /// movement would go on.
    /// </summary>
    protected override void OnDetached() => Release();

    private void Hold()
    {
        if (_isHeld)
            return;
        _isHeld = true;
        PointerDown?.Invoke();
    }

    private void Release()
    {
        if (!_isHeld)
            return;
        _isHeld = false;
        PointerUp?.Invoke();
    }
}
