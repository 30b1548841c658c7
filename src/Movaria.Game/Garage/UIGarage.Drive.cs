using Movaria.Game.Cars;
using Movaria.Game.Garage.Elements;
using Movaria.Game.Livery.Moderation;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Popups;
using Movaria.Game.States;

namespace Movaria.Game.Garage;

// Leaving with the browsed car: to the main menu, onto the road, or into the photo studio.
public sealed partial class UIGarage
{
    private (bool Photo, bool Multiplayer) _shownChecks;

    private (bool Photo, bool Multiplayer) ChecksInFlight =>
        (_moderation.IsRequestInFlight(LiveryModerationMode.Photo), _moderation.IsRequestInFlight(LiveryModerationMode.Multiplayer));

    /// <summary>Whether the car is strong enough for the map that it is being chosen for, if any.</summary>
    public bool CheckRequirements(bool throwPopups)
    {
        bool isMet = !States.Plan.IsInModeSelection || Departure.IsStrongEnough(CurrentCar, _currentGarageEntry.instanceId);
        if (!isMet && throwPopups && Root.Popups.Current is null)
            UIManager.ShowPopup(PopupNames.OneButton, null, "REQUIREMENT_TITLE", Departure.PowerText(States.Plan.MapName), "OK_BUTTON");
        return isMet;
    }

    private void OnSelectButtonPressed()
    {
        if (!IsOpen || !OwnsCurrentVehicle)
            return;
        PersistCurrentGarageEntrySelection();
        _saves.SaveData();
        UIMainFlow.GoBackGarage();
    }

    private void OnDrivePressed()
    {
        if (!IsOpen || !OwnsCurrentVehicle || !States.Plan.IsInModeSelection || !CheckRequirements(throwPopups: true))
            return;

        PersistCurrentGarageEntrySelection();
        _saves.SaveData();
        if (Departure.SelectedCarLacks(States.Plan.MapName, AskedCategory) is not null)
        {
            Publish(Topics.UI.SHOW_MINIMUM_TIER_POPUP, AskedCategory ?? CarCategory.Default);
            return;
        }

        _page.Inert = true;
        Departure.DriveOff(onRefused: OnRefused);
    }

    private async Task LoadPhotoScene()
    {
        // The studio shows the car that is selected: that has to be the one that stands here.
        var entry = _currentGarageEntry;
        if (!await Wait.Until(() => !Spawner.IsBusy, atMost: 5, UntilClosed) || entry != _currentGarageEntry || !OwnsCurrentVehicle || _page.Inert)
            return;

        KeepLook();
        PersistCurrentGarageEntrySelection();
        _saves.SaveData();
        _page.Inert = true;
        // The player may have been choosing a car for a drive. Going to the studio gives that up.
        var studio = Departure.InOwnCar(States.Plan) with { SceneName = PhotoStudioMaps.PHOTO_STUDIO_1 };
        States.SetOff(States.Find("PhotoStudioState"), studio, OnRefused);
    }

    // The page keeps still until the check of the car's livery has an answer.
    private void OnRefused()
    {
        if (!IsOpen)
            return;
        _page.Inert = false;
        SyncModerationButtonStates();
        TakeFocus();
    }

    private void SyncModerationButtonStates()
    {
        _shownChecks = ChecksInFlight;
        _photoStudioButton.Enabled = OwnsCurrentVehicle && !_shownChecks.Photo;
        if (ButtonState == GarageButtonStates.Drive)
            _mainButton.Enabled = !_shownChecks.Multiplayer;
    }
}
