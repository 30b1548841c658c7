/*
 * Opens the garage in the plain look, covers the active car with layers and measures frames at
 * rest and while one layer moves. Then it saves the livery, ends editing and has the car wear the
 * saved text several times, timing each bake. Fill makes the layers, and Bake turns the car's
 * callback into a task that frames can poll.
 */
using System.Diagnostics;
using Movaria.Game.Garage;
using Movaria.Game.Garage.Drivers;
using Movaria.Game.Livery;
using Movaria.Game.Livery.Layers;
using Movaria.Game.Options.Quality;
using Movaria.Game.Startup;

namespace Movaria.Bench;

/// <summary>A car under 200 layers, in the plain look: one of them is dragged, and the finished livery is baked.</summary>
internal sealed class Livery : WorstCase
{
    private const int Layers = 200,
        Bakes = 10;

    public override void Run(Meter meter)
    {
        using var game = Meter.CreateGame();
        game.Finish(new GarageOpening().Open(game));
        var quality = QualitySettingsManager.InitGO();
        quality.IsPlain = true;
        quality.Apply();
        game.StepFor(2);

        var target = GarageCarSpawner.Instance.ActiveCar!.Object.GetRequired<LiveryTarget>();
        var layers = game.Get<LayerManager>();
        target.BeginEditing(layers);
        game.World.Find<GarageCharacterHolder>()!.IsAway = true;
        Fill(game, layers);
        game.StepFor(1);
        meter.Frames(game, 300, "still");

        // By Fill's numbering this is layer 101, a decal of scale 0.7, so the fourfold scale below
        // makes it 2.8, close to the 3 of the large ones.
        var dragged = layers.Layers[Layers / 2 + 1];
        layers.SelectLayer(dragged);
        game.StepFor(1);
        int frame = 0;
        // Sways between 0.2 and 0.4 across, once in about 126 frames. The next measurement
        // continues the same count.
        meter.Frames(game, 300, "dragging", () => dragged.UvPosition = new Vector2(0.3f + 0.1f * MathF.Sin(frame++ * 0.05f), 0.85f));
        dragged.Scale *= 4;
        meter.Frames(game, 300, "dragging-as-large-as-a-door", () =>
            dragged.UvPosition = new Vector2(0.3f + 0.1f * MathF.Sin(frame++ * 0.05f), 0.85f)
        );

        // Saved while editing is still on; the bakes below need only this text.
        string json = layers.SaveToJson(new(1, 1, 1), 0, 1);
        target.EndEditing();
        // The second texture: the garage always has one ready for the next car.
        game.Finish(Bake());
        var (milliseconds, bake, start) = (new List<double>(), Task.CompletedTask, 0L);
        meter.Frames(game, 1000, "baking", () =>
        {
            // Each call that finds the bake done stores its time and starts another. A start of 0
            // means that none has been timed yet, so the eleventh start closes the tenth
            // measurement.
            if (bake.IsCompleted && milliseconds.Count < Bakes)
            {
                if (start > 0)
                    milliseconds.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
                start = Stopwatch.GetTimestamp();
                bake = Bake();
            }

            Thread.Sleep(1);
        });
        meter.Print("bake.longest", milliseconds.Max(), "ms");
        meter.Memory();

        Task Bake()
        {
            var isOn = new TaskCompletionSource();
            // SetResult throws if it is called twice, so each Wear must report back just once.
            target.Wear(json, isOn.SetResult);
            return isOn.Task;
        }
    }

    /// <summary>Every decal and many texts, all over the sheet, a tenth of them as large as a door.</summary>
    private static void Fill(GameHost game, LayerManager layers)
    {
        // The fixed seed gives the same places and colours in each run.
        var random = new Random(7);
        var decals = game.Get<DecalCatalogue>().All.ToList();
        while (layers.Layers.Count < Layers)
        {
            int i = layers.Layers.Count;
            Vector2 at = new(random.NextSingle(), random.NextSingle()),
                scale = new(i % 10 == 0 ? 3 : 0.7f);
            var colour = SkiaSharp.SKColorF.FromHsv(random.Next(360), 80, 90);
            // Every fourth layer is tried as a text, and a decal takes its place if that yields
            // null. Each pass has to add a layer, or the loop wouldn't end.
            if (i % 4 != 0 || layers.AddTextLayer($"Number {i}", null, false, false, false, colour, at, scale, i * 7) is null)
                layers.AddLayer(decals[i % decals.Count], colour, at, scale, i * 7);
        }
    }
}
