using Movaria.Game.Cars.Performance;

namespace Movaria.Game.Tuning.Performance;

/// <summary>A row of tiles. They follow what is chosen and bought, wherever that happens.</summary>
internal sealed class UIEnginePartsHolder : Element
{
    private readonly MessagingBase _bus;
    private readonly Row _elements = new(Space.S);
    private readonly Icon _warning = Interface.Painting.Symbol.Alert.Icon(24, Palette.Brake);

    public UIEnginePartsHolder(MessagingBase bus)
    {
        _bus = bus;
        Add(_elements.Pin(Anchor.Fill));
        Add(_warning.Pin(Anchor.TopRight));
        ShowWarning(false);
        bus.Subscribe(Topics.Performance.TUNING_PART_SELECTED, part => Light(tile => tile.PartDefinition == part));
        bus.Subscribe(Topics.Performance.SWAP_ENGINE_SELECTED, _ => Light(tile => tile.PartDefinition is null));
        bus.Subscribe(Topics.Performance.TUNING_PART_INCREASE, _ => UpdateTiers());
    }

    public UIMiniPerformanceElement Chosen => Tiles.First(tile => tile.IsSelected);

    private IEnumerable<UIMiniPerformanceElement> Tiles => _elements.Children.OfType<UIMiniPerformanceElement>();

    /// <param name="first">A tile that stands before those of the parts.</param>
    public void UpdateContent(IEnumerable<CarPart> parts, UIMiniPerformanceElement? first = null)
    {
        _elements.Clear();
        if (first is not null)
            _elements.Add(first);
        foreach (var part in parts)
            _elements.Add(new UIMiniPerformanceElement(part, _bus));
    }

    /// <summary>Whether a sign in the row's corner warns that something about it is wrong.</summary>
    public void ShowWarning(bool show) => _warning.Visible = show;

    private void Light(Predicate<UIMiniPerformanceElement> isChosen)
    {
        foreach (var tile in Tiles)
            tile.IsSelected = isChosen(tile);
    }

    private void UpdateTiers()
    {
        foreach (var tile in Tiles)
            tile.UpdateTierIndicator();
    }
}
