namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>What the player earns.</summary>
    public static class Economy
    {
        public static readonly Topic<int> SOFT_CURRENCY_EARNED = new("softCurrencyEarned");
    }
}
