using Microsoft.Extensions.DependencyInjection;
using Movaria.Game.Online;
using Movaria.Game.Saving;
using Movaria.Game.States;

namespace Movaria.Game.Tests.Online;

internal static class OnlineServices
{
    /// <summary>The online services and what they need, for a game that has nothing else.</summary>
    public static void Add(IServiceCollection services)
    {
        new StatesFeature().AddServices(services);
        new SavingFeature().AddServices(services);
        new OnlineFeature().AddServices(services);
    }
}
