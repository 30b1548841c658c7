using System.Text.Json.Nodes;
using Movaria.Physics.Vehicles.Towing;

namespace Movaria.Physics.Tests;

/// <summary>Each trailer behind a vehicle that may pull it.</summary>
public sealed class TowingTests
{
    public static TheoryData<string, string> Teams =>
        new()
        {
            { "box", "hatchback" },
            { "car-carrier", "suv" },
            { "semi-trailer", "truck" },
        };

    [Theory]
    [MemberData(nameof(Teams))]
    public void FollowsCalmlyAtSpeed(string kind, string carClass)
    {
        float kmh = carClass == "truck" ? 80 : 100;
        using var drive = new TestDrive(carClass, kmh: kmh, spec: TugOf(carClass));
        var trailer = Attach(drive, kind);
        float worst = 0;

        drive.Run(3, () => drive.Cruise(kmh));
        // Around something on the road, and back.
        drive.Run(0.5f, () => drive.Cruise(kmh) with { Steer = 0.25f });
        drive.Run(1, () => drive.Cruise(kmh) with { Steer = -0.25f });
        drive.Run(0.5f, () => drive.Cruise(kmh) with { Steer = 0.25f });
        drive.Run(4, () => drive.Cruise(kmh));
        drive.Run(3, () =>
        {
            worst = MathF.Max(worst, MathF.Abs(AngleOf(trailer)));
            return drive.Cruise(kmh);
        });

        Assert.InRange(drive.SpeedKmh, kmh - 15, kmh + 5);
        Assert.InRange(worst, 0, 1);
        Assert.InRange(GapOf(trailer), 0, 0.03f);
        Assert.InRange(TiltOf(trailer), 0, 3);
    }

    [Theory]
    [MemberData(nameof(Teams))]
    public void JackKnifesWithoutHarmAndPullsStraightAgain(string kind, string carClass)
    {
        using var drive = new TestDrive(carClass, spec: TugOf(carClass));
        var trailer = Attach(drive, kind);
        float widest = 0,
            fastest = 0,
            farthest = 0,
            steepest = 0;

        drive.Run(25, () =>
        {
            widest = MathF.Max(widest, MathF.Abs(AngleOf(trailer)));
            fastest = MathF.Max(fastest, trailer.Body.Velocity.Length());
            farthest = MathF.Max(farthest, GapOf(trailer));
            steepest = MathF.Max(steepest, TiltOf(trailer));
            return new VehicleInput
            {
                Gear = -1,
                Throttle = 0.6f,
                Steer = 1,
            };
        });
        Assert.InRange(widest, trailer.Spec.LargestAngle - 15, trailer.Spec.LargestAngle + 4);
        Assert.InRange(fastest, 0.5f, 15);
        Assert.InRange(farthest, 0, 0.08f);
        Assert.InRange(steepest, 0, 12);

        drive.Run(3, new VehicleInput { Brake = 1, Gear = 1 });
        drive.Run(25, () => drive.Cruise(25));
        Assert.InRange(MathF.Abs(AngleOf(trailer)), 0, 3);
    }

    [Fact]
    public void LeftAloneItStandsOnItsBrakesUntilPushedAndLockedNotEvenThen()
    {
        using var drive = new TestDrive("hatchback");
        var trailer = Attach(drive, "box");
        drive.Run(2, () => drive.Cruise(20));
        drive.Run(3, new VehicleInput { Brake = 1 });
        trailer.Detach();
        var place = trailer.Body.Pose;
        drive.Run(5, () => drive.Cruise(20));
        Assert.InRange(Vector3.Distance(place.Position, trailer.Body.Pose.Position), 0, 0.05f);
        Assert.InRange(TiltOf(trailer), 0, 2);

        trailer.IsLocked = true;
        Ram();
        Assert.Equal(0, Vector3.Distance(place.Position, trailer.Body.Pose.Position), 0.1f);
        trailer.IsLocked = false;
        Ram();
        Assert.True(Vector3.Distance(place.Position, trailer.Body.Pose.Position) > 0.3f);

        void Ram()
        {
            drive.Car.Teleport(Pose.At(trailer.Body.Pose.Position - Vector3.UnitZ * 9), 7);
            drive.Run(2, new VehicleInput());
        }
    }

    /// <summary>A lorry that pulls a semi-trailer has nothing behind its cab.</summary>
    private static VehicleSpec TugOf(string carClass)
    {
        var spec = TestDrive.Spec(carClass);
        return carClass != "truck"
            ? spec
            : spec with
            {
                Chassis = spec.Chassis with { Size = spec.Chassis.Size with { Z = 2.35f }, BodyOffset = spec.Chassis.Wheelbase / 2 + 0.25f },
            };
    }

    private static Trailer Attach(TestDrive drive, string kind)
    {
        string file = File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "trailers", kind + ".json"));
        var trailer = drive.Vehicles.Add(TestDrive.Read<TrailerSpec>(JsonNode.Parse(file)!["spec"]!.ToJsonString()), Pose.Origin, 0, LayerMask.All);
        var chassis = drive.Car.Spec.Chassis;
        var hitch =
            trailer.Spec.HitchHeight > 1
                ? new Vector3(0, trailer.Spec.HitchHeight, -chassis.Wheelbase / 2 + 0.25f)
                : new Vector3(0, trailer.Spec.HitchHeight, chassis.BodyOffset - chassis.Size.Z / 2 - 0.13f);
        trailer.AttachTo(drive.Car, hitch, inLine: true);
        return trailer;
    }

    /// <summary>Degrees that it stands to the right of the car's direction.</summary>
    private static float AngleOf(Trailer trailer) =>
        Degrees.Between(Degrees.FromRotation(trailer.Car!.Body.Rotation).Y, Degrees.FromRotation(trailer.Body.Rotation).Y);

    private static float TiltOf(Trailer trailer) =>
        float.RadiansToDegrees(MathF.Acos(MathF.Min(1, Vector3.Transform(Vector3.UnitY, trailer.Body.Rotation).Y)));

    /// <summary>Metres between ball and coupling.</summary>
    private static float GapOf(Trailer trailer) =>
        Vector3.Distance(trailer.Car!.Body.Pose.ToWorld(trailer.Hitch), trailer.Body.Pose.ToWorld(trailer.Spec.Coupling));
}
