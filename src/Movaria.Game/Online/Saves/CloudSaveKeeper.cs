using Movaria.Game.Online.Accounts;
using Movaria.Game.Saving;
using Movaria.Services;
using Movaria.Services.Requests;

namespace Movaria.Game.Online.Saves;

/// <summary>
/// Takes a copy of the progress to the back end and brings it home again: always for who is signed in now, and one thing at
/// a time.
/// </summary>
public sealed class CloudSaveKeeper
{
    /// <summary>What the server keeps around the document.</summary>
    private const int LongestFrame = 100;

    private readonly ILoginModule _login;
    private readonly PersistentDataManager _saves;
    private readonly StoreCloudSaveRequest _store;
    private readonly LoadCloudSaveRequest _load;
    private readonly Dispatcher _dispatcher;
    private readonly Log _log;
    private string? _userId;
    private (string What, Task<Reply> Work) _running = ("", Task.FromResult(Reply.Yes));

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

    /// <summary>Whether all liveries found room in the copy that was made last.</summary>
    public bool IsWhole { get; private set; } = true;

    private string? Me => _login.LoginData?.UserData?.UserId;

    /// <summary>Answers "no" and keeps the old copy if that holds more progress than the game: a player who has lost his progress needs it.</summary>
    public Task<Reply> Save() => Run("save", async () =>
        {
            var known = await Find();
            return known.Reply switch
            {
                Reply.None => Reply.None,
                Reply.Yes when await HoldsMore(known.GameState!) => Reply.No,
                _ => await Store(),
            };
        });

    /// <summary>Replaces the old copy, whatever it holds.</summary>
    public Task<Reply> SaveAnyway() => Run("save anyway", Store);

    /// <summary>No if there is no copy or it can't be read. Then nothing has changed.</summary>
    public Task<Reply> Load() => Run("load", async () =>
        {
            var known = await Find();
            return known.Reply != Reply.Yes ? known.Reply
                : await TryImport(known.GameState) ? Reply.Yes
                : Reply.No;
        });

    /// <summary>Lets the account be deleted in its turn. A copy that is still on its way would end up in the player's next account.</summary>
    public Task<Reply> Delete(Func<Task<Reply>> account) => Run("delete", account);

    private Task<CloudSaveAnswer> Find() => _login.Ask(me => _load.Call(new UserRequestData { UserId = me }));

    private async Task<Reply> Store()
    {
        var answer = await _login.Ask(async me =>
        {
            var copy = await _dispatcher.InBackground(_saves.WriteCloudData(Limits.Save - LongestFrame));
            IsWhole = copy.IsWhole;
            return await _store.Call(new() { UserId = me, Data = new CloudSaveData(copy.Document) });
        });
        return answer.Reply;
    }

    private async Task<bool> HoldsMore(CloudSaveData copy)
    {
        if (copy.EconomyInfo is not { Length: > 0 } document)
            return false;
        try
        {
            var there = await _dispatcher.InBackground(() => Headway.Of(_saves.RecordsIn(document)));
            return there.HoldsMoreThan(Headway.Of(_saves.Data.Values));
        }
        catch (Exception e) when (e is not OutOfMemoryException)
        {
            // A newer version of the game may have made it, and knows what is in it.
            _log.Warning($"[CloudSaveKeeper] Nobody knows what the copy holds: {e.Message}");
            return true;
        }
    }

    /// <summary>Runs one piece of work at a time. Asking for what is going on already gives its answer; anything else waits for its end.</summary>
    private Task<Reply> Run(string what, Func<Task<Reply>> work)
    {
        if (_running.What != what || _running.Work.IsCompleted)
            _running = (what, After(_running.Work, work));
        return _running.Work;
    }

    private async Task<Reply> After(Task<Reply> other, Func<Task<Reply>> work)
    {
        await other;
        try
        {
            return await work();
        }
        catch (Exception e)
        {
            _log.Error(e, "[CloudSaveKeeper] The copy is as it was");
            return Reply.None;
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
