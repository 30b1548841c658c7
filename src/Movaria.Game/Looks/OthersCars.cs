using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Driving;

namespace Movaria.Game.Looks;

/// <summary>Spawns cars that aren't the player's into a running game. They are built in the background, so that no frame takes long.</summary>
public sealed class OthersCars(CarsDatabase catalogue, VehicleTuningController tuning, Log log)
{
    /// <param name="variationId">The id of a car or of a body kit.</param>
    /// <param name="furnish">Runs before the car wakes up.</param>
    /// <returns>To be put in its place in each frame, and destroyed by whoever asked for it. Null if there is no such car, or no parent any more.</returns>
    public async Task<GuidedCar?> Bring(string variationId, TuningData look, SceneObject? parent = null, Template? furnish = null)
    {
        if (catalogue.FindVariation(variationId) is not { } variation)
        {
            log.Warning($"There is no car \"{variationId}\" to bring");
            return null;
        }

        var car = await new CarSpawner(CarRole.Other).SpawnCar(variationId, parent, Dress, tuning.PartsOf(variation, look));
        // Making a car leaves some 50 MB of garbage, which .NET would collect much later. This collection runs in the background.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
        return car?.GetRequired<GuidedCar>();

        void Dress(SceneObject made)
        {
            made.GetRequired<DressedVehicle>().FirstLook = look;
            furnish?.Invoke(made);
        }
    }
}
