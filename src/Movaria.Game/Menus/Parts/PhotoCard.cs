using SkiaSharp;

namespace Movaria.Game.Menus.Parts;

/// <summary>A picture to press, with words along its foot. It lights up when it is chosen or pointed at.</summary>
public class PhotoCard : ClickControl
{
    private readonly Photograph _photograph;

    public PhotoCard(string address, Element caption)
    {
        var frame = new Panel(PanelLook.Solid)
        {
            Edge = false,
            Radius = 0,
            ClipsChildren = true,
        };
        Add(
            frame.Holding(
                _photograph = new Photograph(address),
                new Shade(ShadeSide.Bottom, 0.6f, 240),
                caption.With(words => words.Anchor = Anchor.BottomEdge)
            )
        );
    }

    public bool IsChosen
    {
        get;
        set
        {
            field = value;
            Invalidate();
        }
    }

    /// <summary>For cards that lead on at once: the one with the focus counts as chosen.</summary>
    public bool IsChosenByFocus { get; init; }

    protected override float Overhang => 12;

    protected override bool LeavesConfirmKey => IsChosen && !IsChosenByFocus;

    protected override void OnHover(bool inside)
    {
        base.OnHover(inside);
        _photograph.ZoomTo(inside ? 1.05f : 1, Tempo.Slow);
        if (inside && IsChosenByFocus)
            Root?.Focus.Give(this);
    }

    protected override void OnFocus(bool focused)
    {
        if (IsChosenByFocus)
            IsChosen = focused;
        else
            base.OnFocus(focused);
    }

    protected override void PaintOver(Painter painter)
    {
        var frame = LocalBounds;
        frame.Inflate(1, 1);
        painter.Outline(
            frame,
            IsChosen ? Palette.Signal : Palette.Paper.WithAlpha((byte)(50 + 110 * Hover.Value)),
            IsChosen ? 3 : 1.5f,
            Corner.Small
        );
        if (IsChosen)
            painter.Fill(SKRect.Create(0, Bounds.Height - 5, Bounds.Width, 5), Palette.Signal);
        PaintRing(painter, Corner.Small);
    }
}
