using Movaria.Game.Cars;
using Movaria.Game.Core;
using Movaria.Game.Lessons.Career;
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
        int minimum = ProgressionMissionManager.InstanceOrNull?.GetRestrictionDataForMap(Configuration.MapName)?.MinimumCarHorsePower ?? 0;
        bool isMet = (int)CarsDatabase.ToHorsePower(Catalogue.GetCarRepo(CurrentCar)!.Design.Data.Power) >= minimum;
        if (!isMet && throwPopups && Root.Popups.Current is null)
            UIManager.ShowPopup(PopupNames.OneButton, null, "REQUIREMENT_TITLE", Text("NOT_ENOUGH_HP_FOR_MAP", minimum), "OK_BUTTON");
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
        // The stand may be a moment behind the list.
        Configuration.SelectedCar = CurrentCar;
        Configuration.IsInModeSelection = false;
        LevelManager.Instance.SetForceCarCategory(false, CarCategory.Default);
        _page.Inert = true;
        GameStateManager.Instance.CommitNextStateChange();
    }
}
