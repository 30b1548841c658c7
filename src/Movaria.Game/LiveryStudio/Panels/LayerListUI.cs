/*
 * Shows the layers as rows and passes clicks and moves on to the creator and its layers. Nothing
 * here changes the rows in answer to a click: the studio's bridge calls RefreshList when the
 * layers change and RefreshSelection when a placement starts or ends. Rows are reused, so a row's
 * layer is whatever Setup gave it last.
 */
using Movaria.Game.Livery.Layers;
using Movaria.Game.LiveryStudio.Editing;
using Movaria.Game.Texts;

namespace Movaria.Game.LiveryStudio.Panels;

/// <summary>All layers, the topmost first.</summary>
internal sealed class LayerListUI : Panel
{
    private const float RowGap = 4;

    private readonly LiveryCreator _creator;
    private readonly Dictionary<string, string> _categoryNames = [];
    private readonly Column _rows = new(RowGap);
    private readonly Label _count = new("", TypeScale.Label, Palette.Mist);
    private readonly Label _empty = new Label(Localized.Text("LIVERY_NO_LAYERS"), TypeScale.Small, Palette.Mist).Wraps();

    public LayerListUI(LiveryCreator creator, DecalCatalogue decals)
    {
        (_creator, Name, Solid) = (creator, "LayersList", true);
        foreach (var category in decals.Categories)
        foreach (var decal in category.Decals)
            _categoryNames.TryAdd(decal.Name, Localized.Text(category.Name));
        Add(
            new Column(Space.S)
            {
                new Row(Space.S) { new Label(Localized.Text("LIVERY_LAYERS"), TypeScale.Subheading).Shrinking().Grows(), _count }.Packs(Align.Center),
                _empty,
                new ScrollView { _rows }.Grows(),
            }.Pad(12, 10, 12, 12)
        );
        // Comes last because naming the rows needs the filled dictionary.
        RefreshList();
    }

    public void OnItemClicked(DecalLayer layer) => _creator.Select(layer);

    public void OnMoveUp(DecalLayer layer) => _creator.Layers.MoveLayerUp(layer);

    public void OnMoveDown(DecalLayer layer) => _creator.Layers.MoveLayerDown(layer);

    public void OnMoveToTop(DecalLayer layer) => _creator.Layers.MoveLayerToTop(layer);

    public void OnMoveToBottom(DecalLayer layer) => _creator.Layers.MoveLayerToBottom(layer);

    /// <summary>Rows are kept and get other layers.</summary>
    public void RefreshList()
    {
        var layers = _creator.Layers.Layers;
        while (_rows.Children.Count > layers.Count)
            _rows.Remove(_rows.Children[^1]);
        while (_rows.Children.Count < layers.Count)
            _rows.Add(new LayerListItem(this));
        for (int i = 0; i < layers.Count; i++)
            Row(i).Setup(layers[^(i + 1)], NameOf(layers[^(i + 1)]));
        _count.Text = layers.Count > 0 ? $"{layers.Count}" : "";
        _empty.Visible = layers.Count == 0;
        // Setup leaves the selected state of a reused row alone, so it has to be matched to the
        // new layer here.
        RefreshSelection();
    }

    public void RefreshSelection()
    {
        foreach (var row in _rows.Children.Cast<LayerListItem>())
        {
            bool isSelected = _creator.Layers.IsLayerSelected(row.Entry);
            // Read before SetSelected below, so it holds only when the row turns selected. A
            // selected layer that moves to another row counts too, and the list follows it.
            bool isNewest = !row.IsSelected && row.Entry == _creator.Layers.SelectedLayer;
            // Without a height the view has no middle to scroll to.
            if (isNewest && _rows.Parent is ScrollView view && view.Bounds.Height > 0)
                ScrollToItem(view, row);
            if (isSelected != row.IsSelected || _rows.Parent is null)
                row.SetSelected(isSelected);
        }
    }

    public void OnLayerAppearanceChanged(DecalLayer layer)
    {
        // A layer without a row is passed over.
        if (_rows.Children.Cast<LayerListItem>().FirstOrDefault(row => row.Entry == layer) is { } row)
            row.RefreshVisuals(NameOf(layer));
    }

    /// <summary>Into the middle of the list, unless it was clicked there: rows that move away under the pointer are hard to click.</summary>
    private void ScrollToItem(ScrollView view, LayerListItem row)
    {
        // Counts from the top, as the rows do: of five layers, sort order 4 is place 0. This
        // relies on sort orders matching the positions in the list.
        int place = _creator.Layers.Layers.Count - 1 - row.Entry.SortOrder;
        if (row.IsUnderPointer)
            view.Reveal(row);
        else
            view.ScrollTo(place * (LayerListItem.RowHeight + RowGap) + (LayerListItem.RowHeight - view.ViewLength) / 2);
    }

    private LayerListItem Row(int index) => (LayerListItem)_rows.Children[index];

    // Decals have names that only programs need: their category says more, in the player's language.
    private string NameOf(DecalLayer layer)
    {
        // A sprite in no category falls back to the layer's display name, and a text layer without
        // text to an empty one.
        string name = layer.IsTextLayer ? layer.Text ?? "" : _categoryNames.GetValueOrDefault(layer.Sprite?.Name ?? "", layer.DisplayName);
        return layer.IsCopy ? Localized.Text("LIVERY_COPY", name) : name;
    }
}
