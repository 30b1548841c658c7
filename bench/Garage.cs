/*
 * Opens the garage and goes through the list of cars three times, timing each change from the
 * request until the stand is no longer busy. The first two rounds let preparation finish before
 * each request, and the third asks again at once. Comparing the memory printed after each round
 * shows whether it grows.
 */
using System.Diagnostics;
using Movaria.Game.Garage;
using Movaria.Game.Garage.Carousel;
using Movaria.Game.Menus;
using Movaria.Game.Startup;

namespace Movaria.Bench;

/// <summary>Browses all cars: how soon the next one stands there, and whether memory stays flat.</summary>
internal sealed class Garage : WorstCase
{
    public override void Run(Meter meter)
    {
        using var game = Meter.CreateGame();
        game.Finish(new GarageOpening().Open(game));
        UIManager.Instance.OpenScreen<UIGarage>();
        var (garage, stand, icons) = (game.World.Find<UIGarage>()!, GarageCarSpawner.Instance, game.Get<DefaultCarIcons>());

        game.Dispatcher.IsInLockstep = false;
        Round("first-round", waits: true);
        Round("second-round", waits: true);
        Round("without-a-pause", waits: false);
        game.StepFor(1);
        meter.Frames(game, 10, "first-pictures");
        meter.Frames(game, 60, "still");

        void Round(string name, bool waits)
        {
            var milliseconds = new double[garage.FilteredEntries.Count];
            for (int i = 0; i < milliseconds.Length; i++)
            {
                // This wait comes before the clock starts, so preparing the next car and drawing
                // icons aren't part of the time. Without waits the loop ends immediately.
                for (; waits && (!stand.IsPrepared || icons.IsBusy); Thread.Sleep(1))
                    game.Step();
                long start = Stopwatch.GetTimestamp();
                garage.NextCar();
                for (; stand.IsBusy; Thread.Sleep(1))
                    game.Step();
                milliseconds[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            }

            // Sorted for the median and the longest; the list needs at least one car.
            Array.Sort(milliseconds);
            meter.Print($"{name}.next-car.median", milliseconds[milliseconds.Length / 2], "ms");
            meter.Print($"{name}.next-car.longest", milliseconds[^1], "ms");
            meter.Memory($"{name}.memory");
        }
    }
}
