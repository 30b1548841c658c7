using Movaria.Game.Looks.Customize.Buttons;

namespace Movaria.Game.Looks.Customize.Lists;

/// <summary>Holds the choices of the open category: a row of tiles, or one editor.</summary>
public sealed class CustomizationPartsController(Messenger messenger) : Element
{
    private SelectableTile[] _tiles = [];

    /// <summary>More than these begin at the left and scroll.</summary>
    public int MaxCenteredParts { get; init; } = 6;

    /// <summary>For the content: its subscriptions end when the next one comes.</summary>
    public MessagingBase Bus { get; } = new(messenger);

    public IEnumerable<CarPartDataUI> CarPartDataUIs => _tiles.OfType<UIMiniVisualTuning>().Select(tile => tile.Group);

    public IReadOnlyList<SelectableTile> Tiles => _tiles;

    private SelectableTile? Chosen => Array.Find(_tiles, tile => tile.IsSelected);

    public void SpawnMultipleParts(IEnumerable<SelectableTile> tiles)
    {
        ClearContent();
        _tiles = [.. tiles];
        Refresh();
        var row = new Row(10).Holding(_tiles).Pad(Space.S);
        if (_tiles.Length <= MaxCenteredParts)
            Add(row.Pin(Anchor.Center));
        else
            Add(new ScrollView(horizontal: true).Holding(row).After(0.05f, scroll => ((ScrollView)scroll).Reveal(Chosen ?? _tiles[0])));
    }

    public void SpawnSinglePart(Element editor)
    {
        ClearContent();
        Add(editor.Pin(Anchor.Center));
    }

    public void Refresh()
    {
        foreach (var tile in _tiles)
            tile.Refresh();
    }

    public void FocusChosen(bool showRing = false) => Root?.Focus.Set(Chosen ?? Root.Focus.FirstIn(this), showRing || Root.Focus.RingVisible);

    private void ClearContent()
    {
        Bus.UnsubscribeAll();
        _tiles = [];
        Clear();
    }
}
