using Movaria.Game.Audio;
using Movaria.Game.Economy;

namespace Movaria.Game.Menus.Sequences;

/// <summary>
/// Offers to double what a drive has just paid, for a commercial. The player has nine seconds to say so; the offer closes
/// once, and pays once.
/// </summary>
public sealed class DoubleRewardOffer : Component
{
    private const float OfferSeconds = 9,
        CountedSeconds = 10;

    [Inject]
    internal IRewardedVideo? Videos;

    [Inject]
    private UiRoot _root;

    [Inject]
    private Strings _strings;

    private Label _amount = null!;
    private ProgressBar _timer = null!;
    private Button _yesButton = null!,
        _noButton = null!;
    private Routine? _offer;
    private Guid _ticker;
    private bool _isWatching;
    private Action _pay = null!,
        _onClosed = null!;
    private CancellationToken _until;

    public required MissionCompleteAnimator Animator { get; init; }

    public bool Ticks { get; init; } = true;

    /// <summary>Whether there is a commercial to watch. Without one the player isn't kept waiting.</summary>
    public bool IsPossible => Videos?.IsLoaded == true;

    public bool IsOpen => _offer is not null;

    public Panel Build()
    {
        _amount = new Label("", TypeScale.Figure).Named("OfferSeconds");
        _timer = new ProgressBar(1, Palette.Amber);
        _yesButton = new Button(_strings.Get("RACE_DOUBLE_YES"), ButtonKind.Primary).Named("DoubleReward").OnClick(() => WatchForDouble().Forget());
        _noButton = new Button(_strings.Get("RACE_DOUBLE_NO"), ButtonKind.Quiet).Named("NoDouble").OnClick(Close);
        // Low enough for the foot of a result, which stays readable.
        var question = new Row(Space.M)
        {
            _amount,
            new Label(_strings.Get("RACE_DOUBLE"), TypeScale.Subheading).Wraps(2).Grows(),
            _noButton,
            _yesButton,
        };
        return new Panel(PanelLook.Solid) { Tint = Palette.Ink.WithAlpha(240) }
            .Holding(new Column(Space.S) { question.Packs(Align.Center), _timer })
            .Pad(Space.L, Space.S)
            .Wide(760);
    }

    /// <param name="pay">Only for a commercial that was watched to its end.</param>
    /// <param name="until">What is watched later than that pays nothing.</param>
    public void Open(Action pay, Action onClosed, CancellationToken until)
    {
        (_pay, _onClosed, _until, _isWatching) = (pay, onClosed, until, false);
        _yesButton.Enabled = IsPossible;
        // "No" has the focus, so that pressing Enter once too often doesn't start a commercial.
        Animator.PlayDoubleRewardSequence(() => _root.Focus.Give(_noButton));
        if (Ticks)
            _ticker = AudioManager.InstanceOrNull?.Play(AudioElementID.UI_TickingClock) ?? default;
        _offer = StartRoutine(CountDown());
        until.Register(() => Stop());
    }

    /// <summary>"No", "back", the end of the time and the reward may come together; only the first counts.</summary>
    public void Close()
    {
        if (Stop())
            Animator.PlayDoubleRewardSequence(_onClosed, reversed: true);
    }

    private IEnumerator<Wait> CountDown()
    {
        for (float passed = 0; passed < OfferSeconds; passed += _isWatching ? 0 : Time.RealDelta)
        {
            float share = passed / OfferSeconds;
            _amount.Text = $"{(int)(CountedSeconds - CountedSeconds * share)}";
            _timer.Set(1 - share, animated: false);
            yield return Wait.NextFrame();
        }

        Close();
    }

    private async Task WatchForDouble()
    {
        // The buttons can still be pressed while the offer goes away.
        if (_offer is null || !_yesButton.Enabled || Videos is null)
            return;

        // One press only; whoever leaves the commercial early is left with "no" and the rest of his time.
        (_isWatching, _yesButton.Enabled) = (true, false);
        AudioManager.InstanceOrNull?.Stop(_ticker);
        // The commercial may outlast the panel: what it earns belongs to this drive.
        var (pay, until) = (_pay, _until);
        bool hasEarned = await Videos.Show();
        if (until.IsCancellationRequested)
            return;

        _isWatching = false;
        if (!hasEarned)
        {
            _root.Focus.Give(_noButton);
            return;
        }

        pay();
        Close();
    }

    private bool Stop()
    {
        if (_offer is not { } offer)
            return false;

        _offer = null;
        offer.Stop();
        AudioManager.InstanceOrNull?.Stop(_ticker);
        return true;
    }
}
