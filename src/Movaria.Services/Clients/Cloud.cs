using System.Text.Json.Nodes;

namespace Movaria.Services.Clients;

/// <summary>
/// What the game knows of the online services. It is the same whether they run in this process or on a server.
/// </summary>
public abstract class Cloud : IDisposable
{
    protected string? Token { get; private set; }

    /// <summary>Empty until somebody is signed in.</summary>
    public string UserId { get; private set; } = "";

    /// <summary>Signs in without any question. The key belongs to this device; keep it with the player's files.</summary>
    public Task SignInAsGuest(string deviceKey, CancellationToken cancel = default) => SignIn("auth-guest", new { deviceKey }, cancel);

    public Task SignIn(string name, string password, CancellationToken cancel = default) => SignIn("auth-signIn", new { name, password }, cancel);

    /// <summary>Calls a function. Throws <see cref="CallFailed"/> if there is no answer.</summary>
    public async Task<TAnswer> Ask<TAnswer>(string function, object request, CancellationToken cancel = default) =>
        Json.Read<TAnswer>(await Call(function, Json.ToNode(request), cancel));

    public abstract Task<JsonNode?> Call(string function, JsonNode? body, CancellationToken cancel = default);

    /// <summary>Sets one of the player's own values.</summary>
    public abstract Task Write(string path, JsonNode? value, CancellationToken cancel = default);

    /// <summary>
    /// Tells the present value, if there is one, and then every change. Calls back where it was called from: on the main
    /// thread, if that is where the game asks.
    /// </summary>
    public IDisposable Watch(string path, Action<JsonNode?> changed)
    {
        SynchronizationContext? home = SynchronizationContext.Current;
        bool hasEnded = false;
        IDisposable watch = Listen(path, value =>
        {
            if (home is null)
                Tell(value);
            else
                home.Post(_ => Tell(value), null);
        });
        return new Live.Subscription(() =>
        {
            hasEnded = true;
            watch.Dispose();
        });

        void Tell(JsonNode? value)
        {
            // News may still be on their way when nobody wants them any more.
            if (!hasEnded)
                changed(value);
        }
    }

    public virtual void Dispose() { }

    protected abstract IDisposable Listen(string path, Action<JsonNode?> changed);

    private async Task SignIn(string function, object request, CancellationToken cancel)
    {
        Session session = await Ask<Session>(function, request, cancel);
        (UserId, Token) = (session.UserId, session.Token);
    }

    private sealed record Session(string UserId, string Token);
}
