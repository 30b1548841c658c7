using Movaria.Cars.Drawing;
using Movaria.Game.Livery.Layers;
using Movaria.Game.LiveryStudio.Editing;
using SkiaSharp;

namespace Movaria.Game.LiveryStudio.Handles;

/// <summary>Shows on the car what the next click would place there.</summary>
internal sealed class BrushCursor : Element
{
    private const float SizeStep = 64;
    private const byte Alpha = 150;

    private readonly LiveryCreator _creator;
    private readonly Devices _devices;
    private PaintPoint _point;
    private DecalLayer? _next;
    private SKMatrix _onScreen;

    public BrushCursor(LiveryCreator creator, Devices devices)
    {
        (_creator, _devices, Name, Visible) = (creator, devices, "BrushCursor", false);
        this.Size(SizeStep, SizeStep).Pin(Anchor.TopLeft);
    }

    private bool IsWanted =>
        !_creator.PendingPlacement
        && _creator.TapMode == TapMode.Create
        && !_creator.Layers.MultiSelectMode
        && !_devices.UsesPad
        && Root is { Focus.RingVisible: false } root
        && (_creator.IsShaping || !_devices.IsDown(PointerButton.Primary))
        && root.HitTest(root.FromPixels(_devices.Pointer.X, _devices.Pointer.Y)) is null;

    /// <summary>In each frame, when the camera stands.</summary>
    public void Follow()
    {
        // While it is being shaped it stays where it is.
        bool isOnPaint = IsWanted && (_creator.IsShaping || _creator.Surface.TryHit(_devices.Pointer, out _point));
        var next = isOnPaint ? _creator.NextAt(_point) : null;
        Visible = next is not null && TryProject(next, out var onScreen) && Show(next, onScreen);
    }

    protected override void Paint(Painter painter)
    {
        if (_next is null)
            return;

        painter.Canvas.Save();
        painter.Canvas.Translate(-ShiftX, -ShiftY);
        painter.Canvas.Concat(_onScreen);
        painter.Path(_next.Outline, ((SKColor)_next.Color).WithAlpha(Alpha));
        painter.Canvas.Restore();
    }

    /// <summary>From the layer's own units to those of the screen, as if the car were flat there.</summary>
    private bool TryProject(DecalLayer next, out SKMatrix onScreen)
    {
        const float Step = 0.01f;
        var surface = _creator.Surface;
        var (at, place) = (_point.OnSheet, _point.Place);
        onScreen = default;
        if (
            surface.ToScreen(place) is not { } here
            || surface.ToScreen(surface.PlaceOf(at + new Vector2(Step, 0), place)) is not { } beside
            || surface.ToScreen(surface.PlaceOf(at + new Vector2(0, Step), place)) is not { } above
        )
            return false;

        Vector2 right = (beside - here) / (Step * Root!.Scale),
            up = (above - here) / (Step * Root.Scale),
            origin = here / Root.Scale - right * at.X - up * at.Y;
        onScreen = next.Placement.PostConcat(new SKMatrix(right.X, up.X, origin.X, right.Y, up.Y, origin.Y, 0, 0, 1));
        return true;
    }

    private bool Show(DecalLayer next, SKMatrix onScreen)
    {
        if (_next is not null && ReferenceEquals(next.Outline, _next.Outline) && (next.Color, onScreen) == (_next.Color, _onScreen))
            return true;

        (_next, _onScreen) = (next, onScreen);
        var box = onScreen.MapRect(next.Outline.TightBounds);
        // In steps, since a new size is laid out again.
        this.Size((MathF.Floor(box.Width / SizeStep) + 2) * SizeStep, (MathF.Floor(box.Height / SizeStep) + 2) * SizeStep);
        (ShiftX, ShiftY) = (MathF.Floor(box.Left), MathF.Floor(box.Top));
        Invalidate();
        return true;
    }
}
