using Movaria.Game.Audio;
using Movaria.Game.Core;
using Movaria.Game.Economy;
using Movaria.Game.Garage.Carousel;
using Movaria.Game.Menus.Money;
using Movaria.Game.Menus.Sequences;
using Movaria.Game.Online;
using Movaria.Game.States;

namespace Movaria.Game.Races.Results;

/// <summary>
/// Presents a finished race and leads on. It pays as soon as it opens, so that whoever leaves early has lost nothing; a film
/// may double that. This part is the order of events, the other one the view.
/// </summary>
public sealed partial class UIRaceComplete : RacePanel
{
    private const float OfferSeconds = 9,
        CountedSeconds = 10;

    [Inject]
    private DefaultCarIcons _carIcons;

    [Inject]
    internal IRewardedVideo? Videos;

    private MissionCompleteAnimator _animator = null!;
    private Routine? _offer;
    private bool _isPresented,
        _doubleRewardShown;

    public void Show()
    {
        if (IsOpen)
            return;

        (_isPresented, _doubleRewardShown) = (false, false);
        Publish(Topics.Racing.LOG_RACE_COMPLETE);
        Open();
        _moneyAndCoins.CanUpdate = false;
        _animator.PlayInitialSequence(OpenOffer);
        AnalyticsEventsHandler.LogLevelEndEvent("0", AnalyticsKeywords.Progression.EndType.FINISHED);
    }

    public override void RestartMission()
    {
        AnalyticsEventsHandler.LogLevelRestartEvent(AnalyticsKeywords.Progression.RestartMoment.END);
        base.RestartMission();
    }

    public override void OnBackPressed()
    {
        if (_isPresented)
            LoadMainMenu();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _animator = Object.Add(new MissionCompleteAnimator());
        Listen(Topics.Racing.RACE_COMPLETED_SHOW, Show);
    }

    protected override void OnOpen()
    {
        base.OnOpen();
        AudioManager.InstanceOrNull?.MuteDrive(UntilClosed);
        if (Race.GetCachedStarsResult() > 0)
            AudioManager.InstanceOrNull?.Play(AudioElementID.UI_Congrats);
    }

    private void OpenOffer()
    {
        PlayMoney();
        if (Videos is null || Race.GetCachedTotalMoney() == 0)
        {
            ShowButtons();
            return;
        }

        _yesButton.Enabled = Videos.IsLoaded;
        _animator.PlayDoubleRewardSequence(reversed: false, () => Root.Focus.Give(_yesButton.Enabled ? _yesButton : _noButton));
        _offer = StartRoutine(CountDownOffer());
    }

    private IEnumerator<Wait> CountDownOffer()
    {
        for (float passed = 0; passed < OfferSeconds; passed += Time.RealDelta)
        {
            float share = passed / OfferSeconds;
            _amount.Text = $"{(int)(CountedSeconds - CountedSeconds * share)}";
            _timer.Set(1 - share, animated: false);
            yield return Wait.NextFrame();
        }

        _offer = null;
        HideOffer();
    }

    private async Task WatchForDouble()
    {
        // The buttons can still be pressed while the offer goes away.
        if (_offer is null || _doubleRewardShown || Videos is null)
            return;

        _doubleRewardShown = true;
        // The film may outlast the offer, and even the panel: what it earns belongs to this race.
        var opening = UntilClosed;
        if (!await Videos.Show() || opening.IsCancellationRequested || Race.IsDestroyed)
            return;

        Race.GiveDoubleReward();
        _moneyText.Text = MoneyText;
        PlayMoney();
        CloseOffer();
    }

    /// <summary>"No", the end of the time and the reward may come together; only the first counts.</summary>
    private void CloseOffer()
    {
        if (_offer is not { } offer)
            return;

        _offer = null;
        offer.Stop();
        HideOffer();
    }

    private void HideOffer() => _animator.PlayDoubleRewardSequence(reversed: true, ShowButtons);

    private void ShowButtons() =>
        _animator.PlayButtonsSequence(() =>
        {
            _isPresented = true;
            if (IsOpen)
                Root.Focus.Give(_onward);
        });

    private void PlayMoney()
    {
        _moneyAndCoins.CanUpdate = true;
        if (Race.GetCachedTotalMoney() > 0)
            Publish(Topics.UI.PLAY_MONEY, (MoneyEffectManager.CentreOf(_moneyText), MoneyEffectManager.CentreOf(_moneyAndCoins.Money)));
    }
}
