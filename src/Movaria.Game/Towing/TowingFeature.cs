using Microsoft.Extensions.DependencyInjection;

namespace Movaria.Game.Towing;

public sealed class TowingFeature : Feature
{
    public override void AddServices(IServiceCollection services) => services.AddSingleton<TrailerFactory>();
}
