/*
 * Opens the two popups of a car sale by code, the seller's price and the buyer's offer, and has
 * each pictured without a second player or a car on a sale zone. A session is joined first because
 * the listing behind the offer is spawned by its runner; at the end the popups and the session are
 * taken down again.
 */
using Movaria.Game.Multiplayer.CarSales;
using Movaria.Game.Multiplayer.CarSales.Popups;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Plays.Menus;

namespace Movaria.Plays.Multiplayer;

internal sealed class CarSaleVisit : ScreenVisit
{
    private const int Price = 1_234_567;

    public override async Task Walk(Player player, Func<string, Task> look)
    {
        var sessions = player.Game.Get<NetworkSessionManager>();
        await sessions.JoinSession(new SessionConfiguration { SessionName = "sale" }, CancellationToken.None);
        var windows = player.Game.World.Create("Sale");
        var (price, offer) = (windows.Add(new CarSalePricePopupController()), windows.Add(new CarBuyPopupController()));

        price.Open(2 * Price, Price, _ => { });
        await player.Wait(Tempo.Panel.Seconds);
        // The price is shortened by three characters and confirmed. The picture follows that
        // press, so the popup has to be still open then.
        for (int i = 0; i < 3; i++)
            await player.Press(Key.Backspace);
        await player.Click("ConfirmSale");
        await look("sale-price");
        price.Close();
        await player.Wait(Tempo.Panel.Seconds);

        // Runner exists only after the session has been joined.
        var listing = sessions.Runner!.Spawn(new SaleListing { ActiveCarForSale = { Value = true }, ActiveCarSalePrice = { Value = Price } });
        offer.Open(new SaleOffer(listing, new NetworkCar { Variation = { Value = "veyle_Bodykit_1" } }), "Christiane Müller-Lüdenscheidt", _ => { });
        await look("sale-offer");
        offer.Close();
        // Lets the closing popup finish before its object is destroyed.
        await player.Wait(Tempo.Panel.Seconds);
        windows.Destroy();
        sessions.Shutdown();
    }
}
