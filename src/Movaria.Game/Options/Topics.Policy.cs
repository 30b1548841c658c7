namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>What the player has agreed to.</summary>
    public static class Policy
    {
        public static readonly Topic PRIVACY_ACCEPTED = new("PrivacyAccepted");

        /// <summary>In years.</summary>
        public static readonly Topic<int> AGE_CONFIRMED = new("AgeConfirmed");
    }
}
