/*
 * Draws an outline centred in its bounds, scaled evenly until the tighter direction is filled.
 */
using Movaria.Game.Livery.Layers;
using SkiaSharp;

namespace Movaria.Game.LiveryStudio.Panels;

/// <summary>A decal or a text as large as its place allows.</summary>
internal sealed class DecalIcon(SKPath outline, SKColor color) : Element
{
    public DecalIcon(DecalLayer layer)
        : this(layer.Outline, (SKColor)layer.Color) { }

    protected override void Paint(Painter painter)
    {
        var box = outline.Bounds;
        // An empty box would make the scale below divide by zero.
        if (box.IsEmpty)
            return;

        // The smaller ratio wins: an outline of 2 by 1 in 48 by 28 gets 24, not 28.
        float scale = MathF.Min(Bounds.Width / box.Width, Bounds.Height / box.Height);
        painter.Canvas.Save();
        painter.Canvas.Translate(Bounds.Width / 2, Bounds.Height / 2);
        // Decals count upwards.
        painter.Canvas.Scale(scale, -scale);
        painter.Canvas.Translate(-box.MidX, -box.MidY);
        painter.Path(outline, color);
        painter.Canvas.Restore();
    }
}
