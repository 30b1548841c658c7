using Movaria.Game.Audio;
using Movaria.Game.Lessons.Choosing;
using Movaria.Game.Loading;
using Movaria.Game.Menus.Money;
using Movaria.Game.Menus.Sequences;
using Movaria.Game.Online;
using Movaria.Game.Saving;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Results;

/// <summary>
/// Presents a passed lesson, which has been paid and saved by now, and leads on. This part is the order of events,
/// the other one the view.
/// </summary>
public sealed partial class UIMissionComplete : LessonPanel, IMissionCompleteScreen
{
    private const float UnlockNextMissionAnimationDuration = 2;

    [Inject]
    private PersistentDataManager _saves;

    private MissionCompleteAnimator _animator = null!;
    private DoubleRewardOffer _doubleReward = null!;
    private bool _hasUnlockedNext;

    public required CarTierPanel CarTierPanel { get; init; }

    public required UIDriversLicense DriverLicensePopup { get; init; }

    public required MissionListPanel MissionList { get; init; }

    public required VoucherPopup VoucherPopup { get; init; }

    public required NextMissionCustomCarPopup CustomCarPopup { get; init; }

    public void Show()
    {
        if (IsOpen)
            return;

        IsPresented = false;
        _hasUnlockedNext = Lesson(ahead: 1) is { MissionState: MissionState.Unlocked } && LevelManager.Instance.IsFirstComplete();
        Open();
        _moneyAndCoins.CanUpdate = false;
        if (_hasUnlockedNext)
            _nextCard?.PrepareGraphicsForUnlockAnimation();
        _animator.PlayInitialSequence(OpenOffer);
    }

    public void RestartMission()
    {
        // A car that was lent for the first time is gone now.
        if (SceneLoaderManager.IsRunning || !CarTierPanel.Admits(GameStateManager.Instance.Plan))
            return;

        Leave(() =>
        {
            Log.Info($"Restarting mission {Configuration.Mission}");
            AnalyticsEventsHandler.LogLevelRestartEvent(AnalyticsKeywords.Progression.RestartMoment.END);
            GameStateManager.Mode!.Restart().Forget();
        });
    }

    public void NextMission()
    {
        // Lessons whose files are damaged are passed over.
        int next = Lesson(ahead: 1)?.Mission.Place ?? Configuration.Mission + 1;
        if (SceneLoaderManager.IsRunning || !CarTierPanel.Admits(GameStateManager.Instance.Plan with { Mission = next }))
            return;

        Leave(() =>
        {
            LevelManager.Instance.SetMission(next - 1);
            SceneLoaderManager.HotReloadNextMission().Forget();
        });
    }

    public override void OnBackPressed()
    {
        if (IsPresented)
            LoadMainMenu();
        else
            _doubleReward.Close();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _animator = Object.Add(new MissionCompleteAnimator());
        _doubleReward = Object.Add(new DoubleRewardOffer { Animator = _animator });
        DriverLicensePopup.Closed += OnLicenceClosed;
        VoucherPopup.Closed += PlayMissionList;
    }

    protected override void OnOpen()
    {
        base.OnOpen();
        AudioManager.InstanceOrNull?.MuteDrive(UntilClosed);
        AudioManager.InstanceOrNull?.Play(AudioElementID.UI_Congrats);
    }

    /// <summary>An exam has its licence, and doubles nothing.</summary>
    private void OpenOffer()
    {
        var earned = MissionManager.Instance.GetMissionCompleteData();
        if (_doubleReward.IsPossible && !MissionUtils.IsExam && earned.Profit + earned.Coins > 0)
            _doubleReward.Open(GiveDoubleReward, ShowMissionList, UntilClosed);
        else
            ShowMissionList();
    }

    private void GiveDoubleReward()
    {
        MissionManager.Instance.AddCreditsToEconomy(isDoubleReward: true);
        _saves.SaveData();
        _reward.ShowDoubled();
    }

    private void ShowMissionList()
    {
        if (MissionManager.Instance.HasReceivedVoucher)
            VoucherPopup.Open();
        else
            PlayMissionList();
    }

    private void PlayMissionList() => _animator.PlaySelectMissionSequence(OnMissionListShown);

    private void GoOn()
    {
        if (Lesson(ahead: 1) is { IsSpecialCar: true })
            CustomCarPopup.Open();
        else
            NextMission();
    }

    private void OnMissionListShown()
    {
        if (!IsOpen)
            return;

        if (MissionManager.PaysPrize)
        {
            DriverLicensePopup.Show();
            StepAside(DriverLicensePopup.UntilClosed);
            return;
        }

        PlayMoney();
        if (_hasUnlockedNext)
            _nextCard?.PlayUnlockAnimation();
        Invoke(ShowButtons, _hasUnlockedNext ? UnlockNextMissionAnimationDuration : 0, realTime: true);
    }

    private void OnLicenceClosed()
    {
        ShowButtons();
        // The view has just been built anew, and has no places yet.
        Invoke(PlayMoney, Tempo.Quick.Seconds, realTime: true);
    }

    private void PlayMoney()
    {
        if (!IsOpen)
            return;

        _moneyAndCoins.CanUpdate = true;
        var start = MoneyEffectManager.CentreOf(_reward);
        Publish(Topics.UI.PLAY_MONEY, (start, MoneyEffectManager.CentreOf(_moneyAndCoins.Money)));
        if (MissionManager.Instance.GetMissionCompleteData().Coins > 0)
            Publish(Topics.UI.PLAY_COINS, (start, MoneyEffectManager.CentreOf(_moneyAndCoins.Coins)));
    }

    private void ShowButtons() =>
        _animator.PlayButtonsSequence(() =>
        {
            IsPresented = true;
            if (IsOpen)
                Root.Focus.Give(_onward);
        });

    private void OpenMissionList()
    {
        MissionList.Open();
        StepAside(MissionList.UntilClosed);
    }
}
