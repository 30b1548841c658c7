using Movaria.Cars.Design;
using Movaria.Physics.Vehicles.Specs;

namespace Movaria.Cars;

/// <summary>
/// How a design drives. The record of its class gives the character (tyres, springs, the shape of the torque curve,
/// the steps between the gears); the design's own size, weight, power and top speed bend it to fit.
/// </summary>
public static class DrivingFigures
{
    private const float Driver = 75,
        AirDensity = 1.2f;

    /// <summary>The name of the record in <c>content/cars/driving</c>.</summary>
    public static string ClassOf(CarDesign car) =>
        car.Category is "bus" or "truck" or "van" or "suv"
            ? car.Category
            : (car.Data.Power / car.Data.Weight) switch
            {
                > 0.29f => "super",
                > 0.115f when car.Data.Drive != "front" => "sports",
                _ => "hatchback",
            };

    public static VehicleSpec For(CarDesign car, VehicleSpec record)
    {
        var chassis = Chassis(car, record);
        var mounts = CarBuilder.WheelMounts(car);
        float weightier = chassis.Mass / record.Chassis.Mass;

        // Power is torque times revs: the design's torque says how much of a gain comes from either.
        float stronger = car.Data.Power / PeakPower(record.Engine);
        float faster = Math.Clamp(stronger / (car.Data.Torque / record.Engine.Torque.Max(point => point[1])), 0.8f, 1.12f);
        float torque = stronger / faster;
        return record with
        {
            Name = car.FullName,
            Chassis = chassis,
            Front = Axle(record.Front, mounts.First(mount => !mount.Rear), weightier),
            Rear = Axle(record.Rear, mounts.First(mount => mount.Rear), weightier),
            Engine = Engine(record.Engine, torque, faster),
            Gearbox = record.Gearbox with
            {
                FinalDrive =
                    record.Gearbox.FinalDrive
                    * faster
                    * (record.Gearbox.SpeedLimit / car.Data.TopSpeed)
                    * (car.Size.WheelRadius / record.Rear.Tyre.Radius),
                ClutchTorque = record.Gearbox.ClutchTorque * torque,
                LaunchRpm = record.Gearbox.LaunchRpm * faster,
                SpeedLimit = car.Data.TopSpeed,
            },
            Drive = Drive(car, record.Drive),
            Aero = record.Aero with { DragArea = DragArea(car, record, chassis.Mass) },
        };
    }

    /// <summary>In kW.</summary>
    public static float PeakPower(EngineSpec engine) =>
        engine.Torque.Where(point => point[0] <= engine.RedlineRpm).Max(point => point[0] * point[1]) * MathF.Tau / 60_000;

    private static ChassisSpec Chassis(CarDesign car, VehicleSpec record)
    {
        var (size, like) = (car.Size, record.Chassis);
        bool drivesLikeItsClass = car.Data.Drive == "front" || record.Drive.FrontShare < 1;
        return new ChassisSpec(
            car.Data.Weight + Driver,
            new Vector3(size.Width, size.Height, size.Length),
            size.Wheelbase,
            // Even the lowest car gets up a kerb.
            MathF.Max(size.Clearance, 0.16f),
            // A tall and narrow design would lie on its side before its tyres let go.
            like.CenterOfMassHeight * MathF.Min(size.Height / like.Size.Y, size.Width / like.Size.X),
            drivesLikeItsClass ? like.FrontWeight : 0.53f
        )
        {
            BodyOffset = size.NoseZ - size.Length / 2,
            BehindBody = size.TailZ - car.RearEnd,
        };
    }

    private static AxleSpec Axle(AxleSpec like, WheelMount mount, float weightier) =>
        like with
        {
            Track = 2 * MathF.Abs(mount.Centre.X),
            Tyre = like.Tyre with { Radius = mount.Centre.Y },
            AntiRoll = like.AntiRoll * weightier,
            WheelInertia = like.WheelInertia * weightier,
        };

    private static EngineSpec Engine(EngineSpec like, float torque, float faster) =>
        like with
        {
            Torque = [.. like.Torque.Select(point => (float[])[point[0] * faster, point[1] * torque])],
            RedlineRpm = MathF.Round(like.RedlineRpm * faster / 100) * 100,
            Inertia = like.Inertia * torque,
            Friction = like.Friction * torque,
            FrictionPer1000 = like.FrictionPer1000 * torque,
        };

    private static DriveSpec Drive(CarDesign car, DriveSpec like) =>
        like with
        {
            FrontShare = car.Data.Drive switch
            {
                "front" => 1,
                "rear" => 0,
                _ => like.FrontShare is > 0 and < 1 ? like.FrontShare : 0.4f,
            },
            CenterLock = MathF.Max(like.CenterLock, car.Data.Torque),
        };

    /// <summary>By its frontal area, but never so much that the car misses its top speed.</summary>
    private static float DragArea(CarDesign car, VehicleSpec record, float mass)
    {
        float top = car.Data.TopSpeed / 3.6f;
        float spare = 0.85f * car.Data.Power * 1000 / top - mass * 9.81f * record.Rear.Tyre.RollingResistance;
        float bySize = record.Aero.DragArea * car.Size.Width * car.Size.Height / (record.Chassis.Size.X * record.Chassis.Size.Y);
        return MathF.Min(bySize, spare / (0.5f * AirDensity * top * top));
    }
}
