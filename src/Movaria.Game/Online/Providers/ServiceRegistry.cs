namespace Movaria.Game.Online.Providers;

/// <summary>
/// Services of one kind by their type's name. A further provider is a further class. It is for code that is to work with any
/// provider; the game's own features call <see cref="AnalyticsEvents"/>, <see cref="RemoteConfigModule"/> and the modules.
/// </summary>
public class ServiceRegistry<TService>(IEnumerable<TService> services)
    where TService : class
{
    private readonly Dictionary<string, TService> _services = services.ToDictionary(service => service.GetType().Name);

    /// <summary>Replaces an earlier one with this name.</summary>
    public void RegisterService(string identifier, TService service) => _services[identifier] = service;

    public TService? GetService(string identifier) => _services.GetValueOrDefault(identifier);
}
