namespace Movaria.Sample.Login;

/// <summary>Where a user can have an identity. A sign-in handler goes by the name of its provider.</summary>
public enum ProviderType
{
    None = 0,
    WebAccount = 1,
    DeviceAccount = 2,
    Messages = 3,
    CodeHosting = 4,
    SocialNetwork = 5,
}
