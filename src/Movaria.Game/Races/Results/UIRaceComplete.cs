using Movaria.Game.Audio;
using Movaria.Game.Garage.Carousel;
using Movaria.Game.Menus.Money;
using Movaria.Game.Menus.Sequences;
using Movaria.Game.Online;

namespace Movaria.Game.Races.Results;

/// <summary>
/// Presents a finished race and leads on. It pays as soon as it opens, so that whoever leaves early has lost nothing; a film
/// may double that. This part is the order of events, the other one the view.
/// </summary>
public sealed partial class UIRaceComplete : RacePanel
{
    [Inject]
    private DefaultCarIcons _carIcons;

    private MissionCompleteAnimator _animator = null!;

    internal DoubleRewardOffer DoubleReward { get; private set; } = null!;

    public void Show()
    {
        if (IsOpen)
            return;

        IsPresented = false;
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
        if (IsPresented)
            LoadMainMenu();
        else
            DoubleReward.Close();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _animator = Object.Add(new MissionCompleteAnimator());
        DoubleReward = Object.Add(new DoubleRewardOffer { Animator = _animator, Ticks = false });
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
        if (DoubleReward.IsPossible && Race.GetCachedTotalMoney() > 0)
            DoubleReward.Open(GiveDoubleReward, ShowButtons, UntilClosed);
        else
            ShowButtons();
    }

    private void GiveDoubleReward()
    {
        if (Race.IsDestroyed)
            return;
        Race.GiveDoubleReward();
        _moneyText.Text = MoneyText;
        PlayMoney();
    }

    private void ShowButtons() =>
        _animator.PlayButtonsSequence(() =>
        {
            IsPresented = true;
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
