using Microsoft.Extensions.DependencyInjection;

namespace Movaria.Game.States;

internal sealed class StatesFeature : Feature
{
    public override void AddServices(IServiceCollection services) => services.AddSingleton<GameSessionInfo>();
}
