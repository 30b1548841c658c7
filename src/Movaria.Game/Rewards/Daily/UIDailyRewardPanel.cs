/*
 * Offers the current daily reward in a popup and pays it out there. The notice decides whether
 * there is something to offer and passes the manager on to the panel, which builds the dialog. The
 * click handlers share the popup, its buttons and the sign of the reward, and the claim itself is
 * left to the manager, whose return value decides how the popup ends.
 */
using Movaria.Game.Audio;
using Movaria.Game.Menus.Popups;
using Movaria.Game.Menus.Screens;

namespace Movaria.Game.Rewards.Daily;

/// <summary>Offers the reward of the day on the main menu, once in a run.</summary>
internal sealed class DailyRewardNotice() : MenuNotice(NoticePlace.DailyReward)
{
    private bool _dailyRewardsOpened;

    public override Popup? Create(GameHost game, MainMenuScreen menu)
    {
        // As long as nothing is ready the flag stays unset, so a later call can still make the
        // offer.
        if (_dailyRewardsOpened || game.World.Find<DailyRewardsManager>() is not { DailyRewardReady: true } manager)
            return null;
        _dailyRewardsOpened = true;
        return UIDailyRewardPanel.Create(game, manager);
    }
}

internal static class UIDailyRewardPanel
{
    /// <summary>Seconds in which the money is seen to leave before the popup goes.</summary>
    private const float HideDelay = 1.5f;

    public static Popup Create(GameHost game, DailyRewardsManager manager)
    {
        var (root, strings) = (game.Get<UiRoot>(), game.Get<Strings>());
        var reward = manager.GetActiveRewardData()!;
        Button later = new Button(strings.Get("GARAGE_NOT_NOW")).Named("PopupNo"),
            claim = new Button(strings.Get("CHALLENGE_CLAIM"), ButtonKind.Primary, Symbol.Gift).Named("PopupYes");
        // The index counts from 0, so index 0 is shown as day 1.
        string day = strings.Get("DAILY_REWARD_DAY", manager.CurrentActiveRewardIndex + 1);
        var dialog = new Dialog(Symbol.Gift, day, strings.Get("DAILY_REWARD_READY"), later, claim);
        var sign = DailyReward.Sign(reward, 84);
        dialog.Body.Add(new Row(Space.L) { sign, DailyReward.Worth(reward, TypeScale.FigureLarge) }.Packs(Align.Center, Justify.Center));

        var popup = new Popup(dialog);
        later.Clicked += () => root.Popups.Withdraw(popup);
        claim.Clicked += () =>
        {
            // Comes before the claim, because the popup stays open for a while after money is
            // paid, and a further click must neither claim again nor close it early.
            later.Enabled = claim.Enabled = false;
            // Null (nothing was claimed) and a car both fail this pattern. Neither has money to
            // show leaving, so the popup goes at once.
            if (manager.ClaimRewards() is not { IsCar: false } paid)
            {
                root.Popups.Withdraw(popup);
                return;
            }

            AudioManager.InstanceOrNull?.Play(AudioElementID.UI_Win);
            DailyRewardsScreen.LetFly(paid, sign);
            dialog.After(HideDelay, _ => root.Popups.Withdraw(popup));
        };
        return popup;
    }
}
