using Movaria.Game.Cars.Performance;
using Movaria.Game.Menus.Parts;

namespace Movaria.Game.Tuning.Performance;

/// <summary>A row of tiles: the engines, the parts of the installed one, the parts of the body.</summary>
internal sealed class UIPerformanceFooter : Element
{
    private readonly CarPerformanceManager _manager;
    private readonly MessagingBase _bus;
    private readonly Row _tiles = new(Space.S);

    public UIPerformanceFooter(CarPerformanceManager carPerformanceManager, MessagingBase bus)
    {
        (_manager, _bus) = (carPerformanceManager, bus);
        this.Pin(Anchor.BottomEdge, left: Space.Page, right: Space.Page, bottom: MenuPage.ContentMargin.Bottom).High(96);
        Add(_tiles.Pin(Anchor.Fill));
        bus.Subscribe(Topics.Performance.TUNING_PART_SELECTED, part => Light(tile => tile.PartDefinition == part));
        bus.Subscribe(Topics.Performance.SWAP_ENGINE_SELECTED, _ => Light(tile => tile.PartDefinition is null));
        bus.Subscribe(Topics.Performance.TUNING_PART_INCREASE, _ => UpdateTiers());
        bus.Subscribe(Topics.Performance.ENGINE_FOOTER_REFRESH, RefreshSetup);
        bus.Subscribe(Topics.Performance.ENGINE_REFRESHED, RefreshSetup);
        RefreshSetup();
    }

    private IEnumerable<UIMiniPerformanceElement> Tiles => _tiles.Children.OfType<UIMiniPerformanceElement>();

    /// <summary>Opens on the engines; a car that keeps its own opens on its first part.</summary>
    public void RefreshSetup()
    {
        var rig = _manager.Rig;
        CarPart[] parts = [.. rig.InstalledEngine.EngineUpgrades, .. rig.InstalledCarSetup.InstalledCarParts];
        _tiles.Clear();
        if (rig.CanSwapEngine)
            _tiles.Add(new UIMiniPerformanceElement(ShowEngineSwap));
        foreach (var part in parts)
            _tiles.Add(new UIMiniPerformanceElement(part, _bus));

        if (rig.CanSwapEngine)
            ShowEngineSwap();
        else
            _bus.Publish(Topics.Performance.TUNING_PART_SELECTED, parts.FirstOrDefault());
    }

    public void ShowEngineSwap() => _bus.Publish(Topics.Performance.SWAP_ENGINE_SELECTED, _manager.Rig.AvailableSetups);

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
