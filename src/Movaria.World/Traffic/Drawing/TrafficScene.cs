using Movaria.Rendering;
using Movaria.Rendering.Lighting;
using Movaria.Rendering.Scene;
using Movaria.Roads.Network;

namespace Movaria.Traffic.Drawing;

/// <summary>Shows the traffic: poses, brake lamps, indicators, headlights.</summary>
public sealed class TrafficScene(Renderer renderer, CarFleet fleet, TrafficWorld traffic)
{
    private sealed class Shown(DrawnObject car, LocalLight beam)
    {
        public DrawnObject Car { get; } = car;
        public LocalLight Beam { get; } = beam;
        public (bool Brakes, Indicator Indicator, bool Lamps)? State { get; set; }
        public bool IsUsed { get; set; }
    }

    private readonly Dictionary<Vehicle, Shown> _cars = [];
    private readonly List<Vehicle> _gone = [];

    public void Update(float seconds)
    {
        var lamps = renderer.Environment.Night > .2f || renderer.Environment.Rain > .3f;
        foreach (var shown in _cars.Values)
            shown.IsUsed = false;
        foreach (var vehicle in traffic.Vehicles)
        {
            var pose = traffic.PoseOf(vehicle);
            if (!_cars.TryGetValue(vehicle, out var shown))
                _cars[vehicle] = shown = Create(vehicle, pose);
            shown.IsUsed = true;
            shown.Car.Transform = CarFleet.PlaceOf(pose.Position, pose.Heading);
            shown.Beam.Position = pose.Position + pose.Heading * vehicle.Length * .5f + new Vector3(0, .65f, 0);
            shown.Beam.Direction = Vector3.Normalize(pose.Heading + new Vector3(0, -.05f, 0));
            // The relay clicks at 1.5 Hz, each car in its own time.
            var indicator = (seconds * 1.5f + vehicle.Id * .37f) % 1 < .5f ? vehicle.Indicator : Indicator.Off;
            if (shown.State == (vehicle.IsBraking, indicator, lamps))
                continue;
            shown.State = (vehicle.IsBraking, indicator, lamps);
            Light(shown, vehicle.IsBraking, indicator, lamps);
        }
        _gone.Clear();
        foreach (var (vehicle, shown) in _cars)
            if (!shown.IsUsed)
                _gone.Add(vehicle);
        foreach (var vehicle in _gone)
        {
            _cars[vehicle].Car.Remove();
            renderer.Remove(_cars[vehicle].Beam);
            _cars.Remove(vehicle);
        }
    }

    private Shown Create(Vehicle vehicle, VehiclePose pose) =>
        new(
            fleet.Add(vehicle.Type.Name, pose.Position, pose.Heading, vehicle.Id * .6180339f % 1),
            renderer.Add(
                new LocalLight
                {
                    Colour = new Vector3(120, 113, 99),
                    Range = 40,
                    ConeAngle = 62,
                    On = false,
                }
            )
        );

    private static void Light(Shown shown, bool brakes, Indicator indicator, bool lamps)
    {
        shown.Beam.On = lamps;
        shown.Car.Glow("HeadLight", lamps ? new Vector3(7, 6.6f, 5.8f) : Vector3.Zero);
        shown.Car.Glow("DayLight", lamps ? new Vector3(5, 4.9f, 4.6f) : new Vector3(1.2f));
        shown.Car.Glow(
            "TailLight",
            brakes ? new Vector3(2.6f, .02f, .03f)
                : lamps ? new Vector3(.5f, .002f, .006f)
                : Vector3.Zero
        );
        shown.Car.Glow("BrakeLight", brakes ? new Vector3(4, .03f, .04f) : Vector3.Zero);
        var amber = new Vector3(4.5f, 1.5f, .05f);
        shown.Car.Glow("IndicatorLeft", indicator is Indicator.Left or Indicator.Hazard ? amber : Vector3.Zero);
        shown.Car.Glow("IndicatorRight", indicator is Indicator.Right or Indicator.Hazard ? amber : Vector3.Zero);
    }
}
