using Microsoft.Extensions.DependencyInjection;
using Movaria.Game.City;

namespace Movaria.Game.States;

internal sealed class StatesFeature : Feature
{
    public override void AddServices(IServiceCollection services) => services.AddSingleton<GameSessionInfo>().AddSingleton<LightingResolver>();
}
