namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>What the player has agreed to.</summary>
    public static class Policy
    {
        public static readonly Topic PRIVACY_ACCEPTED = new("PrivacyAccepted");
        public static readonly Topic AGE_CONFIRMED = new("AgeConfirmed");
    }
}
