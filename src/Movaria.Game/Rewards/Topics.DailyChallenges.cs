/*
 * Lets listeners tell a daily challenge that has been completed from one whose reward has also
 * been paid out.
 */
using Movaria.Game.Rewards.Challenges;

namespace Movaria.Game;

public static partial class Topics
{
    public static class DailyChallenges
    {
        public static readonly Topic<IDailyChallenge> CHALLENGE_COMPLETED = new("challengeCompleted");

        /// <summary>Its reward has been paid.</summary>
        public static readonly Topic<IDailyChallenge> CHALLENGE_CLAIMED = new("challengeClaimed");
    }
}
