/*
 * Lets the player pick a map and a lesson, then hands the choice to the plan. Build wires a map
 * selector, a LessonBoard and its info panel around one LessonChoice, which outlives a rebuild, as
 * does the map's name. Pressing play runs SetLesson first and then drives off or moves on to the
 * garage, depending on the button's state. A routine begun at the start reads the lesson data
 * ahead, spread over several frames.
 */
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Maps;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Choosing;

/// <summary>Which lesson, and at what time of day. Only its play button writes them into the plan.</summary>
public sealed class MissionSelectionScreen : BaseScreen
{
    [Inject]
    private Assets _assets;

    private readonly LessonChoice _choice = new();
    private string? _mapName;

    public override Enum[] OpenedBy => [VehicleTypeSelectionScreen.Action.Select];

    protected override bool RemembersFocus => false;

    private static Journey Plan => GameStateManager.Instance.Plan;

    // Coming back from the garage keeps the choice; coming in anew begins at the next lesson to pass.
    public override void OnBackPressed() => _choice.Mission = 0;

    protected override void OnCreated()
    {
        base.OnCreated();
        Listen(Topics.Mission.PROGRESS_EDITED, Rebuild);
    }

    protected override void OnStarted() => StartRoutine(ReadLessons());

    protected override Element Build()
    {
        var maps = new MapSelector(GameStateID.Missions, MapsListsContainer.From(_assets).GetMapsList(GameStateID.Missions).Where(HasLessons));
        maps.Select(_mapName);
        if (maps.SelectedMap is not { } map)
            return Page("MISSIONS", new Label(Text("CONTENT_DAMAGED_TITLE"), TypeScale.Title).Named("NoLessons").Pin(Anchor.Center)).Frosted();

        var info = new MainMenuMissionInfo(Strings);
        info.PlayButton.AddCallback(PlayMissionStates.Select, OnPlayButtonPressed);
        info.PlayButton.AddCallback(PlayMissionStates.Drive, OnDrivePressed);
        var board = new LessonBoard(map, Plan.VehicleType, _choice, info, Strings, maps.Visible ? maps.Height : 0);
        // The name is kept so that a rebuild selects this map again. The lesson is reset before
        // the board changes, since its number counts within one map.
        maps.OnSelectedMapChanged += other =>
        {
            (_mapName, _choice.Mission) = (other.MapName, 0);
            board.SetMap(other);
        };
        board.Add(maps.Pin(Anchor.TopEdge, left: 400, top: 98, right: 380));
        Focused(board.Selector);
        return board.InPage();
    }

    private static bool HasLessons(UIMapCardData map) => ProgressionMissionManager.Instance.GetNumberOfMissions(Plan.VehicleType, map.MapName) > 0;

    // Their files take longer than a frame should: better now, some in each frame, than all at the opening. Damaged ones are
    // told of at once, too.
    private static IEnumerator<Wait> ReadLessons()
    {
        foreach (var type in Enum.GetValues<VehicleType>())
        {
            yield return Wait.NextFrame();
            ProgressionMissionManager.Instance.GetStarsOfAllMaps(type);
        }

        VehicleUnlocks.NextToOpen(stars: 0);
    }

    private void SetLesson()
    {
        var level = LevelManager.Instance;
        level.SetNumberOfMissions(ProgressionMissionManager.Instance.GetNumberOfMissions(Plan.VehicleType, Plan.MapName));
        level.SetMission(_choice.Mission);
        // Takes the plan as it stands at this point; a copy made before the calls above would undo
        // anything they write to it.
        GameStateManager.Instance.Plan = Plan with { IsInModeSelection = true };
        level.SetTimeOfDay(_choice.DayTime);
    }

    private void OnDrivePressed()
    {
        SetLesson();
        Departure.DriveOff();
    }

    private void OnPlayButtonPressed()
    {
        // A press that comes while the screen isn't open must neither change the plan nor start a
        // transition.
        if (!IsOpen)
            return;

        SetLesson();
        Publish(Topics.Garage.ADJUST_POSITION_FOR_VEHICLE_TYPE, Plan.VehicleType);

        UIManager.ExecuteTransition(Departure.Action.ChooseCar);
        // Read after SetLesson, because the category depends on the lesson now in the plan.
        // Without a service the comparison below is null == false, which is false, so no popup is
        // asked for.
        var required = MissionUtils.GetCarCategory(Plan);
        if (VehicleRequirementService.CreateDefault()?.HasPlayableVehicleForCategory(required) == false)
            Publish(Topics.UI.SHOW_MINIMUM_TIER_POPUP, required);
    }
}
