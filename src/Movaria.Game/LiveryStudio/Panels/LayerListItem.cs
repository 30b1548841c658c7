using Movaria.Game.Livery.Layers;
using SkiaSharp;

namespace Movaria.Game.LiveryStudio.Panels;

/// <summary>One layer in the list: its picture and name. While it is selected, it can be moved from here.</summary>
internal sealed class LayerListItem : ClickControl
{
    public const float RowHeight = 40;

    /// <summary>Behind pictures of layers, so that black decals show as well as white ones.</summary>
    public static readonly SKColor Backdrop = Palette.Fog.WithAlpha(60);

    private readonly Label _name = new Label("", TypeScale.Small).Named("LayerName");
    private readonly Row _moves = new(2) { Visible = false };
    private readonly Element _picture = new();

    public LayerListItem(LayerListUI list)
    {
        Height = RowHeight;
        _moves.Holding(
            Move(Symbol.ArrowCollapseUp, "LIVERY_TO_TOP", list.OnMoveToTop),
            Move(Symbol.ArrowUp, "LIVERY_MOVE_UP", list.OnMoveUp),
            Move(Symbol.ArrowDown, "LIVERY_MOVE_DOWN", list.OnMoveDown),
            Move(Symbol.ArrowCollapseDown, "LIVERY_TO_BOTTOM", list.OnMoveToBottom)
        );
        Clicked += () => list.OnItemClicked(Entry);
        Add(
            new Row(Space.S) { _picture.Size(48, 28), _name.Shrinking().Grows(), _moves }
                .Packs(Align.Center)
                .Pad(6, 0)
        );

        ToolButton Move(Symbol symbol, string key, Action<DecalLayer> move) =>
            new ToolButton(key, symbol, Texts.Localized.Text(key), 24).OnClick(() => move(Entry));
    }

    public DecalLayer Entry { get; private set; } = null!;

    public bool IsSelected { get; private set; }

    public bool IsUnderPointer => Hover.Value > 0;

    public void Setup(DecalLayer layer, string name)
    {
        (Entry, Name) = (layer, $"Layer{layer.SortOrder}");
        RefreshVisuals(name);
    }

    public void RefreshVisuals(string name)
    {
        _name.Text = name;
        _picture.Clear();
        _picture.Add(new DecalIcon(Entry));
    }

    /// <summary>For a colour that is only tried: the car keeps the old one until the layer is drawn again.</summary>
    public void UpdateThumbnailColor(SKColorF color)
    {
        Entry.Color = color;
        RefreshVisuals(_name.Text);
    }

    public void SetSelected(bool selected)
    {
        IsSelected = _moves.Visible = selected;
        Invalidate();
    }

    protected override void Paint(Painter painter)
    {
        painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)((IsSelected ? 26 : 8) + 14 * Hover.Value)), Corner.Small);
        painter.Fill(SKRect.Create(3, 3, 54, Bounds.Height - 6), Backdrop, Corner.Small);
        if (IsSelected)
            painter.Outline(LocalBounds, Palette.Signal, 2, Corner.Small);
        PaintRing(painter, Corner.Small);
    }
}
