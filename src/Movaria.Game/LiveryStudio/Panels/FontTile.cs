/*
 * A clickable tile that shows a font by its own letters. The name is turned into a path once, in
 * the constructor, and Paint scales that path to a common height, so fonts of different
 * proportions look equally tall.
 */
using Movaria.Game.Livery.Layers;
using SkiaSharp;

namespace Movaria.Game.LiveryStudio.Panels;

/// <summary>A font on offer; its name is written in it.</summary>
internal sealed class FontTile : ClickControl
{
    private const float LetterHeight = 17;

    private readonly SKPath _name;

    public FontTile(LiveryFont font)
    {
        (Font, Name, Height) = (font, $"Font{font.Name}", 36);
        _name = font.Set(font.Name, 1, bold: false, italic: false, underline: false);
    }

    public LiveryFont Font { get; }

    public bool IsChosen
    {
        get;
        set
        {
            // Setting the same value again causes no repaint.
            if (field == value)
                return;
            field = value;
            Invalidate();
        }
    }

    protected override void Paint(Painter painter)
    {
        painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)((IsChosen ? 26 : 8) + 16 * Hover.Value)), Corner.Small);
        if (IsChosen)
            painter.Outline(LocalBounds, Palette.Signal, 2, Corner.Small);
        var box = _name.Bounds;
        // A box 0.85 high gets a scale of 20. The lower limit keeps a name without height from
        // dividing by zero.
        float scale = LetterHeight / MathF.Max(box.Height, 0.001f);
        painter.Canvas.Save();
        painter.Canvas.Translate(14, Bounds.Height / 2);
        painter.Canvas.Scale(scale, -scale);
        // Applied to the path first: its left edge and vertical middle move to the origin, which
        // then lands 14 from the left at half height.
        painter.Canvas.Translate(-box.Left, -box.MidY);
        painter.Path(_name, IsChosen ? Palette.Signal : Palette.Paper);
        painter.Canvas.Restore();
        PaintRing(painter, Corner.Small);
    }
}
