using System.Runtime.InteropServices;
using System.Text.Json;

namespace Movaria.Game.Online;

/// <summary>
/// The values of <c>content/configuration.json</c>, by key; what the owner of the server wants otherwise lies over them. Where
/// one is missing or wrong in both, the answer is null and the log says so.
/// </summary>
public sealed class RemoteConfigModule(Assets assets, IDefaultsHandler defaults, IEnumerable<IInitializationHandler> handlers, Log log) : Module
{
    public const string Address = "configuration";

    /// <summary>Seconds that the start of the game waits for the server.</summary>
    private const float LongestAnswer = 10;

    private readonly Dictionary<string, JsonElement> _values = [];
    private Dictionary<string, JsonElement> _serversValues = [];

    /// <summary>For developers who want to see a start without any configuration.</summary>
    public bool DEBUG_SIMULATE_FETCH_FAILURE { get; set; }

    /// <summary>
    /// The address of the server for playing together, known as soon as <see cref="Initialize"/> was called. No server can send
    /// its players to another one.
    /// </summary>
    public string? Server { get; private set; }

    /// <summary>Comes to its end whatever the file holds, and also without one.</summary>
    public override async Task Initialize(SocialModule socialModule)
    {
        await base.Initialize(socialModule);
        foreach (var (key, value) in defaults.Defaults ?? new Dictionary<string, object>())
            _values[key] = JsonSerializer.SerializeToElement(value);
        if (DEBUG_SIMULATE_FETCH_FAILURE)
            throw new InvalidOperationException(
                $"[{ModuleName}] DEBUG: Simulating fetch failure! This reproduces expired cache + network error. "
                    + "InitializationHandler.Initialize() will NOT be called."
            );
        using var file = await assets.Load<Dictionary<string, JsonElement>>(Address);
        foreach (var (key, value) in file.Value ?? [])
            _values[key] = value;
        if (file.Value is null)
            ReportFailure($"{Address}.json can't be read, so the built-in values hold: {file.Error?.Message}");

        Server = GetStringValue(RemoteConfigKeys.Server);
        if (socialModule.IsRemote)
            _serversValues = await AskServer(socialModule);
        foreach (var handler in handlers)
            await handler.Initialize(this);
        SetInitialized();
    }

    public IReadOnlyList<string> GetAllKeys() => [.. _values.Keys];

    public string? GetStringValue(string key) => GetJsonValue<string>(key);

    public bool? GetBoolValue(string key) => GetJsonValue<bool?>(key);

    public long? GetLongValue(string key) => GetJsonValue<long?>(key);

    public double? GetDoubleValue(string key, double least = double.MinValue, double most = double.MaxValue) =>
        GetJsonValue<double?>(key, number => number >= least && number <= most);

    public T? GetJsonValue<T>(string key) => GetJsonValue<T>(key, static _ => true);

    private T? GetJsonValue<T>(string key, Func<T, bool> isInRange)
    {
        if (!_values.ContainsKey(key))
            log.Info($"[{ModuleName}] Remote Config value missing for key: {key}");
        // A wrong value of the server leaves that of the file.
        return TryRead(_serversValues, "what the server sends", out var value) || TryRead(_values, $"{Address}.json", out value) ? value : default;

        bool TryRead(Dictionary<string, JsonElement> values, string source, out T? read)
        {
            read = default;
            if (!values.TryGetValue(key, out var text))
                return false;
            try
            {
                read = Json.Read<T>(JsonMarshal.GetRawUtf8Value(text));
                if (!isInRange(read))
                    throw new JsonException($"{text} is out of range");
                return true;
            }
            catch (JsonException exception)
            {
                log.Warning($"[{ModuleName}] \"{key}\" in {source} can't be used: {exception.Message}");
                read = default;
                return false;
            }
        }
    }

    /// <summary>
    /// Works without being signed in. An answer that comes too late is used at the next start, because a price mustn't
    /// change while the player pays.
    /// </summary>
    private async Task<Dictionary<string, JsonElement>> AskServer(SocialModule socialModule)
    {
        using var end = new CancellationTokenSource();
        var asking = socialModule.Cloud.Ask<Dictionary<string, JsonElement>>("configuration-get", new { }, end.Token);
        if (!await Wait.Until(() => asking.IsCompleted, LongestAnswer))
        {
            end.Cancel();
            ReportFailure($"the server hasn't answered after {LongestAnswer} s");
            return [];
        }

        try
        {
            var values = await asking;
            foreach (string key in values.Keys.Where(key => key == RemoteConfigKeys.Server || !_values.ContainsKey(key)).ToArray())
            {
                values.Remove(key);
                log.Warning($"[{ModuleName}] The server sends \"{key}\", which isn't for it to say.");
            }

            return values;
        }
        catch (Exception failure)
        {
            // Whatever a server answers, the file holds.
            ReportFailure(failure.Message);
            return [];
        }
    }

    private void ReportFailure(string status) => log.Warning($"[{ModuleName}] Fetch data was unsuccessful\nLastFetchStatus: {status}");
}
