/*
 * Reads the car designs in the background and waits for them, and only then creates the
 * CarsManager.
 */
using Movaria.Cars.Design;
using Movaria.Game.Core;

namespace Movaria.Game.Cars;

internal sealed class CarsStart : IStartSteps
{
    public IEnumerable<StartStep> Steps => [new(StartPlace.Cars, StartCarsManager)];

    private static async Task StartCarsManager(GameHost game)
    {
        var designs = game.Get<CarDesigns>();
        await game.Dispatcher.InBackground(() => designs.All);
        CarsManager.InitGO();
    }
}
