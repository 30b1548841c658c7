using Movaria.Game.Cars;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Menus.Popups;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Results;

/// <summary>Says that a lesson needs another kind of car, and offers the garage. Unless the player goes there, nothing changes.</summary>
public sealed class CarTierPanel : BasePanel, IPopup
{
    private int _mission;
    private CarCategory _category;
    private Departure.Lack _lack;

    /// <summary>Whether the selected car may drive that lesson of this map. If not, the panel opens.</summary>
    /// <param name="mission">From 1.</param>
    public bool Admits(int mission)
    {
        var (level, progress) = (LevelManager.Instance.GameStateConfiguration, ProgressionMissionManager.Instance);
        // Where the level brings a car, the player's own needn't suit.
        if (level.GivenCar != "" || progress.GetLentCar(level.VehicleType, level.MapName, mission - 1) is not null)
            return true;

        _mission = mission;
        _category = progress.GetMissionConfiguration(level.VehicleType, level.MapName, mission - 1)?.RequiredCarCategory ?? CarCategory.Default;
        if (_category == CarCategory.Default)
            _category = level.VehicleType.ToCategory();
        _lack = Departure.SelectedCarLacks(level.MapName, level.VehicleType, _category);
        if (_lack == Departure.Lack.Nothing)
            return true;

        Open();
        return false;
    }

    public void ReturnToMainMenu()
    {
        LevelManager.Instance.SetMission(_mission);
        LevelManager.Instance.SetForceCarCategory(true, _category);
        GameStateManager.Instance.SetNextState(nameof(MissionGameState));
        Close();
        GameStateManager.Instance.LoadMainMenu();
    }

    public void CloseOnBlack() => Close();

    protected override Element Build()
    {
        var dialog = new Dialog(
            Symbol.CarKey,
            Text("REQUIREMENT_TITLE"),
            _lack == Departure.Lack.Power
                ? Departure.PowerText(LevelManager.Instance.GameStateConfiguration.MapName)
                : Text("NEED_A_CAR_CATEGORY", Text(_category.TextKey())),
            new Button(Text("HINT_BACK")).Named("PopupNo").OnClick(Close),
            new Button(Text("GARAGE"), ButtonKind.Primary, Symbol.GarageVariant).Named("PopupYes").OnClick(ReturnToMainMenu)
        );
        dialog.Body.Add(new Row { new CarCarouselTiers(Strings, _category) });
        return Overlay(dialog);
    }
}
