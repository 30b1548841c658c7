using Movaria.Game.Cars.Performance;
using Movaria.Game.Menus.Parts;

namespace Movaria.Game.Tuning.Performance;

/// <summary>The engines, the parts of the installed one and the parts of the body, below the car.</summary>
internal sealed class UIPerformanceFooter : Element
{
    private readonly CarPerformanceManager _manager;
    private readonly MessagingBase _bus;
    private readonly UIEnginePartsHolder _parts;

    public UIPerformanceFooter(CarPerformanceManager carPerformanceManager, MessagingBase bus)
    {
        (_manager, _bus, _parts) = (carPerformanceManager, bus, new UIEnginePartsHolder(bus));
        this.Pin(Anchor.BottomEdge, left: Space.Page, right: Space.Page, bottom: MenuPage.ContentMargin.Bottom).High(96);
        Add(_parts.Pin(Anchor.Fill));
        bus.Subscribe(Topics.Performance.ENGINE_FOOTER_REFRESH, RefreshSetup);
        bus.Subscribe(Topics.Performance.ENGINE_REFRESHED, RefreshSetup);
        RefreshSetup();
    }

    public UIMiniPerformanceElement Chosen => _parts.Chosen;

    /// <summary>Opens on the engines; a car that keeps its own opens on its first part.</summary>
    public void RefreshSetup()
    {
        var rig = _manager.Rig;
        _parts.UpdateContent(rig.InstalledParts, rig.CanSwapEngine ? new UIMiniPerformanceElement(ShowEngineSwap) : null);
        if (rig.CanSwapEngine)
            ShowEngineSwap();
        else
            _bus.Publish(Topics.Performance.TUNING_PART_SELECTED, rig.InstalledParts.FirstOrDefault());
    }

    public void ShowEngineSwap() => _bus.Publish(Topics.Performance.SWAP_ENGINE_SELECTED, _manager.Rig.AvailableSetups);
}
