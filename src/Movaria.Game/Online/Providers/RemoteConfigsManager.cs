/*
 * Offers the values of RemoteConfigModule through a general interface, whose service
 * RemoteConfigsManager finds by its class's name. Nothing is downloaded here: fetching and
 * applying only report whether the module has been read, so values are to be asked for once they
 * answer true.
 */
using System.Globalization;

namespace Movaria.Game.Online.Providers;

public interface IRemoteConfigsService
{
    /// <summary>False if there is none to be had.</summary>
    Task<bool> FetchConfigsAsync(TimeSpan cacheExpiration);

    Task<bool> ApplyConfigsAsync();

    /// <summary>Throws if the value isn't of this kind.</summary>
    T GetConfigValue<T>(string key);
}

public sealed class RemoteConfigsManager(IEnumerable<IRemoteConfigsService> services) : ServiceRegistry<IRemoteConfigsService>(services);

/// <summary>The configuration that comes with the game. It is read once, at the start, and holds from then on.</summary>
public sealed class CloudbaseRemoteConfigService : IRemoteConfigsService
{
    private readonly RemoteConfigModule _module;
    private readonly Log _log;

    public CloudbaseRemoteConfigService(RemoteConfigModule module, Log log)
    {
        (_module, _log) = (module, log);
        log.Info("Cloudbase is already initialized.");
        FetchConfigsAsync(TimeSpan.Zero).Forget();
    }

    /// <summary>
    /// The answer is there at once and doesn't depend on cacheExpiration.
    /// </summary>
    public Task<bool> FetchConfigsAsync(TimeSpan cacheExpiration) => Task.FromResult(IsRead("Configs fetched.", "Failed to fetch remote configs"));

    public Task<bool> ApplyConfigsAsync() => Task.FromResult(IsRead("Configs activated.", "Failed to activate fetched configs"));

    /// <summary>
    /// The value goes through its text: 2.5 in the file becomes "2.5" and then a double, whatever
    /// the system's language. A missing key gives an empty text, which a string keeps and a number
    /// throws at.
    /// </summary>
    public T GetConfigValue<T>(string key) =>
        (T)Convert.ChangeType(_module.GetJsonValue<System.Text.Json.JsonElement>(key).ToString(), typeof(T), CultureInfo.InvariantCulture);

    public async Task<IReadOnlyList<string>> GetConfigKeys()
    {
        await FetchConfigsAsync(TimeSpan.Zero);
        await ApplyConfigsAsync();
        return _module.GetAllKeys();
    }

    private bool IsRead(string success, string failure)
    {
        if (_module.IsInitialized)
            _log.Info(success);
        else
            _log.Warning($"{failure}: the configuration has not been read yet");
        return _module.IsInitialized;
    }
}
