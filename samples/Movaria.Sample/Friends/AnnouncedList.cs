using Movaria.Game.Online;
using Movaria.Game.Online.Accounts;
using Movaria.Game.Online.Friends;
using Movaria.Game.Online.Watching;
using Movaria.Services.Requests;

namespace Movaria.Sample.Friends;

/// <summary>
/// A list that belongs to the signed-in user. It comes with the sign-in; later the back end announces each change by its
/// time, and only a change that isn't known yet is fetched. What this game has done itself it knows already.
/// </summary>
internal sealed class AnnouncedList(ILoginModule loginModule, FriendsModule friendsModule) : IDisposable
{
    private readonly ValueChanged<long> _valueChanged = new();
    private DataListener? _watched;
    private string _userId = "";
    private long _missed;
    private int _fetches,
        _fetching;

    /// <summary>Says which of the friends module's listeners tells of this list.</summary>
    public required Func<DataListener?> Listener { get; init; }

    /// <summary>Shows what the sign-in has brought, and answers when that was changed last.</summary>
    public required Func<Login.LoginUser.LoginData, long> Take { get; init; }

    /// <summary>Asks the back end for a user's list, and shows it unless the second argument says that a newer one is on its way.</summary>
    public required Func<string, Func<bool>, Task> Fetch { get; init; }

    public required Action Clear { get; init; }

    /// <summary>Whether a time that is known already is news, too.</summary>
    public bool HearsAgain { get; init; }

    /// <summary>The last change that is known here.</summary>
    public long LastTimeUpdated { get; private set; }

    /// <summary>While the user's own change is on its way, what is announced may be just that.</summary>
    public Holds ReplyPending { get; } = new();

    public async Task Begin(CancellationToken untilDisabled)
    {
        ReplyPending.Changed += isPending =>
        {
            if (!isPending && _missed > 0)
                HandleUpdated(_missed).Forget();
        };
        loginModule.OnLoggingIn += HandleUserLoggingIn;
        loginModule.OnAccountDeleting += HandleAccountDeleting;
        await loginModule.LoginFinishedTask;
        untilDisabled.ThrowIfCancellationRequested();
        await SetLoginData(loginModule.LoginData);
    }

    /// <summary>Takes note of a change that this game has made; false if it is known already.</summary>
    public bool Learn(long timeUpdated)
    {
        if (timeUpdated <= LastTimeUpdated)
            return false;
        LastTimeUpdated = timeUpdated;
        // What is being fetched may be older than this change.
        if (_fetching > 0 && _userId != "")
            FetchNow().Forget();
        return true;
    }

    public void Dispose()
    {
        loginModule.OnLoggingIn -= HandleUserLoggingIn;
        loginModule.OnAccountDeleting -= HandleAccountDeleting;
        _watched?.RemoveListener(_valueChanged);
    }

    private void HandleUserLoggingIn(EventOperationState state, LoginUser.LoginData? loginData)
    {
        if (state == EventOperationState.Finished)
            SetLoginData(loginData).Forget();
    }

    /// <summary>Not before the account is gone: a deletion can fail.</summary>
    private void HandleAccountDeleting(EventOperationState state, Services.Requests.UserData? userData)
    {
        if (state != EventOperationState.Finished)
            return;
        (_userId, LastTimeUpdated, _missed) = ("", 0, 0);
        _fetches++;
        Clear();
    }

    private async Task SetLoginData(LoginUser.LoginData? loginData)
    {
        if (loginData is Login.LoginUser.LoginData { UserData: { } user } data && user.UserId != _userId)
        {
            _userId = user.UserId;
            _fetches++;
            LastTimeUpdated = Take(data);
        }

        await friendsModule.LoginFinishedTask;
        if (_watched is not null)
            return;
        // The module points the same listener to each later user.
        _watched = Listener();
        _valueChanged.OnValueChanged += time => HandleUpdated(time).Forget();
        _watched?.AddListener(_valueChanged);
    }

    private Task HandleUpdated(long time)
    {
        _missed = ReplyPending.Any ? time : 0;
        if (ReplyPending.Any || _userId == "" || time < LastTimeUpdated || time == LastTimeUpdated && !HearsAgain)
            return Task.CompletedTask;
        LastTimeUpdated = time;
        return FetchNow();
    }

    /// <summary>Only the last one shows what it has brought, and only to the user whom it was for.</summary>
    private async Task FetchNow()
    {
        int fetch = ++_fetches;
        _fetching++;
        try
        {
            await Fetch(_userId, () => fetch != _fetches);
        }
        finally
        {
            _fetching--;
        }
    }
}
