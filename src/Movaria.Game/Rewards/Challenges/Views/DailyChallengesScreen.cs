/*
 * The page of the daily challenges: the list, and beside it the number done, the chest and the
 * time left. OnCreated finds the manager and adds the treasure panel, which the later steps rely
 * on. Build makes the labels and the bar, and ShowProgress fills them, then and about four times a
 * second while the page is open. The list and the chest follow the manager's events by themselves.
 */
using Movaria.Game.Menus;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Saving;
using Movaria.Game.Texts;

namespace Movaria.Game.Rewards.Challenges.Views;

/// <summary>What today asks of the player, the chest for all of it, and the time until other challenges come.</summary>
public sealed class DailyChallengesScreen : BaseScreen
{
    [Inject]
    private InternetTime _time;

    private DailyChallengesManager _manager = null!;
    private DailyChallengesTreasurePanel _treasure = null!;
    private Label _remainingTime = null!,
        _challengesProgress = null!;
    private ProgressBar _progressFill = null!;
    private double _nextLook;

    /// <summary>
    /// Without a manager, or while it offers nothing, no action opens the page.
    /// </summary>
    public override Enum[] OpenedBy => World.Find<DailyChallengesManager>()?.IsOffered == true ? [MainMenuScreen.Action.Challenges] : [];

    protected override void OnCreated()
    {
        base.OnCreated();
        _manager = World.Find<DailyChallengesManager>()!;
        _treasure = Object.AddChild("Treasure").Add(new DailyChallengesTreasurePanel());
    }

    protected override Element Build()
    {
        _remainingTime = new Label("", TypeScale.BodyStrong, Palette.Mist).Named("RemainingTime");
        _challengesProgress = new Label("", TypeScale.FigureMedium).Named("ChallengesProgress");
        _progressFill = new ProgressBar(0, Palette.Amber);
        var aside = new Panel(PanelLook.Solid) { Tint = Palette.Ink.WithAlpha(170) }.Holding(
            new Column(Space.M)
            {
                _challengesProgress.Centered(),
                _progressFill,
                new DailyChallengesChest(_manager, Strings, OpenChest).Gap(top: Space.M),
                new Element().Grows(),
                new Row(Space.S) { Symbol.TimerOutline.Icon(20, Palette.Mist), _remainingTime }.Packs(Align.Center, Justify.Center),
            }
        );
        ShowProgress();
        var list = new ScrollView { new DailyChallengesViewer(_manager, Strings, isSmall: false) };
        return Page("CHALLENGES", new Row(Space.L) { list.Grows(), aside.Pad(Space.L).Wide(340) }).Frosted();
    }

    protected override void OnFrame()
    {
        if (!IsOpen || Time.RealNow < _nextLook)
            return;
        _nextLook = Time.RealNow + 0.25f;
        ShowProgress();
    }

    private void ShowProgress()
    {
        var challenges = _manager.CurrentChallenges;
        // Ready counts as done, so collecting a reward doesn't move the figure: one Ready, one
        // Claimed and one InProgress give 2/3.
        int done = challenges.Count(challenge => challenge.State != DailyChallengeClaimState.InProgress);
        _challengesProgress.Text = $"{done}/{challenges.Count}";
        // With no challenges the division would be 0/0, which is NaN for a float.
        _progressFill.Set(challenges.Count == 0 ? 0 : done / (float)challenges.Count);
        // Counts to the next local midnight: at 22:30 it is 1.5 hours, passed on as 5400 seconds.
        var left = TimeSpan.FromDays(1) - _time.LocalNow.TimeOfDay;
        _remainingTime.Text = Text("CHALLENGES_TIME_LEFT", TimeFormatter.Duration(left.TotalSeconds));
    }

    private void OpenChest()
    {
        _treasure.Open();
        // The next frame then refreshes the figures without waiting out the quarter second.
        _nextLook = 0;
    }
}
