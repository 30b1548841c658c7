/*
 * Runs an hour of simulated traffic on one map's road network, first with 100 cars and then with
 * 1000, and prints what a step costs. Run builds the network once and gives each car count a new
 * TrafficWorld. Measure advances that world step by step and lets a Referee look at it after each
 * one.
 */
using Movaria.Game.Startup;
using Movaria.Roads.Building;
using Movaria.Roads.Description;
using Movaria.Traffic;
using Movaria.Traffic.Checks;

namespace Movaria.Bench;

/// <summary>The traffic alone, all over the first map: what a step costs, and what a referee sees in an hour.</summary>
internal sealed class Traffic : WorstCase
{
    /// <summary>
    /// The cast cuts off any fraction, so the hour holds whole steps only.
    /// </summary>
    private const int StepsAnHour = (int)(3600 / TrafficWorld.StepSeconds);

    public override void Run(Meter meter)
    {
        using var game = GameSetup.Create();
        var network = RoadNetworkBuilder.Build(game.Get<Assets>().Read<MapDescription>("maps/WashingtonDC"));
        foreach (int cars in (int[])[100, 1000])
        {
            var options = new TrafficOptions
            {
                VehicleCount = cars,
                WalkerCount = 100,
                AddDistance = 0,
                RemoveDistance = 3000,
                WalkerDistance = 3000,
            };
            Measure(meter, $"{cars}-cars", new TrafficWorld(network, options));
        }
    }

    private static void Measure(Meter meter, string name, TrafficWorld traffic)
    {
        var referee = new Referee(traffic);
        var milliseconds = new double[StepsAnHour];
        long garbage = 0;
        for (int step = 0; step < StepsAnHour; step++)
        {
            // Only Advance lies between the readings, so the referee's own time and garbage stay
            // out of the figures.
            long bytes = GC.GetAllocatedBytesForCurrentThread();
            double start = ThreadTime.Milliseconds;
            traffic.Advance(TrafficWorld.StepSeconds);
            milliseconds[step] = ThreadTime.Milliseconds - start;
            garbage += GC.GetAllocatedBytesForCurrentThread() - bytes;
            referee.Watch(step * TrafficWorld.StepSeconds);
        }

        Array.Sort(milliseconds);
        // Once sorted, the middle entry is the median, which a few slow steps hardly move; the
        // garbage below is a mean.
        meter.Print($"{name}.step", milliseconds[StepsAnHour / 2], "ms");
        meter.Print($"{name}.garbage", garbage / (double)StepsAnHour, "B");
        meter.Print($"{name}.collisions", referee.Crashes, "times");
        meter.Print($"{name}.red-lights", referee.RedLights, "times");
        meter.Print($"{name}.people-hit", referee.PeopleHit, "times");
        meter.Print($"{name}.longest-wait", referee.LongestWait, "s");
        referee.Notes.ForEach(Console.Error.WriteLine);
    }
}
