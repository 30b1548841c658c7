using Movaria.Game.City;
using Movaria.Game.City.Traffic;
using Movaria.Game.FreeRide;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Movaria.Rendering;

namespace Movaria.Bench;

/// <summary>
/// A minute of driving through the city with a hundred cars around. The draw calls go out empty: what is measured is
/// our work, not the graphics driver's.
/// </summary>
internal class Street : WorstCase
{
    private const int FramesAMinute = 3600;

    protected virtual int Cars => 100;

    protected virtual int Minutes => 1;

    protected virtual DayTime DayTime => DayTime.Sunset;

    public override void Run(Meter meter)
    {
        using var game = Meter.StartDrive(new FreeRideOpening { DayTime = DayTime });
        var player = new Player(game, new PlayReport(TextWriter.Null), "bench", pictureFolder: null);
        game.Finish(game.Get<WalkerLooks>().Make());
        var (traffic, renderer) = (CityMap.Instance.Traffic, game.Get<Renderer>());
        traffic.Options.VehicleCount = Cars;
        renderer.MeasureCpuOnly = true;
        game.Finish(player.GetReadyToDrive(lights: true));

        var driver = player.Tour(metres: (Minutes + 1) * 1500);
        int drawCalls = 0;
        List<double> culling = [],
            submitting = [];
        void Drive()
        {
            driver.Step();
            culling.Add(renderer.Statistics.CullMilliseconds);
            submitting.Add(renderer.Statistics.SubmitMilliseconds);
            drawCalls = Math.Max(drawCalls, renderer.Statistics.DrawCalls);
        }

        meter.Frames(game, FramesAMinute / 4, "warming", Drive);
        meter.Memory("memory-before");
        meter.Frames(game, Minutes * FramesAMinute, eachFrame: Drive);
        // Submitting is the driver's time, even with nothing to draw.
        meter.Print("picture.culling", culling.Order().ElementAt(culling.Count / 2), "ms");
        meter.Print("picture.submitting", submitting.Order().ElementAt(submitting.Count / 2), "ms");
        meter.Print("draw-calls.most", drawCalls, "calls");
        meter.Print("cars", traffic.Vehicles.Count, "cars");
        meter.Print("driven", driver.Along, "m");
        meter.Memory();
    }
}

/// <summary>Ten minutes in dense traffic, in the rain, when the street is drawn a second time for its mirror image.</summary>
internal sealed class RushHour : Street
{
    protected override int Cars => Plays.City.RushHour.Cars;

    protected override int Minutes => 10;

    protected override DayTime DayTime => DayTime.Rain;
}
