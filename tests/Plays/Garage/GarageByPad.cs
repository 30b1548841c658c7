/*
 * Goes through the garage by button presses, with a stick and a trigger for the camera. The local
 * Press sends the buttons one by one, and the checks read the result from the garage screen, the
 * camera and the purchases. The steps build on each other: each row of presses starts from the
 * focus and the car that the row before it left behind.
 */
using Movaria.Game.Economy;
using Movaria.Game.Garage;
using Movaria.Game.Garage.Views;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Startup;

namespace Movaria.Plays.Garage;

/// <summary>Browsing, turning, trying a kit, buying it with its car and selecting that, with nothing but the gamepad.</summary>
internal sealed class GarageByPad : Play
{
    public override async Task Run(Player player)
    {
        await player.Open<GarageOpening>();
        // Enough money is set before the garage is entered, so that the purchase of the bundle is
        // not turned down for lack of it.
        GameEconomyManager.Instance.SetMoney(100_000);
        await player.Wait(0.5f);
        await Press(PadButton.Down, PadButton.Down, PadButton.South);
        await player.UntilInGarageScreen();
        await Press(PadButton.RightShoulder, PadButton.RightShoulder, PadButton.RightShoulder, PadButton.Right);
        player.Check("shoulders turn the categories, the cross the cars", player.Garage().CurrentCar == "asterin");

        float around = GarageCameraController.Instance.View.Around;
        player.Move(PadAxis.RightX, 1);
        player.Move(PadAxis.RightTrigger, 1);
        await player.Wait(0.35f);
        player.Move(PadAxis.RightX, 0);
        player.Move(PadAxis.RightTrigger, 0);
        await player.Wait(0.6f);
        // The absolute difference lets the car turn either way. The angle is read 0.6 s after
        // stick and trigger are let go, so it is not taken in the middle of the push.
        player.Check("the stick turns the car", MathF.Abs(Degrees.Between(around, GarageCameraController.Instance.View.Around)) > 45);

        await Press(PadButton.Down, PadButton.South);
        // The kit has an id of its own on the stand, so waiting for "asterin" would not tell that
        // the kit has been put on.
        await player.UntilOnStand("asterin_Bodykit_1");
        await player.Picture("kit");
        await Press(PadButton.Up, PadButton.South, PadButton.South);
        player.Check("the bundle brings car and kit", CarPurchase.IsOwned("asterin_Bodykit_1"));
        await Press(PadButton.South);
        player.Check("selecting leads to the main menu", UIManager.Instance.CurrentScreen is MainMenuScreen);
        await player.UntilOnStand("asterin_Bodykit_1");
        await player.Wait(3);
        await player.Picture("menu");

        // The pause after each button lets focus, popups and screens follow before the next one is
        // sent. Three buttons therefore take at least 1.2 s.
        async Task Press(params PadButton[] buttons)
        {
            foreach (var button in buttons)
            {
                await player.Press(button);
                await player.Wait(0.4f);
            }
        }
    }
}
