/*
 * The menu line that leads to the challenges, with a mark whose condition holds while a living
 * manager has a challenge or the chest ready to collect.
 */
using Movaria.Game.Menus.Parts;
using Movaria.Game.Menus.Screens;

namespace Movaria.Game.Rewards.Challenges.Views;

internal sealed class ChallengesLine() : MenuLine(MenuPlace.Challenges, MainMenuScreen.Action.Challenges, "CHALLENGES_SHORT", Symbol.Target)
{
    public override Element Mark()
    {
        var manager = GameHost.Current.World.Find<DailyChallengesManager>();
        return new AttentionMark("UnclaimedChallenge", () =>
            manager.Alive is { } challenges && (challenges.HasUnclaimedChallenge() || challenges.DailyChestState == DailyChallengeClaimState.Ready)
        );
    }
}
