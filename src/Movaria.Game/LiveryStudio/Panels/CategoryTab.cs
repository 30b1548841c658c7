/*
 * Draws one tab of the catalogue and remembers whether it is the open one. It does not select
 * itself on a click: the grid's handler opens the content and then calls SetSelected on the tabs
 * whose state differs.
 */
using SkiaSharp;

namespace Movaria.Game.LiveryStudio.Panels;

/// <summary>A tab of the catalogue: a small picture, with a line below the chosen one.</summary>
internal sealed class CategoryTab : ClickControl
{
    private readonly Func<SKColor, Element> _picture;

    public CategoryTab(string title, Func<SKColor, Element> picture)
    {
        (Tooltip, _picture, Height, Grow) = (title, picture, 38, 1);
        Title = title;
        // Builds the first picture, so the factory must have been stored before.
        SetSelected(false);
    }

    public string Title { get; }

    public bool IsSelected { get; private set; }

    public void SetSelected(bool selected)
    {
        IsSelected = selected;
        Clear();
        // The factory takes the colour as an argument, so a new state needs a new picture.
        Add(_picture(selected ? Palette.Signal : Palette.Mist).Size(22, 22).Pin(Anchor.Center, bottom: 4));
        Invalidate();
    }

    protected override void Paint(Painter painter)
    {
        if (Hover.Value > 0)
            painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)(18 * Hover.Value)), Corner.Small);
        if (IsSelected)
            painter.Fill(SKRect.Create(4, Bounds.Height - 3, Bounds.Width - 8, 3), Palette.Signal, 1, Corner.Lean);
        PaintRing(painter, Corner.Small);
    }
}
