using Movaria.Game.Core;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Hud;
using Movaria.Game.Loading;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Online;
using Movaria.Game.States;
using Movaria.Game.Texts;
using Movaria.Game.Tutorial.Objectives;

namespace Movaria.Game.Tutorial;

/// <summary>Opens when the car is parked: what the first drive has paid, and the way to the garage.</summary>
public sealed class TutorialCompletedPanel : BasePanel
{
    private const float SecondsToCome = 1.8f;

    [Inject]
    private DrivingKeys _keys;

    private Routine? _coming;

    public required UISinglePlayer Hud { get; init; }

    public required TutorialObjectivesTracker ObjectivesTracker { get; init; }

    // Nothing lies behind it to go back to.
    public override void OnBackPressed() { }

    protected override void OnCreated()
    {
        base.OnCreated();
        Listen(Topics.Tutorial.TUTORIAL_COMPLETED, Completed);
        Listen(Topics.Level.HOT_RELOAD_RESET_UI, Restarted);
    }

    protected override void OnOpen()
    {
        _keys.Blocked.Take(UntilClosed);
        Hud.Hidden.Take(UntilClosed);
    }

    protected override Element Build()
    {
        var (lines, total) = (new Column(10), 0);
        foreach (var (type, rewardAmount) in ObjectivesTracker.Configuration.ObjectivesData)
        {
            bool isDone = ObjectivesTracker.IsObjectiveCompleted(type);
            total += isDone ? rewardAmount : 0;
            lines.Add(Line(type, isDone, isDone ? rewardAmount : 0));
        }

        var sum = new Row(10)
        {
            new Label(Text("RESULT_PROFIT"), TypeScale.Subheading).Grows(),
            CurrencyLook.Money.Icon(30),
            new Label(NumberFormatter.Format(total), TypeScale.FigureMedium, CurrencyLook.Money.Color).Named("TotalReward"),
        };
        var buttons = new Row(Space.M)
        {
            new Button(Text("RESULT_AGAIN"), icon: Symbol.Restart).Named("RestartTutorial").OnClick(Restart),
            Focused(new Button(Text("GARAGE"), ButtonKind.Primary, Symbol.GarageVariant).Named("MainMenu").OnClick(LoadMainMenu)).Grows(),
        };
        var card = new Panel(PanelLook.Solid) { Tint = Palette.Ink.WithAlpha(215) }
            .Holding(new Column(Space.M) { lines, new Divider(), sum.Packs(Align.Center), buttons.Gap(top: Space.S) })
            .Pad(Space.L, Space.L);
        return new Element
        {
            new Shade(ShadeSide.Top, 0.45f, 200),
            new Column(0)
            {
                new Label(Text("TUTORIAL_TITLE"), TypeScale.Label, Palette.Mist),
                new Label(Text("TUTORIAL_DONE"), TypeScale.Giant, Palette.Signal).Shrinking(),
            }
                .Pin(Anchor.TopEdge, left: Space.Page, top: 40, right: Space.Page)
                .EnterFrom(-60, 0),
            card.Wide(470).Pin(Anchor.BottomRight, right: Space.Page, bottom: 56).EnterFrom(60, 0, 0.25f),
        };
    }

    private void Completed()
    {
        AnalyticsEventsHandler.LogTutorialCompleted(true);
        _coming = StartRoutine(Come());
    }

    // First the last reward is seen to arrive. The car is parked by then, and stays so.
    private IEnumerator<Wait> Come()
    {
        using var parked = _keys.Blocked.Take(UntilDestroyed);
        yield return Wait.RealSeconds(SecondsToCome);
        Open();
    }

    private void Restarted()
    {
        _coming?.Stop();
        Close();
    }

    private Row Line(TutorialObjectiveType type, bool isDone, int reward) =>
        new Row(Space.M)
        {
            (isDone ? Symbol.CheckBold : Symbol.Minus).Icon(20, isDone ? Palette.Go : Palette.Fog),
            new Label(Text(TutorialObjectivesPanel.TextKeyOf(type)), TypeScale.Body, isDone ? Palette.Paper : Palette.Fog).Wraps().Grows(),
            new Label(NumberFormatter.Format(reward), TypeScale.BodyStrong, isDone ? Palette.Paper : Palette.Fog).Named($"{type}Reward"),
        }.Packs(Align.Center);

    // Of two buttons pressed in one frame only the first counts.
    private static void Leave(Action how)
    {
        if (SceneLoaderManager.IsRunning)
            return;
        RaycastHandler.Instance.DisableGlobalRaycast();
        how();
    }

    private void Restart() => Leave(Hud.RestartButton);

    private void LoadMainMenu() =>
        Leave(() =>
        {
            AnalyticsEventsHandler.LogTutorialCompleted(true);
            GameStateManager.Instance.LoadMainMenu();
        });
}
