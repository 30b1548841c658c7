using SkiaSharp;

namespace Movaria.Game.LiveryStudio.Handles;

/// <summary>What the handles do.</summary>
internal enum DragMode
{
    None,
    Move,
    Rotate,
    Scale,
}

/// <summary>A round handle beside the selection.</summary>
internal sealed class GizmoDragHandler(LiveryGizmo controller, DragMode mode, Symbol symbol) : Element
{
    public const float Radius = 17;

    private bool _isHovered;

    public override bool KeepsPointer => true;

    protected override float Overhang => 2;

    /// <summary>Its middle, in the coordinates of the layer.</summary>
    public void MoveTo(Vector2 place) => (ShiftX, ShiftY) = (MathF.Round(place.X - Radius), MathF.Round(place.Y - Radius));

    protected override bool Hits(SKPoint local) => SKPoint.Distance(local, new SKPoint(Radius, Radius)) < Radius + 3;

    protected override void OnHover(bool inside)
    {
        _isHovered = inside;
        Invalidate();
    }

    protected override void OnPointerDown(ref PointerEvent e)
    {
        if (e.Button != PointerButton.Primary)
            return;

        e.Handled = true;
        controller.OnHandleDragBegin(mode, e.Position);
    }

    protected override void OnPointerMove(ref PointerEvent e) => controller.OnHandleDrag(e.Position);

    protected override void OnPointerUp(ref PointerEvent e) => controller.OnHandleDragEnd(e.Position);

    protected override void OnPointerCancel() => controller.OnHandleDragEnd(null);

    protected override void Paint(Painter painter)
    {
        var centre = new SKPoint(Radius, Radius);
        painter.Circle(centre, Radius, _isHovered ? Palette.Signal : Palette.Ink.WithAlpha(225));
        painter.Ring(centre, Radius - 1, Palette.Signal, 2);
        painter.Icon(symbol, SKRect.Create(8, 8, 18, 18), _isHovered ? Palette.Ink : Palette.Paper);
    }
}
