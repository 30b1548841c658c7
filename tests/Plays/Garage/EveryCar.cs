/*
 * Takes two pictures of each car the cars manager lists, with the screen's content hidden so that
 * nothing covers the car. Each car is spawned and awaited on its stand before the camera turns to
 * 38 and then to 152 degrees, so ten cars would give twenty pictures.
 */
using Movaria.Engine.Window;
using Movaria.Game.Cars;
using Movaria.Game.Garage;
using Movaria.Game.Garage.Views;
using Movaria.Game.Startup;

namespace Movaria.Plays.Garage;

/// <summary>Small pictures of all cars, front and rear, for a contact sheet.</summary>
internal sealed class EveryCar : Play
{
    public override bool RunsInCi => false;

    public override float TimeLimit => 1000;

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 0.1f;
        await player.Open<GarageOpening>();
        player.Game.Get<Display>().Resize(960, 540);
        player.Game.Get<UiRoot>().Screen.Content.Visible = false;
        foreach (string car in CarsManager.Instance.GetAllCars())
        {
            GarageCarSpawner.Instance.SpawnCar(car, raiseEvent: true, car);
            await player.UntilOnStand(car);
            foreach (var (side, around) in ((string, float)[])[("front", 38), ("rear", 152)])
            {
                GarageCameraController.Instance.TurnTo(around);
                // Gives the camera time to come round; a picture taken at once could still show
                // the previous side.
                await player.Wait(1);
                await player.Picture($"{car}-{side}");
            }
        }
    }
}
