using Microsoft.Extensions.DependencyInjection;

namespace Movaria.Game.Saving;

public sealed class SavingFeature : Feature
{
    public override void AddServices(IServiceCollection services) =>
        services.AddFrameModule<SaveManager>().AddSingleton<PersistentDataManager>().AddFrameModule<InternetTime>();
}
