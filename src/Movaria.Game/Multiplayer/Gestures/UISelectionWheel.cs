/*
 * Spreads its choices evenly on a circle round a fixed sign and turns them with a speed that
 * friction wears down. Dragging and Spin, which the mouse wheel uses too, only add to that speed;
 * Tick alone changes the angle, and Place then shifts the children to match. A press or a push
 * registers the wheel as a ticker, and Tick returns false once it is at rest. Keys leave the angle
 * alone and move the focus from one choice to its neighbour.
 */
using Movaria.Game.Hud;
using SkiaSharp;

namespace Movaria.Game.Multiplayer.Gestures;

/// <summary>A ring of pictures to choose from. It spins when it is dragged or the mouse wheel turns, and comes to rest by itself.</summary>
internal sealed class UISelectionWheel : Element, ITicker
{
    public const float Diameter = 340;

    private const float AccelerationMultiplier = 0.35f,
        Friction = 0.85f,
        HoldingFriction = 0.75f,
        StepSeconds = 0.02f,
        DeadMiddle = 20,
        DragThreshold = 8,
        PerNotch = 5,
        Ring = 92;

    /// <summary>
    /// Angles are in degrees, the speed in degrees per step. _owedSeconds is time that has passed
    /// but doesn't fill a step yet.
    /// </summary>
    private float _wheelAngle,
        _angularVelocity,
        _prevAngle,
        _owedSeconds;
    private bool _isDragging;

    public UISelectionWheel(Symbol sign, IEnumerable<Element> choices)
    {
        this.Size(Diameter, Diameter);
        Solid = true;
        // The sign has to be the first child: Place leaves out Children[0] and takes the rest for
        // choices.
        Add(sign.Icon(44, Palette.Fog).Pin(Anchor.Center));
        foreach (var choice in choices)
            Add(choice.Pin(Anchor.Center));
        Place();
    }

    /// <summary>Adds to its speed, in degrees for each hundredth of two seconds.</summary>
    public void Spin(float push)
    {
        _angularVelocity += push;
        Root?.AddTicker(this);
    }

    public bool Tick(float seconds)
    {
        // Fixed steps keep friction the same at any frame rate. A frame of 0.05 s makes two steps
        // and leaves 0.01 s for the next one.
        for (_owedSeconds += seconds; _owedSeconds >= StepSeconds; _owedSeconds -= StepSeconds)
        {
            _wheelAngle += _angularVelocity;
            // Once let go, a speed of 10 carries the wheel about 10 / (1 - 0.85) = 67 degrees
            // further.
            _angularVelocity *= _isDragging ? HoldingFriction : Friction;
        }

        Place();
        // A held wheel goes on ticking even when it stands still, since OnPointerMove adds speed
        // without registering the ticker again.
        return Root is not null && (_isDragging || MathF.Abs(_angularVelocity) > 0.02f);
    }

    protected override bool Hits(SKPoint local) => SKPoint.Distance(local, new SKPoint(Bounds.Width / 2, Bounds.Height / 2)) < Diameter / 2;

    // A press on a picture that becomes a drag turns the wheel.
    protected override bool ClaimsDrag(SKPoint start, SKPoint now) => SKPoint.Distance(start, now) > DragThreshold;

    protected override void OnPointerDown(ref PointerEvent e)
    {
        if (e.Button != PointerButton.Primary)
            return;

        e.Handled = _isDragging = true;
        _prevAngle = AngleOf(e.Position).Degrees;
        Root?.AddTicker(this);
    }

    protected override void OnPointerMove(ref PointerEvent e)
    {
        if (!_isDragging)
            return;

        var (angle, distance) = AngleOf(e.Position);
        // Close to the middle a tiny move swings the angle widely, so it adds no speed. The angle
        // is still remembered, or leaving the middle would bring a jump.
        if (distance > DeadMiddle)
            _angularVelocity += Degrees.Between(_prevAngle, angle) * AccelerationMultiplier;
        _prevAngle = angle;
    }

    protected override void OnPointerUp(ref PointerEvent e) => _isDragging = false;

    protected override void OnPointerCancel() => _isDragging = false;

    protected override void OnWheel(ref PointerEvent e)
    {
        e.Handled = true;
        Spin(e.Wheel.Y * PerNotch);
    }

    // One by one along the ring: by their places alone, arrows and sticks would skip some. From the ring's outermost picture the
    // same direction leads out of it.
    protected override void OnKey(ref KeyEvent e)
    {
        var (right, down) = e.Key switch
        {
            UiKey.Left => (-1, 0),
            UiKey.Right => (1, 0),
            UiKey.Up => (0, -1),
            UiKey.Down => (0, 1),
            _ => (0, 0),
        };
        if ((right, down) == (0, 0) || Root?.Focus is not { Current: WheelChoice from } focus)
            return;

        var choices = Children.OfType<WheelChoice>().ToList();
        int at = choices.IndexOf(from);
        // Only the two neighbours compete, and the ends of the list are joined. With four choices,
        // the focus at the top and Right pressed, one neighbour gains 124 and the other -124.
        var next = new[] { choices[(at + 1) % choices.Count], choices[(at + choices.Count - 1) % choices.Count] }.MaxBy(Gain)!;
        // Neither neighbour lies that way, or the only choice is its own neighbour. The key stays
        // unhandled.
        if (Gain(next) < 1)
            return;

        e.Handled = true;
        focus.StepTo(next);

        float Gain(Element to) => (to.ShiftX - from.ShiftX) * right + (to.ShiftY - from.ShiftY) * down;
    }

    protected override void Paint(Painter painter)
    {
        var middle = new SKPoint(Bounds.Width / 2, Bounds.Height / 2);
        painter.Ring(middle, (Diameter - Ring) / 2, HudPlate.Ground, Ring);
        painter.Ring(middle, Diameter / 2 - 1, Palette.Hairline, 1.5f);
    }

    /// <summary>From the top, clockwise.</summary>
    private (float Degrees, float Distance) AngleOf(SKPoint inLayer)
    {
        var at = FromLayer(inLayer);
        float x = at.X - Bounds.Width / 2,
            y = at.Y - Bounds.Height / 2;
        // With x first and y negated, zero is at the top: a point to the right gives 90, one to
        // the left -90.
        return (float.RadiansToDegrees(MathF.Atan2(x, -y)), MathF.Sqrt(x * x + y * y));
    }

    private void Place()
    {
        int count = Children.Count - 1;
        for (int i = 0; i < count; i++)
        {
            // The second of four choices stands at 90 degrees while the wheel is unturned, so it
            // is shifted by 124 to the right and not down. Without choices the loop doesn't run,
            // and nothing is divided by zero.
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(_wheelAngle + 360f * i / count));
            Children[i + 1].ShiftX = sin * (Diameter - Ring) / 2;
            Children[i + 1].ShiftY = -cos * (Diameter - Ring) / 2;
        }
    }
}
