/*
 * The menu line for the daily rewards, with a mark whose condition holds while a living manager
 * says that a reward is due.
 */
using Movaria.Game.Menus.Parts;
using Movaria.Game.Menus.Screens;

namespace Movaria.Game.Rewards.Daily;

internal sealed class DailyRewardsLine() : MenuLine(MenuPlace.DailyRewards, MainMenuScreen.Action.DailyRewards, "DAILY_REWARDS", Symbol.Gift)
{
    public override Element Mark()
    {
        var manager = GameHost.Current.World.Find<DailyRewardsManager>();
        return new AttentionMark("UnclaimedDailyReward", () => manager.Alive?.DailyRewardReady == true);
    }
}
