using Movaria.Game.Lessons.Choosing;
using Movaria.Game.Loading;
using Movaria.Game.Menus.Maps;
using Movaria.Game.Menus.Parts;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Results;

/// <summary>From a result to any open lesson at any time of day, without the way through the garage.</summary>
public sealed class MissionListPanel : LessonPanel
{
    [Inject]
    private Assets _assets;

    private LessonChoice _choice = new();

    public required CarTierPanel CarTierPanel { get; init; }

    protected override void OnOpen()
    {
        base.OnOpen();
        _choice = new()
        {
            Mission = Math.Min(Configuration.Mission + 1, Configuration.NumberOfMissions),
            DayTime = GameStateManager.Instance.Plan.DayTime,
        };
    }

    protected override Element Build()
    {
        var info = new GameplayMissionInfo(Strings);
        info.PlayButton.AddCallback(PlayMissionStates.Drive, PlayMissionButtonClicked);
        var map = MapsListsContainer.From(_assets).GetMapData(Configuration.MapName)!;
        var board = new LessonBoard(map, Configuration.VehicleType, _choice, info, Strings);
        Focused(board.Selector);
        return board.InPage().Holding(MenuPage.BackButton(Close));
    }

    private void PlayMissionButtonClicked()
    {
        var lesson = GameStateManager.Instance.Plan with { Mission = _choice.Mission, DayTime = _choice.DayTime };
        if (SceneLoaderManager.IsRunning || !CarTierPanel.Admits(lesson))
            return;

        Leave(() =>
        {
            GameStateManager.Instance.Plan = lesson;
            GameStateManager.Mode!.Restart().Forget();
        });
    }
}
