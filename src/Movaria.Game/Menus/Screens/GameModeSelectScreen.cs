using Movaria.Game.Menus.Parts;
using Movaria.Game.States;

namespace Movaria.Game.Menus.Screens;

/// <summary>Lessons or free ride. It only names the next state; a later screen enters it.</summary>
public sealed class GameModeSelectScreen : BaseScreen
{
    public enum Action
    {
        Missions,
        FreeRide,
        Race,
    }

    public override Enum[] OpenedBy => [MainMenuScreen.Action.Singleplayer];

    protected override Element Build()
    {
        var cards = new Row(Space.L)
        {
            Card(Action.Missions, nameof(MissionGameState), "menus/lessons", Symbol.School, "MISSIONS"),
            Card(Action.FreeRide, nameof(FreeRoamGameState), "menus/free-ride", Symbol.RoadVariant, "FREE_RIDE"),
        };
        return Page("MODE_TITLE", cards.StaggerChildren(60, 0).AtMost(1500, 620)).Frosted();
    }

    private PhotoCard Card(Action action, string nextState, string picture, Symbol symbol, string key)
    {
        var caption = new Column(Space.S)
        {
            symbol.Icon(44, Palette.Signal).Aligned(Align.Start),
            new Label(Text(key), TypeScale.Hero).Shrinking(),
            new Label(Text(key + "_NOTE"), TypeScale.Body).Wraps(2).With(note => note.MinHeight = 46),
        };
        return RegisterAction(action, new PhotoCard(picture, caption.Pad(Space.Xl, Space.L)) { IsChosenByFocus = true }.Grows(), () =>
        {
            LevelManager.Instance.GameStateConfiguration.IsInModeSelection = true;
            GameStateManager.Instance.SetNextState(nextState);
        });
    }
}
