using Movaria.Game.Online.Accounts;
using Movaria.Game.Saving;
using Movaria.Services.Requests;

namespace Movaria.Game.Online.Saves;

/// <summary>
/// Takes a copy of the progress to the back end and brings it home again: always for who is signed in now, and one thing at
/// a time.
/// </summary>
public sealed class CloudSaveKeeper
{
    private readonly ILoginModule _login;
    private readonly PersistentDataManager _saves;
    private readonly StoreCloudSaveRequest _store;
    private readonly LoadCloudSaveRequest _load;
    private readonly Dispatcher _dispatcher;
    private readonly Log _log;
    private string? _userId;
    private (string What, Task<bool> Work) _running = ("", Task.FromResult(true));

    public CloudSaveKeeper(
        ILoginModule login,
        PersistentDataManager saves,
        StoreCloudSaveRequest store,
        LoadCloudSaveRequest load,
        Messenger messenger,
        Dispatcher dispatcher,
        Log log
    )
    {
        (_login, _saves, _store, _load, _dispatcher, _log) = (login, saves, store, load, dispatcher, log);
        _userId = Me;
        login.OnLoggingIn += OnLoggingIn;
        messenger.Subscribe(Topics.UI.SAVE, () => Save().Forget());
    }

    /// <summary>Somebody else has signed in and has a copy of his own. Call the answer with it only if the player agrees.</summary>
    public event Action<Func<Task<bool>>>? OtherProgressFound;

    private string? Me => _login.LoginData?.UserData?.UserId;

    /// <summary>False if nobody is signed in or the back end has refused.</summary>
    public Task<bool> Save() =>
        Run("save", async me => !(await _store.Call(new() { UserId = me, Data = new CloudSaveData(_saves.GetCloudData()) })).HasFailed);

    /// <summary>False if there is no copy or it can't be read. Then nothing has changed.</summary>
    public Task<bool> Load() => Run("load", async me =>
        {
            var answer = await _load.Call(new UserRequestData { UserId = me });
            return !answer.HasFailed && await TryImport(answer.GameState);
        });

    /// <summary>Whoever asks for what is going on already gets its answer; anything else comes after it.</summary>
    private Task<bool> Run(string what, Func<string, Task<bool>> work)
    {
        if (_running.What != what || _running.Work.IsCompleted)
            _running = (what, After(_running.Work, work));
        return _running.Work;
    }

    private async Task<bool> After(Task<bool> other, Func<string, Task<bool>> work)
    {
        await other;
        try
        {
            return Me is { } me && await work(me);
        }
        catch (Exception e)
        {
            _log.Error(e, "[CloudSaveKeeper] The copy is as it was");
            return false;
        }
    }

    private void OnLoggingIn(EventOperationState state, LoginUser.LoginData? data)
    {
        if (state != EventOperationState.Finished || data is not GameLoginData { UserData: { } user } login)
            return;
        bool isOther = _userId is not null && _userId != user.UserId;
        _userId = user.UserId;
        if (isOther && login.GameStateData?.GameState is { } copy)
            OtherProgressFound?.Invoke(() => TryImport(copy));
    }

    private async Task<bool> TryImport(CloudSaveData? copy)
    {
        if (copy?.EconomyInfo is not { Length: > 0 } document)
            return false;
        try
        {
            var replace = await _dispatcher.InBackground(() => _saves.ReadCloudData(document));
            replace();
            return true;
        }
        catch (Exception e) when (e is not OutOfMemoryException)
        {
            // Damaged, or from a newer version of the game.
            _log.Warning($"[CloudSaveKeeper] The copy can't be read: {e.Message}");
            return false;
        }
    }
}
