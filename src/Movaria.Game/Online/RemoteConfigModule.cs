using System.Runtime.InteropServices;
using System.Text.Json;

namespace Movaria.Game.Online;

/// <summary>
/// The values of <c>content/configuration.json</c>, by key. Where one is missing or of the wrong kind the answer is
/// null and the log says so; the same before the file has been read.
/// </summary>
public sealed class RemoteConfigModule(Assets assets, IDefaultsHandler defaults, IEnumerable<IInitializationHandler> handlers, Log log) : Module
{
    public const string Address = "configuration";

    private readonly Dictionary<string, JsonElement> _values = [];

    /// <summary>For developers who want to see a start without any configuration.</summary>
    public bool DEBUG_SIMULATE_FETCH_FAILURE { get; set; }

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
            log.Warning(
                $"[{ModuleName}] Fetch data was unsuccessful\n"
                    + $"LastFetchStatus: {Address}.json can't be read, so the built-in values hold: {file.Error?.Message}"
            );

        foreach (var handler in handlers)
            await handler.Initialize(this);
        SetInitialized();
    }

    public IReadOnlyList<string> GetAllKeys() => [.. _values.Keys];

    public string? GetStringValue(string key) => GetJsonValue<string>(key);

    public bool? GetBoolValue(string key) => GetJsonValue<bool?>(key);

    public long? GetLongValue(string key) => GetJsonValue<long?>(key);

    public double? GetDoubleValue(string key) => GetJsonValue<double?>(key);

    public T? GetJsonValue<T>(string key)
    {
        if (!_values.TryGetValue(key, out var value))
        {
            log.Info($"[{ModuleName}] Remote Config value missing for key: {key}");
            return default;
        }

        try
        {
            return Json.Read<T>(JsonMarshal.GetRawUtf8Value(value));
        }
        catch (JsonException exception)
        {
            log.Warning($"[{ModuleName}] \"{key}\" in {Address}.json can't be read: {exception.Message}");
            return default;
        }
    }
}
