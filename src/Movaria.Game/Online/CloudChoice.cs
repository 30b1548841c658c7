using System.Text.Json;
using Movaria.Services;
using Movaria.Services.Accounts;
using Movaria.Services.Clients;
using Movaria.Services.Storage;

namespace Movaria.Game.Online;

/// <summary>
/// Where the back end is: on the server that the command line or the configuration names, else in this game. Opened away
/// from the main thread, so nobody waits for a disk.
/// </summary>
public sealed class CloudChoice(GameOptions options, RemoteConfigModule configuration, Dispatcher dispatcher, Log log) : IDisposable
{
    private const string DataFile = "online.db",
        KeyFile = "account.key";

    private readonly List<IDisposable> _opened = [];
    private readonly Lock _opening = new();
    private Installation? _installation;
    private Backend? _own;

    /// <summary>Set before the game starts; it wins over the configuration.</summary>
    public string? Server { get; set; }

    /// <summary>The back end in this game; null with a server.</summary>
    public Backend? Own => IsRemote ? null : OpenOwn();

    /// <summary>Null if the back end is in this game.</summary>
    public Uri? ServerAddress => Read(Named);

    public bool IsRemote => ServerAddress is not null;

    /// <summary>False for a server on this machine, too.</summary>
    public bool NeedsInternet => ServerAddress is { IsLoopback: false };

    /// <summary>Whoever has this file is this player, on every machine and to every back end.</summary>
    public string KeyPlace => PathOf(KeyFile) ?? KeyFile;

    private string? Named => string.IsNullOrEmpty(Server) ? configuration.Server : Server;

    /// <summary>The address if a server can be there, such as https://play.example.org.</summary>
    public static Uri? Read(string? server) => Uri.TryCreate(server, UriKind.Absolute, out var address) && HttpCloud.CanUse(address) ? address : null;

    public Cloud Open()
    {
        if (ServerAddress is { } server)
            return Keep(new HttpCloud(server, Report));
        if (!string.IsNullOrEmpty(Named))
            log.Warning($"[CloudChoice] \"{Named}\" is no https address. The game goes on without a server.");
        // PublicationOnly doesn't keep an exception, so it is tried again: a full disk may have room later.
        var own = new Lazy<Backend>(OpenOwn, LazyThreadSafetyMode.PublicationOnly);
        return Keep(new LocalCloud(own, dispatcher.InBackground<object?>, Report));
    }

    /// <summary>The key by which every back end knows this player.</summary>
    public async Task<Installation> FindInstallation() =>
        _installation ??= Keep(await dispatcher.InBackground(() => PathOf(KeyFile) is { } file ? Installation.Keep(file) : new Installation()));

    public void Dispose()
    {
        _opened.ForEach(opened => opened.Dispose());
        _own?.Dispose();
    }

    private Backend OpenOwn()
    {
        lock (_opening)
        {
            return _own ??= new Backend(
                PathOf(DataFile) is { } file
                    ? SqliteDatabase.OpenOrReplace(file, aside =>
                        log.Warning($"[CloudChoice] {DataFile} was damaged. It is {aside} now, and a new one is made.")
                    )
                    : new SqliteDatabase()
            );
        }
    }

    /// <summary>Without a save folder nothing is kept, as in plays and tests.</summary>
    private string? PathOf(string file)
    {
        if (options.SaveFolder is not { } folder)
            return null;
        Directory.CreateDirectory(folder);
        return Path.Combine(folder, file);
    }

    private T Keep<T>(T opened)
        where T : IDisposable
    {
        _opened.Add(opened);
        return opened;
    }

    private void Report(Exception problem)
    {
        const string who = "[Online]";
        string line = $"{who} {problem.Message}";
        // These two are expected: nobody is signed in while an account is being deleted, and the session of a friend who has
        // gone is watched a moment too long.
        if (problem is CallFailed { Error: CallError.Unauthenticated or CallError.PermissionDenied })
            log.Info(line);
        else if (problem is CallFailed or HttpRequestException or IOException or JsonException)
            log.Warning(line);
        else
            // Not the network's fault but ours: where it comes from matters.
            log.Error(problem, who);
    }
}
