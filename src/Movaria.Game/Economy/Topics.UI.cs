/*
 * Carries the start and end points of the flight, for money or for coins.
 */
namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>Money that flies to its counter.</summary>
    public static partial class UI
    {
        public static readonly Topic<(Vector3 From, Vector3 To)> PLAY_MONEY = new("playMoney");
        /// <summary>
        /// Has the same topic name as PLAY_MONEY and differs in its payload, which adds a size.
        /// </summary>
        public static readonly Topic<(Vector3 From, Vector3 To, Vector2 Size)> PLAY_MONEY_SIZED = new("playMoney");
        public static readonly Topic<(Vector3 From, Vector3 To)> PLAY_COINS = new("playCoins");
    }
}
