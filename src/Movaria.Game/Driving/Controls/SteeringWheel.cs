using SkiaSharp;

namespace Movaria.Game.Driving.Controls;

/// <summary>A wheel to turn with a finger or the mouse; it swings back when let go.</summary>
public sealed class SteeringWheel : HeldControl
{
    private const float SmallestMaximum = 30,
        ReturnTime = 0.12f;

    private readonly Brush _leather = Brush.Linear(90, new SKColor(0xFF3A424E), new SKColor(0xFF12161C));
    private float _angle,
        _shownAngle,
        _pointerAngle;

    public SteeringWheel() => Width = Height = 216;

    /// <summary>Degrees from the middle to full lock.</summary>
    public float MaximumSteeringAngle { get; private set; } = 180;

    /// <summary>-1 is fully left, 1 fully right.</summary>
    public float Value => Math.Clamp(_angle / MaximumSteeringAngle, -1, 1);

    private SKPoint Middle => new(Bounds.Width / 2, Bounds.Height / 2);

    public void UpdateSensitivity(float sensitivity) => MaximumSteeringAngle = MathF.Max(SmallestMaximum, (1 - sensitivity) * 360);

    public void Step(float seconds)
    {
        if (!IsHeld)
            _angle = MathF.Abs(_angle) < 0.1f ? 0 : _angle * MathF.Exp(-seconds / ReturnTime);
    }

    /// <summary>Turns along with what the car gets, also from keys.</summary>
    public void Show(float steering)
    {
        float angle = IsHeld ? _angle : steering * MaximumSteeringAngle;
        if (MathF.Abs(angle - _shownAngle) < 0.25f)
            return;
        _shownAngle = angle;
        Invalidate();
    }

    protected override void OnGrabbed(SKPoint local) => _pointerAngle = AngleOf(local);

    protected override void OnDragged(SKPoint local)
    {
        float now = AngleOf(local);
        // The shorter way round, and not across the hub, where the angle jumps.
        if (SKPoint.Distance(local, Middle) > 16)
            _angle = Math.Clamp(_angle + Degrees.Between(_pointerAngle, now), -MaximumSteeringAngle, MaximumSteeringAngle);
        _pointerAngle = now;
    }

    protected override void Paint(Painter painter)
    {
        float radius = Bounds.Width / 2 - 15;
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.Translate(Middle);
        canvas.RotateDegrees(_shownAngle);
        painter.Ring(default, radius, Palette.Ink.WithAlpha(150), 28);
        painter.Ring(default, radius, new SKColor(0xE8262D37), 22);
        painter.Arc(default, radius + 6, 190, 160, Palette.Paper.WithAlpha(60), 2, round: true);
        painter.Arc(default, radius, -94, 8, Palette.Signal, 22);
        for (int spoke = 0; spoke < 3; spoke++)
        {
            canvas.Save();
            canvas.RotateDegrees(spoke * 90);
            painter.Fill(new SKRect(24, -13, radius - 8, 13), new SKColor(0xF0262D37), 5);
            painter.Fill(new SKRect(44, -2, radius - 20, 2), Palette.Paper.WithAlpha(36), 2);
            canvas.Restore();
        }

        var hub = new SKRect(-36, -30, 36, 30);
        painter.Fill(hub, _leather, 16);
        painter.Outline(hub, Palette.Paper.WithAlpha(40), 1, 16);
        painter.Fill(SKRect.Create(-15, -8, 6, 16), Palette.Signal.WithAlpha(110), 1, Corner.Lean);
        painter.Fill(SKRect.Create(-4, -8, 14, 16), Palette.Signal, 1, Corner.Lean);
        canvas.Restore();
    }

    private float AngleOf(SKPoint local) => float.RadiansToDegrees(MathF.Atan2(local.Y - Middle.Y, local.X - Middle.X));
}
