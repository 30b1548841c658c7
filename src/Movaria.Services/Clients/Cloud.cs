using System.Text.Json.Nodes;
using Movaria.Services.Accounts;

namespace Movaria.Services.Clients;

/// <summary>
/// What a game knows of the online services. It is the same whether they run in this process or on a server. Every call
/// ends, after ten seconds at most.
/// </summary>
public abstract class Cloud(Action<Exception>? report) : IDisposable
{
    private readonly Lock _lock = new();
    private Installation? _installation;
    private Task? _renewal;

    private sealed record Session(string UserId, string Token, bool IsAnonymous);

    private sealed record Question(string Challenge);

    private sealed record Proof
    {
        public byte[]? PublicKey { get; init; }

        public string? Challenge { get; init; }

        public byte[]? Signature { get; init; }

        public bool IsRenewal { get; init; }

        public string? Nickname { get; init; }

        public string? Name { get; init; }

        public string? Password { get; init; }
    }

    private sealed record Clock(long Time);

    /// <summary>Empty until somebody is signed in.</summary>
    public string UserId { get; private set; } = "";

    public bool IsSignedIn => Token is not null;

    /// <summary>Whether only this installation's key opens the account.</summary>
    public bool IsAnonymous { get; private set; }

    /// <summary>Lasts a day, and is kept nowhere but here.</summary>
    protected string? Token { get; private set; }

    /// <summary>The name that clients have for the server.</summary>
    protected abstract string Server { get; }

    /// <summary>Signs in without any question. Whoever is new gets an account.</summary>
    /// <param name="nickname">What a new account is called. Without one the server invents a name.</param>
    public async Task SignIn(Installation installation, string nickname = "", CancellationToken cancel = default)
    {
        await Within(limit => Enter(installation, new Proof { Nickname = nickname }, limit), cancel);
        _installation = installation;
    }

    /// <summary>Goes over to the account with this name; from now on the installation belongs to it.</summary>
    public async Task SignIn(string name, string password, CancellationToken cancel = default) =>
        Take(await AskWithProof<Session>("auth-signIn", name, password, cancel));

    /// <summary>
    /// The same, and then deletes the account that was left: only when the other one is open for sure.
    /// </summary>
    public async Task SwitchTo(string name, string password, CancellationToken cancel = default)
    {
        (string left, string? token) = (UserId, Token);
        await SignIn(name, password, cancel);
        if (token is null || left == UserId)
            return;
        try
        {
            await Within(limit => Send<object>("login-deleteUser", new { userId = left }, token, limit), cancel);
        }
        catch (CallFailed e)
        {
            Report(
                new CallFailed(
                    e.Error,
                    $"Deleting the current (anonymous) account before switching to the old (linked) account has failed! {e.Message}"
                )
            );
        }
    }

    /// <summary>Lets the account be used elsewhere, too. Fails with <see cref="CallError.AlreadyExists"/> if somebody has that name.</summary>
    public async Task Link(string name, string password, CancellationToken cancel = default)
    {
        await AskWithProof<object>("auth-link", name, password, cancel);
        IsAnonymous = false;
    }

    /// <summary>Only this installation stays in the account; all others, and their sessions, are out.</summary>
    public async Task Unlink(CancellationToken cancel = default)
    {
        await AskWithProof<object>("auth-unlink", null, null, cancel);
        IsAnonymous = true;
    }

    /// <summary>The session is over at once, here and at the back end.</summary>
    public async Task SignOut(CancellationToken cancel = default)
    {
        string? token = Token;
        (UserId, Token, _installation) = ("", null, null);
        if (token is null)
            return;
        try
        {
            await Within(limit => Send<JsonObject>("auth-signOut", new { }, token, limit), cancel);
        }
        catch (CallFailed e) when (e.Error == CallError.Unauthenticated)
        {
            // The session has ended already, for example with the account.
        }
    }

    /// <summary>The back end's clock less that of this machine.</summary>
    public async Task<TimeSpan> CompareClocks(CancellationToken cancel = default)
    {
        DateTimeOffset asked = DateTimeOffset.UtcNow;
        Clock clock = await Ask<Clock>("time-getTime", new { }, cancel);
        DateTimeOffset answered = DateTimeOffset.UtcNow;
        if (clock.Time < 0 || clock.Time > DateTimeOffset.MaxValue.ToUnixTimeMilliseconds())
            throw new CallFailed(CallError.DataLoss, "the server's time is none");
        return DateTimeOffset.FromUnixTimeMilliseconds(clock.Time) - (asked + (answered - asked) / 2);
    }

