using Movaria.Physics.Vehicles.Wheels;

namespace Movaria.Physics.Tests;

public sealed class HandlingTests
{
    public static TheoryData<string> Classes => ["hatchback", "sports", "super", "suv", "van", "truck", "bus"];

    [Fact]
    public void AppearsAtSpeedWithoutAJoltAndRunsStraight()
    {
        using var drive = new TestDrive("hatchback");
        drive.Car.Teleport(Pose.At(new Vector3(0, 0.8f, 50)), 25);
        drive.Run(0.3f, () => drive.Cruise(90));
        Assert.InRange((drive.Car.State.Acceleration - Vector3.UnitY).Length(), 0, 0.15f);

        drive.Run(15, () => drive.Cruise(90));
        Assert.InRange(drive.Position.X, -0.3f, 0.3f);
    }

    [Fact]
    public void TurnsRoundOnTheHandBrakeAndStaysOnItsWheels()
    {
        using var drive = new TestDrive("hatchback", kmh: 60);
        drive.Run(0.25f, new VehicleInput { Steer = 1 });
        drive.Run(4, () => drive.Heading > 110 ? null : new VehicleInput { Steer = 1, HandBrake = 1 });

        Assert.True(drive.Heading > 110);
        Assert.InRange(drive.WorstTilt, 0, 10);
    }

    [Fact]
    public void AStrongCarDriftsOnlyWithoutItsElectronics()
    {
        Assert.InRange(SecondsSideways(DriveMode.SportPlus with { TractionSlip = 0, Stability = 0 }), 1.5f, 6);
        Assert.InRange(SecondsSideways(DriveMode.Sport), 0, 0.3f);

        static float SecondsSideways(DriveMode mode)
        {
            using var drive = new TestDrive("sports", kmh: 45);
            drive.Car.Mode = mode;
            float seconds = 0;
            drive.Run(6, Drift);
            return seconds;

            // Turn in on the throttle, then steer against the slide as a player does.
            VehicleInput? Drift()
            {
                var way = drive.Car.Body.Velocity;
                float slide = way.Length() < 2 ? 0 : Degrees.Between(float.RadiansToDegrees(MathF.Atan2(way.X, way.Z)), drive.Heading);
                seconds += slide is > 12 and < 60 ? drive.World.FixedStep : 0;
                float steer = drive.Time < 0.8f ? 1 : Math.Clamp((18 - slide) * 0.05f, -1, 1);
                return new VehicleInput
                {
                    Throttle =
                        drive.Time < 0.3f ? 0
                        : slide > 40 ? 0.4f
                        : 1,
                    Steer = steer,
                };
            }
        }
    }

    [Fact]
    public void ItsElectronicsReportOnlyWheelspinAndSlides()
    {
        Assert.Equal((false, false), Reported(125, time => new VehicleInput { Throttle = 0.5f, Steer = time % 0.8f < 0.3f ? 1 : 0 }));
        Assert.Equal((false, false), Reported(25, time => new VehicleInput { Throttle = 0.2f, Steer = time < 1.5f ? 1 : 0 }));
        Assert.Equal((true, false), Reported(0, _ => new VehicleInput { Throttle = 1 }));
        Assert.Equal((false, true), Reported(90, time => new VehicleInput { Steer = time < 1 ? 1 : 0, HandBrake = time is > 0.5f and < 1 ? 1 : 0 }));

        static (bool Wheelspin, bool Slide) Reported(float kmh, Func<float, VehicleInput> driver)
        {
            using var drive = new TestDrive("sports", kmh: kmh);
            var reported = (Wheelspin: false, Slide: false);
            drive.Run(3, Watch);
            return reported;

            VehicleInput? Watch()
            {
                reported.Wheelspin |= drive.Car.State.TractionActive;
                reported.Slide |= drive.Car.State.StabilityActive;
                return driver(drive.Time);
            }
        }
    }

    [Fact]
    public void GrassSlowsItDownAndRainLengthensItsStops()
    {
        using TestDrive road = new("hatchback", kmh: 72),
            grass = new("hatchback", kmh: 72),
            wet = new("hatchback", kmh: 72),
            dry = new("hatchback", kmh: 72);
        TestTrack.AddBlock(grass.World, new Vector3(0, 0, -50), 50, 900, 0.02f, 0, Surface.Grass);
        road.Run(4, new VehicleInput { Gear = 0 });
        grass.Run(4, new VehicleInput { Gear = 0 });
        wet.Car.Wetness = 1;

        Assert.True(road.SpeedKmh - grass.SpeedKmh > 4);
        Assert.InRange(wet.BrakingDistance() / dry.BrakingDistance(), 1.2f, 1.5f);
    }

    [Theory]
    [MemberData(nameof(Classes))]
    public void AWildDriverCannotTurnItOver(string carClass)
    {
        using var drive = new TestDrive(carClass, world => TestTrack.AddPlain(world, 6000, 12000, tile: 200));
        drive.Car.Teleport(Pose.At(new Vector3(0, 0, 6000)));
        drive.Car.Mode = DriveMode.SportPlus;
        var random = new Random(1);
        while (drive.Time < 60)
        {
            var input = new VehicleInput
            {
                Throttle = random.NextSingle() < 0.75f ? 1 : 0,
                Brake = random.NextSingle() < 0.15f ? 1 : 0,
                Steer = random.Next(-1, 2),
                HandBrake = random.NextSingle() < 0.1f ? 1 : 0,
            };
            drive.Run(0.2f + random.NextSingle() * 2.5f, input);
        }

        Assert.InRange(drive.WorstTilt, 0, 12);
    }
}
