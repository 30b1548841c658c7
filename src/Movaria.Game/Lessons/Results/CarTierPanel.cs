using Movaria.Game.Cars;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Menus.Popups;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Results;

/// <summary>Says that a lesson needs another kind of car, and offers the garage. Unless the player goes there, nothing changes.</summary>
public sealed class CarTierPanel : BasePanel, IPopup
{
    private Journey _lesson = new();
    private CarCategory _category;
    private string _lack = "";

    /// <summary>Whether the selected car may drive that lesson. If not, the panel opens.</summary>
    public bool Admits(Journey lesson)
    {
        if (MissionUtils.SelectedCarLacks(lesson) is not { } lack)
            return true;

        (_lesson, _category, _lack) = (lesson, MissionUtils.GetCarCategory(lesson), lack);
        Open();
        return false;
    }

    public void ReturnToMainMenu()
    {
        GameStateManager.Instance.Plan = _lesson;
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
            _lack,
            new Button(Text("HINT_BACK")).Named("PopupNo").OnClick(Close),
            new Button(Text("GARAGE"), ButtonKind.Primary, Symbol.GarageVariant).Named("PopupYes").OnClick(ReturnToMainMenu)
        );
        dialog.Body.Add(new Row { new CarCarouselTiers(Strings, _category) });
        return Overlay(dialog);
    }
}
