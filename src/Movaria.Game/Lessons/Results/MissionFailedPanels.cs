using Movaria.Game.Audio;
using Movaria.Game.Online;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Results;

/// <summary>Too many mistakes: names each, and says how to do better. The only ways on are a new run and the garage.</summary>
public abstract class MissionFailedPanel : LessonPanel
{
    /// <summary>A button that was meant for the car must not press one of these.</summary>
    private const float SecondsWithoutButtons = 1;

    protected abstract string NoteKey { get; }

    public void Restart() =>
        Leave(() =>
        {
            AnalyticsEventsHandler.LogLevelRestartEvent(AnalyticsKeywords.Progression.RestartMoment.FAIL);
            GameStateManager.Mode!.Restart().Forget();
        });

    // The player may just have pressed the gamepad's shift button, or Escape for the pause. That must not close the panel
    // before he has read it.
    public override void OnBackPressed()
    {
        if (IsPresented)
            LoadMainMenu();
    }

    protected override void OnOpen()
    {
        base.OnOpen();
        IsPresented = false;
        AnalyticsEventsHandler.LogLevelEndEvent("0", AnalyticsKeywords.Progression.EndType.Failed);
        AudioManager.InstanceOrNull?.MuteDrive(UntilClosed);
        AudioManager.InstanceOrNull?.Play(AudioElementID.UI_Defeat);
        Time.Pause(UntilClosed);
    }

    protected override Element Build()
    {
        var review = new Row(Space.M)
        {
            new DrivenRoute(World, Configuration.Mission, Strings).Grows(),
            new DriveReport(Text("FAILED_ADVICE_TITLE"), MissionManager.Instance, Strings).Grows(2.4f),
        };
        var restart = new Button(Text("RESULT_AGAIN"), ButtonKind.Primary, Symbol.Restart).Named("Restart").OnClick(Restart);
        var buttons = new Row(Space.M)
        {
            new Label(Text(NoteKey), TypeScale.Body, Palette.Mist).Wraps().Grows(),
            new Button(Text("GARAGE"), icon: Symbol.GarageVariant).Named("MainMenu").OnClick(LoadMainMenu),
            restart,
        };
        buttons.Inert = true;
        buttons
            .EnterFrom(0, 24, SecondsWithoutButtons)
            .After(SecondsWithoutButtons, _ =>
            {
                buttons.Inert = false;
                IsPresented = true;
                Root.Focus.Give(restart);
            });
        return new Element
        {
            Frost(),
            Headline("FAILED_TITLE", Palette.Paper).EnterFrom(-80, 0),
            review.Pin(Anchor.Fill, left: Space.Page, top: 184, right: Space.Page, bottom: 112).EnterFrom(0, 40, 0.15f),
            buttons.Packs(Align.Center).Pin(Anchor.BottomEdge, left: Space.Page, right: Space.Page, bottom: 40),
        };
    }
}

public sealed class NormalMissionFailedPanel : MissionFailedPanel
{
    protected override string NoteKey => "FAILED_NOTE";

    public void ShowMissionFailed() => Open();
}

public sealed class ExamMissionFailedPanel : MissionFailedPanel
{
    protected override string NoteKey => "FAILED_EXAM_NOTE";

    public void ShowExamMissionFailed() => Open();

    protected override void OnCreated()
    {
        base.OnCreated();
        Listen(Topics.UI.SHOW_EXAM_MISSION_FAILED, ShowExamMissionFailed);
    }
}
