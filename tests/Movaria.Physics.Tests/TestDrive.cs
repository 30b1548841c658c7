using System.Text.Json;

namespace Movaria.Physics.Tests;

/// <summary>One car of a class on a track, with a script at the wheel.</summary>
internal sealed class TestDrive : IDisposable
{
    private static readonly JsonSerializerOptions Reading = new() { IncludeFields = true, PropertyNameCaseInsensitive = true };

    public TestDrive(string carClass, Action<PhysicsWorld>? track = null, float kmh = 0, VehicleSpec? spec = null)
    {
        (track ?? (world => TestTrack.AddPlain(world, 300, 2000)))(World);
        Vehicles = new VehicleSystem(World);
        Car = Vehicles.Add(spec ?? Spec(carClass), Pose.Origin, 0, LayerMask.All);
        Car.Teleport(Pose.Origin, kmh / 3.6f);
    }

    public PhysicsWorld World { get; } = new();

    public VehicleSystem Vehicles { get; }

    public VehicleSimulation Car { get; }

    public float Time { get; private set; }

    public float SpeedKmh => Car.State.Speed * 3.6f;

    public Vector3 Position => Car.Body.Pose.Position;

    /// <summary>Degrees to the right.</summary>
    public float Heading => Degrees.Between(0, Degrees.FromRotation(Car.Body.Rotation).Y);

    /// <summary>The most it has leaned so far, in degrees.</summary>
    public float WorstTilt { get; private set; }

    public static VehicleSpec Spec(string carClass) =>
        Read<VehicleSpec>(File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "driving", carClass + ".json")));

    public static T Read<T>(string json) => JsonSerializer.Deserialize<T>(json, Reading)!;

    /// <summary>Drives until the script returns null or the time is up.</summary>
    public void Run(float seconds, Func<VehicleInput?> driver)
    {
        for (float end = Time + seconds; Time < end && driver() is { } input; Time += World.FixedStep)
        {
            Car.Input = input;
            World.Step();
            float upright = MathF.Min(1, Vector3.Transform(Vector3.UnitY, Car.Body.Rotation).Y);
            WorstTilt = MathF.Max(WorstTilt, float.RadiansToDegrees(MathF.Acos(upright)));
        }
    }

    public void Run(float seconds, VehicleInput input) => Run(seconds, () => input);

    /// <summary>Throttle that holds a speed.</summary>
    public VehicleInput Cruise(float kmh) => new() { Throttle = Math.Clamp(0.15f + kmh / 500 + (kmh - SpeedKmh) * 0.12f, 0, 1) };

    public float BrakingDistance()
    {
        var from = Position;
        Run(30, () => SpeedKmh < 0.2f ? null : new VehicleInput { Brake = 1 });
        return Vector3.Distance(from, Position);
    }

    public void Dispose() => World.Dispose();
}
