/*
 * Gives the camera one direction from two sources: the joystick while a pointer holds it,
 * otherwise the last arrow key. A key press has no release here, so OnKey starts a countdown and
 * the ticker clears the push when it runs out.
 */
using Movaria.Game.Driving.Controls;

namespace Movaria.Game.PhotoStudio.Controls;

/// <summary>A stick for the camera. Without a pointer, Accept takes hold of it and lets go again; in between the arrows push it.</summary>
internal sealed class AimStick : Element, ITicker
{
    private const float KeySeconds = 0.2f;

    private readonly Joystick _stick = new();
    private readonly AnimatedValue _ring;
    private Vector2 _pushed;
    private float _left;
    private bool _isTaken;

    public AimStick()
    {
        _ring = new AnimatedValue(this, 0);
        Add(_stick.Size(118, 118).Pin(Anchor.Center));
        this.Size(126, 126);
    }

    /// <summary>Right and up are positive.</summary>
    public Vector2 Value => _stick.IsHeld ? _stick.Value : _pushed;

    public override bool Focusable => true;

    bool ITicker.Tick(float seconds)
    {
        // Repeated presses refill the countdown, so a key that repeats faster than every 0.2 s
        // pushes without a break. Returning false ends the ticking.
        if ((_left -= seconds) > 0)
            return true;
        _pushed = default;
        return false;
    }

    protected override void OnFocus(bool focused)
    {
        // Gaining or losing the focus lets go of the stick, so the arrows must be claimed anew
        // with Accept.
        _isTaken = false;
        _ring.To(focused && Root?.Focus.RingVisible == true ? 1 : 0, Tempo.Quick);
    }

    protected override void OnKey(ref KeyEvent e)
    {
        // Back counts here just while the stick is taken; otherwise it stays unhandled and can
        // still leave the screen.
        if (e.Key == UiKey.Accept || e.Key == UiKey.Back && _isTaken)
        {
            e.Handled = true;
            _isTaken = !_isTaken;
            Root?.Play(UiCue.Click);
            Invalidate();
            return;
        }

        var way = e.Key switch
        {
            UiKey.Left => -Vector2.UnitX,
            UiKey.Right => Vector2.UnitX,
            UiKey.Up => Vector2.UnitY,
            UiKey.Down => -Vector2.UnitY,
            _ => default,
        };
        // An arrow is left unhandled while the stick isn't taken, so it can still move the focus.
        if (!_isTaken || way == default)
            return;
        e.Handled = true;
        (_pushed, _left) = (way, KeySeconds);
        Root?.AddTicker(this);
    }

    protected override void Paint(Painter painter)
    {
        if (_ring.Value > 0.01f)
            painter.Outline(LocalBounds, (_isTaken ? Palette.Signal : Palette.Paper).WithAlpha((byte)(255 * _ring.Value)), 2, Bounds.Width / 2);
    }
}
