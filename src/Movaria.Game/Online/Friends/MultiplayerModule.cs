/*
 * Publishes a record at multiplayer/{user id} while the signed-in player is in a shared session.
 * JoinMultiplayer writes it whole, Update keeps its onlinetime fresh, and ExitMultiplayer takes it
 * away together with the invitations. The writes go through _record, which SetUserData fills at
 * login and ResetLoginData clears; without it the local state still changes, but nothing reaches
 * the database.
 */
using Movaria.Game.Online.Accounts;
using Movaria.Game.Online.Watching;
using Movaria.Game.Saving;
using Movaria.Services.Requests;
using CloudJson = Movaria.Services.Json;

namespace Movaria.Game.Online.Friends;

public sealed class MultiplayerSettings
{
    /// <summary>Seconds between two signs of life from a shared session.</summary>
    public float UpdateOnlineStatusTimespan { get; init; } = 10;
}

/// <summary>Tells friends that the player can be joined, as long as he is in a shared session.</summary>
public abstract class MultiplayerModule<TData>(
    ILoginModule loginModule,
    DeleteSentMultiplayerInvites.Request deleteSentMultiplayerInvites,
    InternetTime internetTime,
    MultiplayerSettings settings,
    Log log
) : ModuleLoginHandler(loginModule), IUpdatable
    where TData : MultiplayerData
{
    private DatabaseReference? _record;
    private TData? _current;
    private float _sinceSignOfLife;

    public event Action<bool>? OnOnlineStatusChanged;

    public override string ModuleName => "MultiplayerModule";

    public bool IsOnline { get; private set; }

    public override async Task Initialize(SocialModule socialModule)
    {
        await base.Initialize(socialModule);
        // ExitMultiplayer needs _record, which ResetLoginData sets to null, so leaving the session
        // is registered as a task to run ahead of the logout.
        LoginModule.PreLogoutTasks.Add(_ => IsOnline ? ExitMultiplayer() : Task.CompletedTask);
        SetupLoginListeners();
        SetInitialized();
    }

    /// <summary>
    /// IsOnline and the event change at once; the write isn't awaited, so the caller doesn't learn
    /// of its failure. Whatever Onlinetime the data brings is overwritten with the present time.
    /// </summary>
    public void JoinMultiplayer(TData data)
    {
        (_current, IsOnline) = (data, true);
        OnOnlineStatusChanged?.Invoke(true);
        data.Onlinetime = internetTime.UnixTimeMilliseconds;
        Write(record => record.SetValue(CloudJson.ToNode(data))).Forget();
    }

    /// <summary>Also withdraws the invitations into the session. Whoever isn't signed in has nothing to remove.</summary>
    public async Task ExitMultiplayer()
    {
        (_current, IsOnline, _sinceSignOfLife) = (null, false, 0);
        OnOnlineStatusChanged?.Invoke(false);
        if (_record is not { } record)
            return;
        await record.RemoveValue();
        // Puts back a record with nothing but a stamp of 0, so whoever listens to onlinetime gets
        // a value that lies decades in the past.
        await record.Child("onlinetime").SetValue(0);
        await DeleteSentMultiplayerInvites();
    }

    /// <summary>
    /// Throws if the response has failed, and ExitMultiplayer passes that on to its caller.
    /// </summary>
    public async Task<DeleteSentMultiplayerInvites.ResponseData> DeleteSentMultiplayerInvites()
    {
        var body = new UserRequestData { UserId = CurrentUserData?.UserId };
        var response = await deleteSentMultiplayerInvites.Call(body);
        return response.HasFailed
            ? throw new InvalidOperationException(
                $"DeleteSentMultiplayerInvites failed. ResponseData: {response}. RequestData: {CloudJson.ToNode(body)}"
            )
            : response;
    }

    /// <summary>Belongs to the caller. Null before the online services have begun.</summary>
    public DataListener? GetOnlineTimeListener(string userId) => SocialModule?.GetDataListener($"multiplayer/{userId}/onlinetime");

    public void Update(float deltaTime)
    {
        if (CurrentUserData is null || _current is null)
            return;
        _sinceSignOfLife += deltaTime;
        // With a timespan of 10 and frames of 0.5 seconds, the sum of 10.0 still waits and 10.5
        // writes. The count then begins at 0 again.
        if (_sinceSignOfLife <= settings.UpdateOnlineStatusTimespan)
            return;
        _sinceSignOfLife = 0;
        // Writes the one child, so the rest of the joined record stays as it is.
        Write(record => record.Child("onlinetime").SetValue(internetTime.UnixTimeMilliseconds)).Forget();
    }

    protected override Task SetUserData(UserData? userData)
    {
        if (userData is not null)
            _record = SocialModule?.RootDatabaseReference.Child($"multiplayer/{userData.UserId}");
        return Task.CompletedTask;
    }

    protected override Task ResetLoginData()
    {
        _record = null;
        return Task.CompletedTask;
    }

    /// <summary>
    /// Looks up _record when called and does nothing if it is null. Only CallFailed turns into a
    /// warning; other exceptions leave through the task.
    /// </summary>
    private async Task Write(Func<DatabaseReference, Task> write)
    {
        try
        {
            if (_record is { } record)
                await write(record);
        }
        catch (Services.CallFailed e)
        {
            log.Warning($"[{ModuleName}] Friends don't see the session: {e.Message}");
        }
    }
}
