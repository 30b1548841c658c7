/*
 * Registers the services for selling cars between players, and at the start step for
 * StartPlace.Modes asks for CarHandover and NetworkCarSaleMessenger. A singleton in this container
 * is otherwise built only when something first needs it.
 */
using Microsoft.Extensions.DependencyInjection;
using Movaria.Game.Core;
using Movaria.Game.Multiplayer.CarSales.Buying;
using Movaria.Game.Multiplayer.CarSales.Payload;
using Movaria.Game.Multiplayer.CarSales.Selling;
using Movaria.Game.Multiplayer.CarSales.Zones;
using Movaria.Game.Multiplayer.Players;

namespace Movaria.Game.Multiplayer.CarSales;

internal sealed class CarSalesFeature : Feature
{
    public override void AddServices(IServiceCollection services) =>
        services
            .AddShared<SaleListing>(10)
            .AddSingleton<MultiplayerCarSaleZoneTracker>()
            .AddSingleton<SoldCarReader>()
            .AddSingleton<MultiplayerVehiclePurchaseImportAdapter>()
            .AddSingleton<OpenSales>()
            .AddSingleton<CarHandover>()
            .AddSingleton<CarSeller>()
            .AddSingleton<NetworkCarSaleMessenger>();
}

internal sealed class CarSalesStart : IStartSteps
{
    public IEnumerable<StartStep> Steps => [new(StartPlace.Modes, Begin)];

    /// <summary>They have to hear everybody from the first moment of a session on.</summary>
    private static void Begin(GameHost game)
    {
        // The returned object is dropped on purpose: asking for it makes the container build it
        // now, and later requests get the same one.
        game.Get<CarHandover>();
        game.Get<NetworkCarSaleMessenger>();
    }
}
