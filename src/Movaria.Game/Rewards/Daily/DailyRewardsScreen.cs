using Movaria.Game.Audio;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Money;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Texts;

namespace Movaria.Game.Rewards.Daily;

/// <summary>The calendar of rewards. The active day can be claimed here, or shows when it will be due.</summary>
public sealed class DailyRewardsScreen : BaseScreen
{
    private const int DaysInRow = 7;

    private DailyRewardsManager _manager = null!;
    private Button _claimButton = null!;
    private Element? _active;
    private int _shownSecond;

    public override Enum[] OpenedBy => World.Find<DailyRewardsManager>()?.Days.Count > 0 ? [MainMenuScreen.Action.DailyRewards] : [];

    /// <summary>Lets what has been paid fly to the top bar.</summary>
    internal static void LetFly(DailyRewardData reward, Element from)
    {
        if (!reward.IsCar)
            MoneyEffectManager.LetFly(reward.Currency, from);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _manager = World.Find<DailyRewardsManager>()!;
    }

    protected override Element Build()
    {
        int active = _manager.CurrentActiveRewardIndex;
        var days = Grid.Tiles(DaysInRow, Space.M);
        foreach (var (index, reward) in _manager.Days.Index())
        {
            var state =
                index < active ? DailyRewardState.Claimed
                : index == active ? DailyRewardState.Active
                : DailyRewardState.Inactive;
            var day = new DailyReward(reward, index, state, Strings).High(180);
            days.Add(day);
            if (index == active)
                _active = day;
        }

        _claimButton = new Button("", ButtonKind.Primary, Symbol.Gift).Named("ClaimDailyReward").OnClick(Claim);
        _shownSecond = -1;
        ShowTime();
        return Page(
                "DAILY_REWARDS",
                new Column(Space.L)
                {
                    new Label(Text("DAILY_REWARDS_NOTE"), TypeScale.Body, Palette.Mist).Wraps(),
                    days,
                    // Above the place where rewards are announced.
                    Focused(_claimButton).Wide(360).High(60).Aligned(Align.Center),
                }
            )
            .Frosted();
    }

    protected override void OnFrame()
    {
        if (IsOpen)
            ShowTime();
    }

    private void ShowTime()
    {
        bool isReady = _manager.DailyRewardReady;
        int second = isReady ? 0 : (int)Math.Ceiling(_manager.TimeLeft.TotalSeconds);
        if (second == _shownSecond)
            return;

        _shownSecond = second;
        // On a dimmed bright button nobody could read the time.
        (_claimButton.Enabled, _claimButton.Kind) = (isReady, isReady ? ButtonKind.Primary : ButtonKind.Secondary);
        _claimButton.Text = isReady ? Text("CHALLENGE_CLAIM") : TimeFormatter.Duration(second);
        // The reward has become ready while the player was looking at it. The button was disabled until now, so it didn't
        // have the focus.
        if (isReady && _claimButton.Root is not null)
            TakeFocus();
    }

    private void Claim()
    {
        if (_manager.ClaimRewards() is not { } reward)
            return;
        AudioManager.InstanceOrNull?.Play(AudioElementID.UI_Win);
        LetFly(reward, _active!);
        Rebuild();
    }
}
