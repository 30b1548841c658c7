namespace Movaria.Game.Online.Accounts;

/// <summary>Where a player can have an identity. A sign-in handler goes by the name of its provider.</summary>
public enum ProviderType
{
    None = 0,
    WebAccount = 1,

    /// <summary>The game services of the system that the game runs on.</summary>
    GameServices = 2,
    DeviceAccount = 3,
    DeviceGames = 4,
    Messages = 5,
    CodeHosting = 6,
    SocialNetwork = 7,
}
