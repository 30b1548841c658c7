using Microsoft.Extensions.DependencyInjection;
using Movaria.Game.Driving.Cockpit;

namespace Movaria.Game.Driving;

public sealed class DrivingFeature : Feature
{
    public override void AddServices(IServiceCollection services) => services.AddSingleton<CarFactory>().AddSingleton<DriverLook>();
}
