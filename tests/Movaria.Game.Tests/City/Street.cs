using Movaria.Game.City;
using Movaria.Game.City.Traffic;
using Movaria.Game.Driving;

namespace Movaria.Game.Tests.City;

/// <summary>A free ride in which the player's car is thrown at things.</summary>
internal sealed class Street : IDisposable
{
    private readonly StartedGame _game = StartedGame.InFreeRide("asterin");

    /// <summary>Wherever the game has let the ride begin, the tests begin in the same place.</summary>
    public Street()
    {
        TrafficManager.Instance.ClearTrafficOnArea(Vector3.Zero, 10000);
        Car.Teleport(Map.Places.Starts[0].Pose);
        TrafficManager.Instance.Refill();
    }

    public GameHost Host => _game.Host;

    public CityMap Map { get; } = CityMap.Instance;

    public VehicleController Car => Map.Player!;

    public void TakeAwayTheTraffic()
    {
        Map.Traffic.Options.VehicleCount = 0;
        TrafficManager.Instance.ClearTrafficOnArea(Vector3.Zero, 10000);
    }

    /// <summary>Lets the car roll from one point towards another.</summary>
    public void Throw(Vector3 from, Vector3 towards, float speed)
    {
        var way = towards - from;
        Car.InputSource = new NoFeet();
        Car.Transmission.ShiftInto(0, instant: true);
        Car.Teleport(Pose.Facing(from + Vector3.UnitY * .5f, way), speed);
    }

    public void Dispose()
    {
        _game.Dispose();
        Assert.Empty(_game.Complaints);
    }

    private sealed class NoFeet : IDrivingInput
    {
        public float Steering() => 0;

        public float Throttle() => 0;

        public float Brakes() => 0;

        public float Clutch() => 1;

        public float Handbrake() => 0;

        public bool Horn() => false;

        public bool EngineStartStop() => false;
    }
}
