using Microsoft.Extensions.DependencyInjection;

namespace Movaria.Game.Economy;

public sealed class EconomyFeature : Feature
{
    private const string ElectricEngine = "ElectricEngine";

    public override void AddServices(IServiceCollection services) =>
        services
            .AddSingleton(provider => Prices(provider.GetRequiredService<Assets>(), provider.GetRequiredService<Log>()))
            .AddSingleton(provider => provider.GetRequiredService<Assets>().Get<OfferDiscountStates>("economy/offers"));

    // Parts follow the price of their car: a new car needs no list of its own.
    private static ItemPriceRepo Prices(Assets assets, Log log)
    {
        var (items, weights) = (PriceList.ReadAll(assets).ToList(), assets.Get<PartWeights>(PartWeights.Address));
        var prices = new ItemPriceRepo(items, log);
        string[] engines = [.. items.Where(item => item.ItemTag == ItemTag.Upgrade).Select(item => item.Id)];
        prices.SetPrices(items.Where(item => item.ItemTag == ItemTag.Car).Select(item => item.Id), isSeparate: false, isElectric: false, weights);
        prices.SetPrices(engines.Where(engine => engine != ElectricEngine), isSeparate: true, isElectric: false, weights);
        prices.SetPrices([ElectricEngine], isSeparate: true, isElectric: true, weights);
        return prices;
    }
}
