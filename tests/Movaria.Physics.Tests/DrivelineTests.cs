using Movaria.Physics.Vehicles.Power;

namespace Movaria.Physics.Tests;

public sealed class DrivelineTests
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ADumpedClutchStallsOnlyAnEngineThatMay(bool canStall)
    {
        using var drive = new TestDrive("hatchback");
        (drive.Car.Transmission, drive.Car.CanStall) = (Transmission.Manual, canStall);
        drive.Run(
            1,
            new VehicleInput
            {
                Clutch = 1,
                Gear = 3,
                Brake = 0.3f,
            }
        );
        drive.Run(
            2,
            new VehicleInput
            {
                Clutch = 0,
                Gear = 3,
                Brake = 0.3f,
            }
        );
        Assert.Equal(!canStall, drive.Car.State.IsEngineRunning);

        drive.Run(1.5f, new VehicleInput { Clutch = 1, Brake = 0.3f });
        Assert.InRange(drive.Car.State.Rpm, 600, 1200);
    }

    [Fact]
    public void AStrongerEngineIsQuickerAndReachesMore()
    {
        float SpeedAfter(float seconds, float from, float strength)
        {
            using var drive = new TestDrive("hatchback", world => TestTrack.AddPlain(world, 300, 4000), from);
            drive.Car.Strength = strength;
            drive.Run(seconds, new VehicleInput { Gear = 1, Throttle = 1 });
            return drive.SpeedKmh;
        }

        Assert.InRange(SpeedAfter(8, 0, 2), SpeedAfter(8, 0, 1) * 1.25f, SpeedAfter(8, 0, 1) * 2);
        Assert.InRange(SpeedAfter(30, 160, 2) / SpeedAfter(30, 160, 1), 1.2f, 1.3f);
    }

    [Fact]
    public void DrivesBackwards()
    {
        using var drive = new TestDrive("hatchback");
        drive.Run(4, new VehicleInput { Gear = -1, Throttle = 0.6f });

        Assert.InRange(drive.SpeedKmh, -60, -12);
    }

    [Fact]
    public void AHeldCarSleepsUntilTheThrottleIsTouchedAndThenCreeps()
    {
        using var drive = new TestDrive("hatchback");
        drive.Car.AutoHold = true;
        drive.Run(5, new VehicleInput());
        Assert.False(drive.Car.Body.IsAwake);
        Assert.InRange(drive.Position.Length(), 0, 0.02f);

        drive.Run(0.3f, new VehicleInput { Throttle = 0.3f });
        drive.Run(6, new VehicleInput());
        Assert.InRange(drive.SpeedKmh, 2, 10);
    }

    [Fact]
    public void WithItsEngineOffACarStaysOnASlopeInNeutral()
    {
        using var drive = new TestDrive("hatchback", world => TestTrack.AddPlain(world, 300, 2000, (_, z) => z / 20));
        (drive.Car.AutoHold, drive.Car.Transmission) = (true, Transmission.Manual);
        drive.Car.SetEngine(running: false);
        drive.Run(5, new VehicleInput { Gear = 0, Ignition = false });
        Assert.InRange(drive.Position.Z, -0.2f, 0.2f);
    }

    [Fact]
    public void AFrozenCarHangsInTheAir()
    {
        using var drive = new TestDrive("hatchback");
        drive.Car.Body.Teleport(Pose.At(new Vector3(0, 3, 0)));
        drive.Car.Freeze();
        drive.Run(1, new VehicleInput { Throttle = 1 });
        Assert.Equal(3, drive.Position.Y, 0.001f);

        drive.Car.Unfreeze();
        drive.Run(2, new VehicleInput { Brake = 1 });
        Assert.Equal(0, drive.Position.Y, 0.05f);
    }
}
