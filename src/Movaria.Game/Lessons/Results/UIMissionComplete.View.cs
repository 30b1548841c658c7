using Movaria.Game.Lessons.Career;
using Movaria.Game.Lessons.Choosing;
using Movaria.Game.Lessons.Cutscenes;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Menus.Sequences;

namespace Movaria.Game.Lessons.Results;

// The view, and the moves that bring it in.
public sealed partial class UIMissionComplete
{
    private UIMoneyAndCoins _moneyAndCoins = null!;
    private RewardCard _reward = null!;
    private Button _onward = null!;
    private UIMissionCard? _nextCard;

    protected override Element Build()
    {
        var (result, progress) = (MissionManager.Instance.GetMissionCompleteData(), ProgressionMissionManager.Instance);
        _moneyAndCoins = IsPresented ? new() : new(Configuration.MoneyOnLevelStart, Configuration.CoinsOnLevelStart);
        _moneyAndCoins.AddCounter(CurrencyLook.Stars, progress.GetTotalStars, IsPresented ? null : Configuration.StarsOnLevelStart);
        _reward = new RewardCard(result, Configuration.StarsOnLevelStart, progress.GetTotalStars(), Strings);
        if (MissionManager.Instance.IsDoubled)
            _reward.ShowDoubled();
        _nextCard = Lesson(ahead: 1) is { } next ? new UIMissionCard(next, Strings) { Inert = true } : null;

        var (shade, frost) = (new Shade(ShadeSide.Top, 0.42f, 220), Frost());
        var headline = Headline("RESULT_PASSED", Palette.Signal);
        var report = new DriveReport(Text("RESULT_REPORT"), MissionManager.Instance, Strings);
        var route = new DrivenRoute(World, Configuration.Mission, Strings);
        var upNext = new Column(6) { new Label(Text("RESULT_UP_NEXT"), TypeScale.Label, Palette.Mist), _nextCard };
        upNext.Visible = _nextCard is not null;
        var (buttons, offer) = (Buttons(), _doubleReward.Build());
        _animator.FirstSequence =
        [
            new(SequencedAnimation.Enter(shade, 0, 0), SequencedAnimation.Enter(headline, -80, 0), SequencedAnimation.Pause(ClosingShot.Seconds)),
            new(
                SequencedAnimation.Enter(frost, 0, 0),
                SequencedAnimation.Enter(report, 0, 40, 0.15f),
                SequencedAnimation.Enter(route, 0, 40, 0.05f),
                SequencedAnimation.Enter(_reward, 0, 40, 0.25f),
                _reward.CountUp(0.5f)
            ),
        ];
        _animator.DoubleRewardSequence = [new(SequencedAnimation.Enter(offer, 40, 0))];
        _animator.MissionSelectSequence = [new(SequencedAnimation.Enter(upNext, 40, 0))];
        _animator.ButtonsSequence = [new(SequencedAnimation.Enter(buttons, 0, 24))];

        // The view may also be built anew, in another language or after the licence.
        if (!_doubleReward.IsOpen)
            MissionCompleteAnimator.SetAnimationProgress(_animator.DoubleRewardSequence, reversed: false);

        return new Element
        {
            shade,
            frost,
            headline,
            _moneyAndCoins.High(32).Pin(Anchor.TopRight, right: Space.Page, top: 32),
            new Stars(result.DisplayStars, 80, animated: !IsPresented).Pin(Anchor.TopRight, right: Space.Page - 10, top: 82),
            new Row(Space.M) { route.Grows(0.76f), report.Grows(1.42f), new Column(12) { _reward.Grows(), upNext }.Grows() }.Pin(
                Anchor.Fill,
                left: Space.Page,
                top: 184,
                right: Space.Page,
                bottom: 112
            ),
            offer.Pin(Anchor.BottomRight, right: Space.Page, bottom: 24),
            buttons.Pin(Anchor.BottomEdge, left: Space.Page - 10, right: Space.Page, bottom: 40),
        };
    }

    // After the exam there is no next lesson, and the garage is the way on.
    private Row Buttons()
    {
        var garage = new Button(Text("GARAGE"), ButtonKind.Quiet, Symbol.GarageVariant).Named("MainMenu").OnClick(LoadMainMenu);
        _onward = _nextCard is null
            ? garage.With(button => button.Kind = ButtonKind.Primary)
            : new Button(Text("RESULT_NEXT"), ButtonKind.Primary, Symbol.ArrowRightBold).Named("NextMission").OnClick(GoOn);
        return new Row(Space.M)
        {
            _onward == garage ? null : garage,
            new Button(Text("MISSIONS"), ButtonKind.Quiet, Symbol.School).Named("MissionList").OnClick(OpenMissionList),
            new Element().Grows(),
            new Button(Text("RESULT_AGAIN"), icon: Symbol.Restart).Named("RestartMission").OnClick(RestartMission),
            _onward,
        };
    }
}
