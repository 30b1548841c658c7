/*
 * Plays one long visit in four stages that must run in this order: Browse, Buy, MakeItOnesOwn and
 * DriveOff. They pass nothing to each other directly; the money, the owned cars and the selected
 * car in the running game carry over. Browse ends with a purchase that fails for lack of money,
 * Buy adds the money and gets car and kit, and the third stage paints the car and fits parts.
 * DriveOff compares the result with the car on the road and with a second game.
 */
using Movaria.Game.Economy;
using Movaria.Game.Garage;
using Movaria.Game.Garage.Elements;
using Movaria.Game.Garage.Views;
using Movaria.Game.Loading;
using Movaria.Game.Looks;
using Movaria.Game.Looks.Customize;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Startup;
using Movaria.Plays.Driving;
using Movaria.Plays.Looks;
using Movaria.Plays.Saving;

namespace Movaria.Plays.Garage;

/// <summary>From looking at cars to driving off in one that has been bought and made one's own, which is still there after a restart.</summary>
internal sealed class GarageTour : Play
{
    private const string Car = "veyle",
        Kit = "veyle_Bodykit_1";

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 1 / 30f;
        await player.Open<GarageOpening>();
        await Browse(player);
        await Buy(player);
        await MakeItOnesOwn(player);
        await DriveOff(player);
    }

    private static async Task Browse(Player player)
    {
        await player.Click("Garage");
        await player.Wait(1.2f);
        await player.Picture("own-car");
        await player.Click("FilterBus");
        await player.Wait(1);
        await player.Picture("bus");
        await player.Click("FilterSupercar");
        await player.Click("NextCar");
        await player.Wait(1);
        await player.Picture("dream");

        var camera = GarageCameraController.Instance;
        // Remembered before the drag, so that the check measures how far the drag and the turn of
        // the wheel have moved the view from here.
        float around = camera.View.Around;
        await player.Drag(new(300, 350), new(750, 380));
        await player.TurnWheel(4);
        await player.Wait(1);
        player.Check("a drag turns the car", MathF.Abs(Degrees.Between(around, camera.View.Around)) > 60);
        await player.Picture("turned");
        await player.Click(new Vector2(500, 350), clicks: 2);

        await player.Click("GarageMain");
        await player.Wait(0.6f);
        // The missing "no" button tells the two popups apart: a question has one, as the purchase
        // in GarageVisit shows, while this message has only the "yes" that closes it below.
        player.Check("without the money nothing is offered", !player.Sees("PopupNo"));
        await player.Picture("short-of-money");
        await player.Click("PopupYes");
    }

    private static async Task Buy(Player player)
    {
        var economy = GameEconomyManager.Instance;
        economy.AddMoney(60_000);
        player.Game.Get<CurrencyEffectState>().PlayCurrencyEffect(CurrencyEffectType.MoneyAndCoin);
        await player.Wait(0.5f);
        await player.Picture("money-appears");
        await player.Wait(0.6f);
        await player.Picture("money-flies");

        // Browse left the supercar filter on. BrowseTo goes only through the listed cars, so the
        // list has to be complete again first.
        await player.Click("FilterAll");
        await player.BrowseTo(Car);
        // Worked out before the purchase, while the money is still untouched. With 65,000 in hand
        // and a price of 40,000 it is 25,000; a car charged twice would leave less and fail the
        // check below.
        int left = economy.GetMoney() - (int)CarPurchase.PriceOf(Car)!.Price;
        await player.Click("GarageMain");
        await player.Wait(1);
        await player.Picture("question");
        await player.Click("PopupYes");
        await player.Wait(0.7f);
        await player.Picture("bought");
        player.Check("the car is bought and paid once", CarPurchase.IsOwned(Car) && economy.GetMoney() == left);

        await player.Click("BodyKit1");
        // The main button is to act on the kit, so the kit must have replaced the plain car on the
        // stand before it is clicked.
        await player.UntilOnStand(Kit);
        await player.Click("GarageMain");
        await player.Click("PopupYes");
        // Follows the length of the celebration, with half a second to spare, so a longer
        // celebration does not make the button be read too early.
        await player.Wait(Celebration.Seconds + 0.5f);
        player.Check("with its kit it can be selected", player.MainButton() == GarageButtonStates.Select);
        await player.Picture("kit");
    }

    private static async Task MakeItOnesOwn(Player player)
    {
        await player.Click(nameof(CustomizeScreen.Action.Customize));
        // Each row names the category to open, the choice to click in it and the item to buy. Only
        // the paint needs two different names for the last two: the swatch is clicked, but the
        // body paint is what is bought.
        foreach (
            var (category, choice, item) in ((string, string, string)[])
                [
                    (AnchorNames.PAINT_ANCHOR, "Swatch5", AnchorNames.PAINT_BODY_ANCHOR),
                    (AnchorNames.RIM_ANCHOR, "Rim_cross", "Rim_cross"),
                    (AnchorNames.SPOILER_ANCHOR, "Spoiler_ducktail", "Spoiler_ducktail"),
                ]
        )
        {
            await player.Click(category);
            await player.Click(choice);
            await player.Wait(1);
            await player.Picture(choice);
            // The purchase comes after the picture, so the picture shows the part while it is only
            // being tried on. The callback tells Customize.Buy which button to click here.
            await Customize.Buy(player, item, () => player.Click("TuningButton"));
        }

        await player.Click("Back");
        await player.UntilInGarageScreen();
        await player.Wait(1);
        await player.Picture("finished");
    }

    private static async Task DriveOff(Player player)
    {
        // Must be taken before the drive, as both checks below measure against it.
        var made = Customize.LookAndMoneyOf(player.Game);
        await player.Click("GarageMain");
        await player.Click("Singleplayer");
        await player.Click("FreeRide");
        await player.Click("Select");
        await player.UntilInGarageScreen();
        await player.Click("GarageMain");
        await SceneLoaderManager.Settled();
        // Equal looks alone would also pass if the wrong car had been selected all along, so the
        // look must name the kit too.
        player.Check("it is that car on the road", Customize.LookOf(player.Game) == made.Look && made.Look.Contains(Kit));
        await player.GetReadyToDrive();
        await player.DriveAround(3);
        await player.Picture("on-the-road");
        // Look and money are compared as a pair, so a lost part fails the check as much as a
        // changed sum does.
        player.Check("after a restart all is as it was", await player.InSecondGame(Customize.LookAndMoneyOf) == made);
    }
}
