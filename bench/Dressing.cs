/*
 * Holds two measurements. Dressing opens the garage's clothes screen, lets first pictures and idle
 * work pass, and then puts on tops in two rounds: each top once, then a hundred changes that go
 * through the same tops again. Memory is read between and after the rounds, so growth isn't
 * confused with first loading. Walking leaves the car in a free ride and measures the run that
 * follows.
 */
using System.Diagnostics;
using Movaria.Engine.Window;
using Movaria.Game.Characters;
using Movaria.Game.Characters.Catalogue;
using Movaria.Game.Driving.Keys;
using Movaria.Game.FreeRide;
using Movaria.Game.Garage.Dressing;
using Movaria.Game.Menus;
using Movaria.Game.OnFoot;
using Movaria.Game.Startup;

namespace Movaria.Bench;

/// <summary>A hundred changes of clothes: how soon each is on, and whether memory stays flat.</summary>
internal sealed class Dressing : WorstCase
{
    private const int Changes = 100;

    public override void Run(Meter meter)
    {
        using var game = Meter.CreateGame();
        game.Finish(new GarageOpening().Open(game));
        var drivers = game.Get<CharacterCustomizeManager>();
        // The outfit controller may not exist yet, and its first clothes must be on before others
        // are tried.
        game.StepUntil(() => drivers.GetActiveOutfitController() is { } dressed && dressed.WaitForInitialEquipAsync().IsCompleted, atMost: 120);
        UIManager.Instance.OpenScreen<CustomizeCharacterScreen>();
        game.StepFor(3);
        game.Dispatcher.IsInLockstep = false;
        var outfits = drivers.GetActiveOutfitController()!;
        var tops = outfits.Character.Outfits.FindAll(outfit => outfit.Category == OutfitCategory.Top);
        using (game.Get<Display>().PictureWanted.Take())
        {
            // In the first picture the driver compiles the shaders: up to 4 s, which a player spends behind the loading screen.
            game.Step();
            // The interface paints ahead what a screen may need, one thing in each idle frame.
            using (game.Get<PictureModule>().Covered.Take())
                game.StepFor(3);
        }

        meter.Frames(game, 60, "idle");
        Round("first-time", tops.Count);
        meter.Memory("memory-before");
        Round("again", Changes);
        meter.Memory("memory-after");

        void Round(string name, int count)
        {
            var milliseconds = new double[count];
            int change = 0;
            Task dressing = Task.CompletedTask;
            long start = 0;
            // One callback both ends a change and begins the next, so a time is exact only to a
            // frame. With a count of 3, calls at change 0, 1 and 2 put on a top, those at 1, 2 and
            // 3 store the time of the one before, and then change is 4 and nothing more happens.
            meter.Frames(game, count * 60, $"{name}.frame", () =>
            {
                if (dressing.IsCompleted && change <= count)
                {
                    if (change > 0)
                        milliseconds[change - 1] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
                    start = Stopwatch.GetTimestamp();
                    if (change < count)
                        dressing = outfits.AddTemporaryOutfitToCharacterAsync(tops[change % tops.Count]);
                    change++;
                }

                Thread.Sleep(1);
            });
            Array.Sort(milliseconds);
            // After sorting, the middle entry is the median, the upper of the two for an even
            // count: index 50 of 100.
            meter.Print($"{name}.median", milliseconds[count / 2], "ms");
            meter.Print($"{name}.longest", milliseconds[^1], "ms");
        }
    }
}

/// <summary>Through the streets on foot.</summary>
internal sealed class Walking : WorstCase
{
    public override void Run(Meter meter)
    {
        using var game = Meter.StartDrive(new FreeRideOpening());
        game.StepFor(2);
        game.World.Find<FreeRideEnterExit>()!.Press();
        game.StepFor(3);
        var input = game.Get<InputModule>();
        // The key is never released, so the character keeps going through both measurements.
        input.Later(() => input.KeyDown(DrivingBinding.Of(DrivingAction.Throttle).Key));
        meter.Frames(game, 120, "first-steps");
        meter.Frames(game, 600, "running");
        meter.Memory();
    }
}
