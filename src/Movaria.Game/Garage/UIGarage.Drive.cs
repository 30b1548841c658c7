using Movaria.Game.Cars;
using Movaria.Game.Core;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Popups;
using Movaria.Game.States;

namespace Movaria.Game.Garage;

// Leaving with the browsed car: to the main menu, or onto the road.
public sealed partial class UIGarage
{
    /// <summary>Whether the car is strong enough for the chosen map.</summary>
    public bool CheckRequirements(bool throwPopups)
    {
        bool isMet = Departure.IsStrongEnough(CurrentCar, _currentGarageEntry.instanceId);
        if (!isMet && throwPopups && Root.Popups.Current is null)
            UIManager.ShowPopup(PopupNames.OneButton, null, "REQUIREMENT_TITLE", Text("NOT_ENOUGH_HP_FOR_MAP", Departure.PowerNeeded), "OK_BUTTON");
        return isMet;
    }

    private void OnSelectButtonPressed()
    {
        if (!IsOpen || !OwnsCurrentVehicle)
            return;
        PersistCurrentGarageEntrySelection();
        _saves.SaveData();
        ForgetFilters();
        UIMainFlow.GoBackGarage();
    }

    private void OnDrivePressed()
    {
        if (!IsOpen || !OwnsCurrentVehicle || !Configuration.IsInModeSelection || !CheckRequirements(throwPopups: true))
            return;
        if (ForcedCategory is { } required && Catalogue.GetCarCategory(CurrentCar) != required)
        {
            Publish(Topics.UI.SHOW_MINIMUM_TIER_POPUP, required);
            return;
        }

        PersistCurrentGarageEntrySelection();
        _saves.SaveData();
        _page.Inert = true;
        Departure.DriveOff();
    }
}
