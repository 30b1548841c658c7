using Movaria.Game.Hud.Services;
using Movaria.Game.Menus.Screens;

namespace Movaria.Game.Hud;

// The panels that open over the HUD.
public abstract partial class UIInGameBase
{
    public CarRepairPanel CarRepairPanel { get; } = new();

    public CarWashPanel CarWashPanel { get; } = new();

    public void OpenPausePanelFromAnyState() => Get<PausePanel>()?.Open();

    private void AddPanels()
    {
        Object.Add(CarRepairPanel);
        Object.Add(CarWashPanel);
        Listen(Topics.DragRace.DRAG_RACE_START, CarRepairPanel.Close);
        if (!Mode.HasServices)
            return;

        Listen(Topics.PointsOfInterest.REPAIR_SHOP_REACHED, CarRepairPanel.OpenForRepair);
        Listen(Topics.PointsOfInterest.GAS_STATION_REACHED, CarRepairPanel.OpenForRefuel);
        Listen(Topics.PointsOfInterest.RECHARGING_STATION_REACHED, CarRepairPanel.OpenForRefuel);
    }
}
