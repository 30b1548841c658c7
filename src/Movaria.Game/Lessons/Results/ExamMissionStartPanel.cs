using Movaria.Game.Lessons.Career;
using Movaria.Game.Menus;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Results;

/// <summary>Announces the exam once its opening shot is over. It takes no keys, and goes by itself.</summary>
public sealed class ExamMissionStartPanel : BasePanel
{
    private const float Delay = 1,
        SecondsShown = 5;

    private Routine? _showing;

    protected override bool IsModal => false;

    protected override void OnCreated()
    {
        base.OnCreated();
        Listen(Topics.Level.CINEMATIC_STOPPED, OnDriveBegins);
        Listen(Topics.Level.HOT_RELOAD_RESET_UI, Withdraw);
        Listen(Topics.UI.SHOW_EXAM_MISSION_FAILED, Withdraw);
        Listen(Topics.Mission.MISSION_COMPLETED, OnMissionCompleted);
    }

    protected override Element Build()
    {
        var words = new Column(Space.Xs)
        {
            new Label(Text("MISSION_EXAM"), TypeScale.Title, Palette.Ink).Shrinking(),
            new Label(Text("EXAM_START_NOTE", ProgressionMissionManager.Instance.GetExamMaxMistakes()), TypeScale.BodyStrong, Palette.Ink).Wraps(),
        };
        return Plates
            .Banner(Palette.Amber)
            .Holding(new Row(20) { Symbol.School.Icon(56, Palette.Ink), words.Grows() }.Packs(Align.Center))
            .Named("ExamStart")
            .Pad(36, Space.M)
            .Wide(600)
            .Pin(Anchor.Point(0.5f, 0), top: 170)
            .EnterFrom(-120, 0);
    }

    private static bool IsDriving() => LevelManager.Instance.PlayerCar is { SpeedKmh: > 5 };

    private void OnDriveBegins()
    {
        Withdraw();
        if (MissionUtils.IsExam)
            _showing = StartRoutine(ShowPanel());
    }

    private void OnMissionCompleted((Guid, bool) result) => Withdraw();

    private void Withdraw()
    {
        _showing?.Stop();
        Close();
    }

    private IEnumerator<Wait> ShowPanel()
    {
        yield return Wait.Seconds(Delay);
        if (IsDriving())
            yield break;
        Open();
        // It lies over the road.
        yield return Wait.Until(IsDriving, atMost: SecondsShown);
        Close();
    }
}
