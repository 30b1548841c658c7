namespace Movaria.Game.Online;

public interface IInitializable
{
    Task Initialize(SocialModule socialModule);
}

/// <summary>Starts the online services one after another, in the order of their registration. One that fails is left out.</summary>
public sealed class SocialModule(IEnumerable<IInitializable> initializables, Log log)
{
    public async Task Initialize()
    {
        foreach (var service in initializables)
        {
            try
            {
                await service.Initialize(this);
            }
            catch (Exception exception)
            {
                log.Error(exception, $"[SocialModule] {service.GetType().Name} could not be started");
            }
        }
    }
}
