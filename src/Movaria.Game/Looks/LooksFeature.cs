using Microsoft.Extensions.DependencyInjection;
using Movaria.Game.Looks.Parts;

namespace Movaria.Game.Looks;

public sealed class LooksFeature : Feature
{
    public override void AddServices(IServiceCollection services) =>
        services.AddSingleton<CarPartRespository>().AddSingleton<VehicleTuningController>().AddSingleton<OthersCars>();
}
