using Movaria.Game.Cars;
using Movaria.Game.Looks;

namespace Movaria.Game.Scenarios;

/// <summary>Cars as the factory makes them, for scenes without a player.</summary>
internal static class TestCars
{
    public static async Task<SceneObject?> Bring(GameHost game, string id, SceneObject parent)
    {
        var look = game.Get<VehicleTuningController>().GetFactoryTuningData(id);
        return (await game.Get<OthersCars>().Bring(id, look, parent))?.Object;
    }

    /// <summary>The first of the catalogue.</summary>
    public static string[] Ids(GameHost game, int count) =>
        [.. game.Get<CarsDatabase>().GetCarEntriesSingleplayer().Take(count).Select(entry => entry.CarRepo.Design.Id)];
}
