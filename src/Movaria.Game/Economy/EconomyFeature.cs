using Microsoft.Extensions.DependencyInjection;

namespace Movaria.Game.Economy;

public sealed class EconomyFeature : Feature
{
    public override void AddServices(IServiceCollection services) =>
        services
            .AddSingleton(provider => new ItemPriceRepo(PriceList.ReadAll(provider.GetRequiredService<Assets>()), provider.GetRequiredService<Log>()))
            .AddSingleton(provider => provider.GetRequiredService<Assets>().Get<OfferDiscountStates>("economy/offers"));
}
