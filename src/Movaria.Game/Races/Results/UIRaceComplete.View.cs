using Movaria.Game.Menus.Parts;
using Movaria.Game.Menus.Sequences;
using Movaria.Game.States;
using Movaria.Game.Texts;

namespace Movaria.Game.Races.Results;

// The view, and the moves that bring it in.
public sealed partial class UIRaceComplete
{
    private UIMoneyAndCoins _moneyAndCoins = null!;
    private Label _moneyText = null!;
    private Button _onward = null!;

    protected override Element Build()
    {
        _moneyAndCoins = IsPresented ? new() : new(Configuration.MoneyOnLevelStart, Configuration.CoinsOnLevelStart);
        var (shade, frost, headline) = (new Shade(ShadeSide.Top, 0.42f, 220), Frost(), Headline(TrackName, Text("RACE_FINISH"), Palette.Signal));
        var time = new UIFinalTime().SetFinalTime(Race.GetTotalRaceTime(), Race.GetCachedStarsResult(), animated: !IsPresented);
        var (laps, reward, offer, buttons) = (Laps(), Reward(), DoubleReward.Build(), Buttons());
        _animator.FirstSequence =
        [
            new(
                SequencedAnimation.Enter(shade, 0, 0),
                SequencedAnimation.Enter(headline, -80, 0),
                SequencedAnimation.Enter(time, -40, 0, 0.2f),
                SequencedAnimation.Pause(FinishShot.Seconds)
            ),
            new(SequencedAnimation.Enter(frost, 0, 0), SequencedAnimation.Enter(laps, 0, 40), SequencedAnimation.Enter(reward, 0, 40, 0.1f)),
        ];
        _animator.DoubleRewardSequence = [new(SequencedAnimation.Enter(offer, 40, 0))];
        _animator.ButtonsSequence = [new(SequencedAnimation.Enter(buttons, 0, 24))];
        // The view may also be built anew, in another language or after the licence.
        if (!DoubleReward.IsOpen)
            MissionCompleteAnimator.SetAnimationProgress(_animator.DoubleRewardSequence, reversed: false);

        return new Element
        {
            shade,
            frost,
            headline,
            _moneyAndCoins.High(32).Pin(Anchor.TopRight, right: Space.Page, top: 32),
            time.Pin(Anchor.TopLeft, left: Space.Page, top: 196),
            new Row(Space.M) { laps.Grows(), reward.Grows() }.Pin(Anchor.Fill, left: Space.Page, top: 300, right: Space.Page, bottom: 112),
            offer.Pin(Anchor.BottomRight, right: Space.Page, bottom: 24),
            buttons.Pin(Anchor.BottomEdge, left: Space.Page - 10, right: Space.Page, bottom: 40),
        };
    }

    private static Panel Card(params ReadOnlySpan<Element?> content) =>
        new Panel(PanelLook.Solid) { Tint = Palette.Ink.WithAlpha(150) }
            .Holding(new Column(Space.S).Holding(content))
            .Pad(Space.L, 20);

    private string MoneyText => NumberFormatter.Format(Race.GetCachedTotalMoney());

    private Panel Laps() =>
        Card([
            new Label(Text("RACE_LAPS"), TypeScale.Heading).Gap(bottom: Space.Xs),
            .. LapRows(),
            Race.IsRecord ? new Label(Text("RACE_NEW_RECORD"), TypeScale.BodyStrong, Palette.Signal).Named("NewRecord").Gap(top: Space.S) : null,
        ]);

    private Panel Reward()
    {
        _moneyText = new Label(MoneyText, TypeScale.FigureMedium, CurrencyLook.Money.Color).Named("Profit");
        var car = new Picture(null).High(150);
        if (LevelManager.Instance.PlayerCar is { } driven)
            _carIcons.GetDrivenIcon(driven.Design.Id, icon => car.Image = icon);
        var total = new Row(10) { new Label(Text("RESULT_REWARD"), TypeScale.Heading).Grows(), CurrencyLook.Money.Icon(30), _moneyText };
        return Card(car, new Element().Grows(), new Divider(), total.Packs(Align.Center));
    }

    private Row Buttons()
    {
        _onward = new Button(Text("RACE_NEXT"), ButtonKind.Primary, Symbol.ArrowRightBold).Named("NextMission").OnClick(NextMission);
        return new Row(Space.M)
        {
            new Button(Text("GARAGE"), ButtonKind.Quiet, Symbol.GarageVariant).Named("MainMenu").OnClick(LoadMainMenu),
            new Element().Grows(),
            new Button(Text("RESULT_AGAIN"), icon: Symbol.Restart).Named("RestartMission").OnClick(RestartMission),
            _onward,
        };
    }
}
