using Movaria.Game.Rewards.Rating;

namespace Movaria.Game;

public static partial class Topics
{
    public static class Rating
    {
        /// <summary>The answer to the question for a rating, and how often it had been answered before.</summary>
        public static readonly Topic<(RateUsIntent Intent, int DisplayCount)> RATING_INTENT = new("RatingIntent");
    }
}
