using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Menus.Popups;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Results;

/// <summary>Says that a lesson needs another kind of car, and offers the garage. Unless the player goes there, nothing changes.</summary>
public sealed class CarTierPanel : BasePanel, IPopup
{
    [Inject]
    private OwnedCarInstanceResolver _ownedCars;

    private int _mission;
    private CarCategory _category;

    /// <summary>Whether the selected car may drive that lesson of this map. If not, the panel opens.</summary>
    /// <param name="mission">From 1.</param>
    public bool Admits(int mission)
    {
        var level = LevelManager.Instance.GameStateConfiguration;
        var lesson = ProgressionMissionManager.Instance.GetMissionConfiguration(level.VehicleType, level.MapName, mission - 1);
        (_mission, _category) = (mission, lesson?.RequiredCarCategory ?? CarCategory.Default);
        var car = _ownedCars.ResolveSelectedCar();
        bool isLent = ProgressionMissionManager.Instance.GetLentCar(level.VehicleType, level.MapName, mission - 1) is not null;
        if (isLent || _category == CarCategory.Default || VehicleRequirementService.CreateDefault()!.SatisfiesCategory(car, _category))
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
            Text("NEED_A_CAR_CATEGORY", Text(_category.TextKey())),
            new Button(Text("HINT_BACK")).Named("PopupNo").OnClick(Close),
            new Button(Text("GARAGE"), ButtonKind.Primary, Symbol.GarageVariant).Named("PopupYes").OnClick(ReturnToMainMenu)
        );
        dialog.Body.Add(new Row { new CarCarouselTiers(Strings, _category) });
        return Overlay(dialog);
    }
}
