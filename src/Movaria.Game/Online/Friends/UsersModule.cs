using Movaria.Game.Online.Accounts;
using Movaria.Game.Online.Watching;

namespace Movaria.Game.Online.Friends;

public sealed class UsersSettings
{
    /// <summary>Seconds after which a shown user is looked at again.</summary>
    public float UpdateOnlineStatusTimespan { get; init; } = 10;

    /// <summary>Seconds that a sign of life lasts: twice as long as the next one takes.</summary>
    public float LastOnlineTimespan { get; init; } = 20;

    public bool IsOnline(long now, long lastOnlineTime) => now - lastOnlineTime < (long)LastOnlineTimespan * 1000;
}

/// <summary>Tells when somebody was online last.</summary>
public sealed class UsersModule(ILoginModule loginModule) : ModuleLoginHandler(loginModule)
{
    public override async Task Initialize(SocialModule socialModule)
    {
        await base.Initialize(socialModule);
        SetupLoginListeners();
        SetInitialized();
    }

    /// <summary>Belongs to the caller. Null before the online services have begun.</summary>
    public DataListener? GetOnlineTimeListener(string userId) => SocialModule?.GetDataListener(LoginConstants.OnlineTime(userId));
}
