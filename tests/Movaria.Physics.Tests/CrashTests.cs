using Movaria.Physics.Vehicles.Traffic;

namespace Movaria.Physics.Tests;

public sealed class CrashTests
{
    [Fact]
    public void AWallIsOneBlowAtTheSpeedOfTheImpact()
    {
        using var drive = new TestDrive("hatchback", kmh: 50);
        TestTrack.AddBlock(drive.World, new Vector3(0, 0, 10), 20, 1, 3);
        var blows = new List<Blow>();
        drive.Car.Struck += blows.Add;
        drive.Run(1, new VehicleInput { Gear = 0 });

        var blow = Assert.Single(blows);
        Assert.InRange(blow.SpeedChange, 12, 17);
        Assert.InRange(blow.RelativeVelocity.Length(), 12.5f, 14.5f);
    }

    [Theory]
    [InlineData("hatchback", 100, 25)]
    [InlineData("sports", 160, 8)]
    [InlineData("suv", 100, 10)]
    [InlineData("truck", 60, 10)]
    public void SlidesAlongABarrierInsteadOfStickingToIt(string carClass, float kmh, float degrees)
    {
        using var drive = new TestDrive(carClass);
        TestTrack.AddBarrier(drive.World, 5.8f, 400);
        drive.Car.Teleport(Pose.At(Vector3.Zero, new Vector3(0, degrees, 0)), kmh / 3.6f);
        drive.Run(4, new VehicleInput { Throttle = 0.3f });

        Assert.True(drive.SpeedKmh > 0.6f * kmh);
        Assert.InRange(drive.WorstTilt, 0, 30);
    }

    [Fact]
    public void TrafficLeavesItsRailsForAPlayerIsShovedAndStartsAgainAsNew()
    {
        using var drive = new TestDrive("suv", kmh: 90);
        var traffic = new TrafficSystem(drive.World) { Player = drive.Car.Body };
        float z = 100;
        var car = traffic.Make(TestDrive.Spec("hatchback"), 0, LayerMask.All);
        traffic.Start(car, new TrafficTarget(new Vector3(0, 0, z), Vector3.UnitZ, 10));
        drive.World.Stepping += () =>
        {
            float speed = car.IsCrashed ? 0 : 10;
            z += speed * drive.World.FixedStep;
            car.Target = new TrafficTarget(new Vector3(0, 0, z), Vector3.UnitZ, speed);
        };
        Assert.False(car.IsPhysical);

        drive.Run(9, () => car.IsCrashed ? null : drive.Cruise(90));
        Assert.True(car.IsCrashed);

        drive.Run(4, new VehicleInput { Brake = 1 });
        traffic.TakeOut(car);
        traffic.Start(car, new TrafficTarget(new Vector3(0, 0, z = 900), Vector3.UnitZ, 10));
        drive.Run(1, new VehicleInput { Brake = 1 });
        Assert.Equal((false, false), (car.IsPhysical, car.IsCrashed));
        Assert.Equal(z, car.Body.Pose.Position.Z, 0.25f);
    }

    [Fact]
    public void ALorryOfTheTrafficIsMetWhereItsLoadEnds()
    {
        using var drive = new TestDrive("hatchback", kmh: 30);
        var (traffic, cab) = (new TrafficSystem(drive.World) { Player = drive.Car.Body }, TestDrive.Spec("truck"));
        var lorry = traffic.Make(cab with { Chassis = cab.Chassis with { BehindBody = 3 } }, 0, LayerMask.All);
        traffic.Start(lorry, new TrafficTarget(new Vector3(0, 0, 20), Vector3.UnitZ, 0));
        var blows = new List<Blow>();
        drive.Car.Struck += blows.Add;
        drive.Run(3, () => blows.Count == 0 ? drive.Cruise(30) : null);

        float end = 20 + cab.Chassis.BodyOffset - cab.Chassis.Size.Z / 2 - 3;
        Assert.Equal(end, drive.Car.Body.Pose.Position.Z + drive.Car.Spec.Chassis.BodyOffset + drive.Car.Spec.Chassis.Size.Z / 2, 0.5f);
    }

    [Theory]
    [InlineData(3, 0)]
    [InlineData(-2, 0)]
    [InlineData(0, 0.4f)]
    public void TrafficBesideThePlayerFollowsItsTargetOnWheels(float speed, float aside)
    {
        using var drive = new TestDrive("suv");
        var traffic = new TrafficSystem(drive.World) { Player = drive.Car.Body };
        var car = traffic.Make(TestDrive.Spec("hatchback"), 0, LayerMask.All);
        traffic.Start(car, new TrafficTarget(new Vector3(4, 0, 0), Vector3.UnitZ, 0));
        drive.Run(1, new VehicleInput { Brake = 1 });
        var way = new Vector3(aside, 0, speed);
        drive.World.Stepping += () => car.Target = new(car.Target.Position + way * drive.World.FixedStep, Vector3.UnitZ, speed);
        drive.Run(3, new VehicleInput { Brake = 1 });

        Assert.True(car.IsPhysical);
        Assert.InRange(Vector3.Distance(car.Body.Pose.Position, car.Target.Position), 0, 0.3f);
    }
}
