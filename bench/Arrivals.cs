/*
 * Starts a free ride and measures the player's car alone, then brings in the models one by one,
 * 400 frames for each. No car is taken away again, so each model arrives among those before it,
 * and the last frames are measured with all of them.
 */
using Movaria.Game.Cars;
using Movaria.Game.FreeRide;
using Movaria.Game.Looks;
using Movaria.Game.States;
using Movaria.Rendering;

namespace Movaria.Bench;

/// <summary>Other players' cars appear beside the player, one after another: what the longest frame of it costs, and what each frame costs with them.</summary>
internal sealed class Arrivals : WorstCase
{
    private static readonly string[] Models = ["pip", "sarissa", "stallard", "fulmina_Bodykit_1", "gritstone", "metroline", "hauler", "quillon"];

    public override void Run(Meter meter)
    {
        using var game = Meter.StartDrive(new FreeRideOpening());
        game.Get<Renderer>().MeasureCpuOnly = true;
        meter.Frames(game, 60, "warming");
        meter.Frames(game, 300, "alone");
        var place = LevelManager.Instance.PlayerCar!.Transform.Pose;
        foreach (var (index, model) in Models.Index())
        {
            var look = FactoryCarParts.GetData(game.Get<CarsDatabase>().FindVariation(model)!.Design);
            look.CarPartCollection.GetCarParts().Find(part => part.Id.StartsWith("Rim"))!.Id = "Rim_mesh";
            Task? arrival = null;
            meter.Frames(game, 400, model, () =>
            {
                // The first frame begins the arrival, and later frames find the task already set.
                // Places count from the player's first pose, 12 further along for each model:
                // index 2 stands at (-4, 0, 24).
                arrival ??= game.Get<OthersCars>()
                    .Bring(model, look, furnish: car => car.Transform.Pose = place with { Position = place.ToWorld(new Vector3(-4, 0, 12 * index)) });
                if (!arrival.IsCompleted)
                    Thread.Sleep(2);
            });
            // Also catches an arrival that failed or is still under way after its 400 frames.
            if (arrival is not { IsCompletedSuccessfully: true })
                throw new InvalidOperationException($"{model} has not come");
        }

        meter.Frames(game, 600, "in-company");
        meter.Memory();
    }
}
