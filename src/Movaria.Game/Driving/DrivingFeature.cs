using Microsoft.Extensions.DependencyInjection;

namespace Movaria.Game.Driving;

public sealed class DrivingFeature : Feature
{
    public override void AddServices(IServiceCollection services) => services.AddSingleton<CarFactory>();
}
