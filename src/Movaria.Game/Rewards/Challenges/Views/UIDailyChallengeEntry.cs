/*
 * Shows one challenge with its task, progress, reward and claim button, in a wide or a small
 * layout. The constructor builds the parts once and ends with ShowState, which fills them from the
 * challenge. After attachment, Tick compares the challenge with what was last shown and calls
 * ShowState only when they differ. A press on a ready button goes to the claim action, and the new
 * state comes back by way of Tick.
 */
using Movaria.Game.Menus.Parts;
using Movaria.Game.Texts;

namespace Movaria.Game.Rewards.Challenges.Views;

/// <summary>A challenge of today: what is to do, how far the player is, and the reward to collect.</summary>
public sealed class UIDailyChallengeEntry : Element, ITicker
{
    private readonly Strings _strings;
    private readonly IDailyChallenge _challenge;
    private readonly Label _progress = new("", TypeScale.Small, Palette.Mist);
    private readonly ProgressBar _progressFill = new();
    /// <summary>
    /// ShowState tints it in both layouts, but only the wide one places it in the tree.
    /// </summary>
    private readonly Panel _sign = Plates.Banner(Palette.Veil);
    private readonly Icon _symbol;
    private readonly DailyChallengeMultiStateButton _button;
    /// <summary>
    /// Set only in the small layout, so null also tells ShowState that the layout is the wide one.
    /// </summary>
    private readonly Row? _smallBar;
    /// <summary>
    /// Null until the first ShowState, then the value and state that the parts now show.
    /// </summary>
    private (double Value, DailyChallengeClaimState State)? _shown;

    /// <param name="claim">Pays, and lets the money fly from the button.</param>
    /// <param name="isSmall">The button then takes the place of the bar when that is full.</param>
    public UIDailyChallengeEntry(IDailyChallenge challenge, Strings strings, Action<IDailyChallenge, Element> claim, bool isSmall)
    {
        (_challenge, _strings) = (challenge, strings);
        var task = challenge.Configuration;
        var look = CurrencyLook.Of(task.RewardType);
        string reward = NumberFormatter.Format(task.RewardAmount);
        _button = new DailyChallengeMultiStateButton { Name = $"Claim {task.Id}" };
        _button.AddCallback(DailyChallengeClaimState.Ready, () => claim(challenge, _button));
        if (isSmall)
        {
            _symbol = task.Symbol.Icon(20);
            _smallBar = new Row(Space.M) { _progressFill.Grows(), _progress }.Packs(Align.Center);
            var words = new Row(Space.S)
            {
                new Label(task.Description(strings), TypeScale.Body).Wraps().Grows(),
                look.Icon(16),
                new Label(reward, TypeScale.BodyStrong),
            };
            Add(new Row(12) { _symbol, new Column(Space.Xs) { words.Packs(Align.Center), _smallBar, _button.High(36) }.Grows() }.Packs(Align.Center));
        }
        else
        {
            _symbol = task.Symbol.Icon(34);
            var row = new Row(Space.L)
            {
                _sign.Holding(_symbol.Pin(Anchor.Center)).Size(70, 60),
                new Column(12)
                {
                    new Label(task.Description(strings), TypeScale.Subheading).Wraps(),
                    new Row(Space.M) { _progressFill.Grows(), _progress.Wide(100) }.Packs(Align.Center),
                }.Grows(),
                new Row(Space.S) { look.Icon(24), new Label(reward, TypeScale.Figure) }
                    .Packs(Align.Center)
                    .Wide(92),
                _button.Wide(190),
            };
            Add(
                new Panel(PanelLook.Solid) { Tint = Palette.Ink.WithAlpha(170) }
                    .Holding(row.Packs(Align.Center))
                    .Pad(Space.L, 26)
            );
        }

        ShowState();
    }

    /// <summary>It may go on while it is looked at.</summary>
    public bool Tick(float seconds)
    {
        // Both are compared, since progress can grow while the state stays InProgress, and a claim
        // can change the state while the value stays.
        if (_shown != (_challenge.CurrentValue, _challenge.State))
            ShowState();
        return Root is not null;
    }

    /// <summary>
    /// Root is null until the element is attached, so the constructor can't add the ticker.
    /// </summary>
    protected override void OnAttached() => Root!.AddTicker(this);

    private static string Figure(double value) => NumberFormatter.PrettyFormatValue((float)value);

    private void ShowState()
    {
        var (value, state) = (_challenge.CurrentValue, _challenge.State);
        _shown = (value, state);
        double target = _challenge.Configuration.Target;
        _progress.Text = _strings.Get("CHALLENGE_PROGRESS", Figure(value), Figure(target));
        _progressFill.Color = state == DailyChallengeClaimState.InProgress ? Palette.Signal : Palette.Go;
        // The first call comes from the constructor, before there is a Root, so the bar starts at
        // its value and only later changes are animated. A value of 30 for a target of 120 fills a
        // quarter.
        _progressFill.Set((float)(value / target), animated: Root is not null);
        _sign.Tint = state == DailyChallengeClaimState.Ready ? Palette.Signal : Palette.Paper.WithAlpha(20);
        // In the wide layout a ready symbol lies on the Signal tint of the sign and so turns to
        // Ink. The small layout has no sign, so there Ready falls through to Go, as Claimed does
        // in both.
        _symbol.Color = state switch
        {
            DailyChallengeClaimState.Ready when _smallBar is null => Palette.Ink,
            DailyChallengeClaimState.InProgress => Palette.Paper,
            _ => Palette.Go,
        };
        _button.Show(state);
        // In the small layout the bar gives way to the button as soon as the state is Ready, and
        // the button stays when it is Claimed. The wide layout keeps both in view.
        if (_smallBar is not null)
            (_smallBar.Visible, _button.Visible) = (state == DailyChallengeClaimState.InProgress, state != DailyChallengeClaimState.InProgress);
    }
}