    /// <summary>
    /// Calls a function. Throws <see cref="CallFailed"/> if it is refused or there is no answer. The request becomes JSON
    /// on another thread, since some are long: don't change it any more.
    /// </summary>
    public Task<TAnswer> Ask<TAnswer>(string function, object request, CancellationToken cancel = default)
        where TAnswer : class => WithToken((token, limit) => Send<TAnswer>(function, request, token, limit), cancel);

    /// <summary>Sets one of the player's own values.</summary>
    public Task Write(string path, JsonNode? value, CancellationToken cancel = default) =>
        WithToken(
            async (token, limit) =>
            {
                await SendValue(path, value, token, limit);
                return true;
            },
            cancel
        );

    /// <summary>
    /// Tells the present value, if there is one, and then every change. Calls back where it was called from: on the main
    /// thread, if that is where the game asks.
    /// </summary>
    public IDisposable Watch(string path, Action<JsonNode?> changed)
    {
        SynchronizationContext? home = SynchronizationContext.Current;
        var watch = new Watch();
        watch.Hold(Listen(path, value =>
            {
                if (home is null)
                    Tell(value);
                else
                    home.Post(_ => Tell(value), null);
            }));
        return watch;

        void Tell(JsonNode? value)
        {
            // News may still be on their way when nobody wants them any more.
            if (!watch.HasEnded)
                changed(value);
        }
    }

    /// <summary>For what fails without anybody waiting for it.</summary>
    public void Report(Exception problem) => report?.Invoke(problem);

    public virtual void Dispose() { }

    protected abstract Task<TAnswer> Send<TAnswer>(string function, object request, string? token, CancellationToken cancel)
        where TAnswer : class;

    protected abstract Task SendValue(string path, JsonNode? value, string? token, CancellationToken cancel);

    protected abstract IDisposable Listen(string path, Action<JsonNode?> changed);

    /// <summary>Gives everything that belongs to one call one time limit, where an answer may fail to come.</summary>
    protected virtual Task<T> Within<T>(Func<CancellationToken, Task<T>> work, CancellationToken cancel) => work(cancel);

    /// <summary>Does something as who is signed in. If the session has run out, it is renewed once, within the same time limit.</summary>
    protected Task<T> WithToken<T>(Func<string?, CancellationToken, Task<T>> work, CancellationToken cancel)
    {
        return Within(TryTwice, cancel);

        async Task<T> TryTwice(CancellationToken limit)
        {
            string? token = Token;
            try
            {
                return await work(token, limit);
            }
            catch (CallFailed e) when (e.Error == CallError.Unauthenticated && token is not null && _installation is not null)
            {
                await Renew(token).WaitAsync(limit);
                return await work(Token, limit);
            }
        }
    }

    /// <summary>Several calls may wait for the same renewal; none of them ends it by giving up.</summary>
    private Task Renew(string old)
    {
        lock (_lock)
        {
            if (_renewal is null or { IsCompleted: true })
            {
                _renewal =
                    Token == old && _installation is { } installation
                        ? Within(limit => Enter(installation, new Proof { IsRenewal = true }, limit), CancellationToken.None)
                        : Task.CompletedTask;
                // When all have given up, nobody else looks at its failure.
                _renewal.ContinueWith(renewal => renewal.Exception, TaskContinuationOptions.OnlyOnFaulted);
            }

            return _renewal;
        }
    }

    private async Task<bool> Enter(Installation installation, Proof how, CancellationToken cancel)
    {
        try
        {
            var proof = await Prove(installation, cancel) with { IsRenewal = how.IsRenewal, Nickname = how.Nickname };
            Take(await Send<Session>("auth-enter", proof, null, cancel));
            return true;
        }
        catch (CallFailed e) when (how.IsRenewal && e.Error == CallError.Unauthenticated)
        {
            // The account was deleted from another machine.
            (UserId, Token, _installation) = ("", null, null);
            throw;
        }
    }

    /// <summary>For what changes who may open an account: a session alone isn't enough.</summary>
    private Task<TAnswer> AskWithProof<TAnswer>(string function, string? name, string? password, CancellationToken cancel)
        where TAnswer : class =>
        WithToken(
            async (token, limit) =>
            {
                Proof proof = _installation is { } installation ? await Prove(installation, limit) : new Proof();
                return await Send<TAnswer>(function, proof with { Name = name, Password = password }, token, limit);
            },
            cancel
        );

    private async Task<Proof> Prove(Installation installation, CancellationToken cancel)
    {
        Question question = await Send<Question>("auth-challenge", new { }, null, cancel);
        return new Proof
        {
            PublicKey = installation.PublicKey,
            Challenge = question.Challenge,
            Signature = installation.Sign(Server, question.Challenge),
        };
    }

    private void Take(Session session) => (UserId, Token, IsAnonymous) = (session.UserId, session.Token, session.IsAnonymous);
}
