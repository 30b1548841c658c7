using Movaria.Game.Online.Accounts;
using Movaria.Game.Online.Watching;
using Movaria.Game.States;
using Movaria.Services.Requests;

namespace Movaria.Game.Online.Friends;

/// <summary>A message that a friend's game has sent. The two records in it are JSON texts.</summary>
public sealed record PushNotificationData(string? PushType, string? UserData, string? PushData);

/// <summary>Hears messages for the signed-in user while the game runs. They are kept nowhere.</summary>
public class PushNotificationsModule(ILoginModule loginModule, Log log) : ModuleLoginHandler(loginModule)
{
    private readonly ValueChanged<PushNotificationData> _received = new();
    private DataListener? _messages;

    public event Action<PushNotificationData>? OnNotificationReceived;

    public override string ModuleName => "PushNotificationsModule";

    public override async Task Initialize(SocialModule socialModule)
    {
        await base.Initialize(socialModule);
        _received.OnValueChanged += message =>
        {
            if (message is not null)
                OnNotificationReceived?.Invoke(message);
        };
        SetupLoginListeners();
        SetInitialized();
    }

    protected override Task ResetLoginData()
    {
        _messages?.ResetListeners();
        return Task.CompletedTask;
    }

    protected override async Task SetUserData(UserData? userData)
    {
        if (userData is null || SocialModule is not { } root)
            return;
        bool isNew = _messages is null;
        _messages = root.UpdateDataListener(_messages, $"push/{userData.UserId}/message");
        if (isNew)
            _messages.AddListener(_received);
        try
        {
            // Says that this user's game takes messages; here they come over the same way as everything else.
            await root.RootDatabaseReference.Child($"push_notifications/tokens/{userData.UserId}").SetValue("game");
        }
        catch (Services.CallFailed e)
        {
            log.Warning($"[{ModuleName}] {e.Message}");
        }
    }
}

/// <summary>The game's own: a newcomer isn't disturbed in his first session.</summary>
public sealed class GameMessages(ILoginModule loginModule, GameSessionInfo session, Log log) : PushNotificationsModule(loginModule, log)
{
    public override Task Initialize(SocialModule socialModule) => session.FirstGameSession ? Task.CompletedTask : base.Initialize(socialModule);
}
