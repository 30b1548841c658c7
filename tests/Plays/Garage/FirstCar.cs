/*
 * Opens the garage with a configuration that has SelectStartingCar set, and checks that the player
 * begins with 40,000 and no car. Escape is tried twice: before the purchase it must leave him in
 * the garage, after it the main menu must follow with "pip" on the stand.
 */
using System.Text.Json;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Garage;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Online;
using Movaria.Game.Startup;

namespace Movaria.Plays.Garage;

/// <summary>Where the configuration gives new players no car, they start in the garage and leave it with one.</summary>
internal sealed class FirstCar : Play
{
    public override async Task Run(Player player)
    {
        var configuration = Json.Read<Dictionary<string, JsonElement>>(
            """{ "first_entry_config_json": { "SelectStartingCar": true } }"""u8.ToArray()
        );
        // Goes in before the opening, because the money and the missing car checked below depend
        // on it.
        player.Game.Get<Assets>().Add(RemoteConfigModule.Address, configuration);
        await player.Open<GarageOpening>();
        await player.Wait(1);
        player.Check("there is money for a car", GameEconomyManager.Instance.GetMoney() == 40_000 && !InventoryManager.Instance.OwnsAnyCar());
        await player.Picture("welcome");
        await player.Click("PopupYes");
        await player.UntilInGarageScreen();
        await player.Press(Key.Escape);
        // Without this pause the check could pass merely because the screen had not had time to
        // change yet.
        await player.Wait(0.5f);
        player.Check("nobody leaves without a car", UIManager.Instance.CurrentScreen is UIGarage);

        await player.BrowseTo("pip");
        await player.Picture("choosing");
        await player.Click("GarageMain");
        await player.Click("PopupYes");
        await player.Wait(3);
        player.Check("the car is bought", CarPurchase.IsOwned("pip"));
        await player.Press(Key.Escape);
        await player.Until("the main menu is there", () => UIManager.Instance.CurrentScreen is MainMenuScreen);
        await player.UntilOnStand("pip");
    }
}
