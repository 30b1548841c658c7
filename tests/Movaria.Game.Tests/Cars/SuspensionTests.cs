using Movaria.Cars.Design;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Suspension;
using Movaria.Game.Driving;
using Movaria.Game.Startup;
using Movaria.Game.Tests.Driving;
using Movaria.Physics.Vehicles;

namespace Movaria.Game.Tests.Cars;

public sealed class SuspensionTests
{
    private static readonly SuspensionTuningState[] Extremes =
    [
        Everywhere(length: 0.15f, scale: 1.5f, camber: -10, offset: 0.05f, grip: 1.5f, center: -0.5f),
        Everywhere(length: 0.15f, scale: 0.1f, camber: 10, offset: -0.05f, grip: 0.5f, center: 0.5f),
        Everywhere(length: 0.35f, scale: 0.6666667f, camber: 0, offset: -0.05f, grip: 1.5f, center: 0.5f),
        Everywhere(length: 0.35f, scale: 1.5f, camber: 4, offset: 0.2f, grip: 1, center: 0),
        Everywhere(length: float.NaN, scale: float.PositiveInfinity, camber: -1e9f, offset: float.NaN, grip: -3, center: 1e9f),
        new()
        {
            FrontSpringLength = 0.35f,
            RearSpringLength = 0.15f,
            RearForceScale = 1.5f,
        },
    ];

    [Fact]
    public void NoSettingLetsACarSinkShakeOrFallOver()
    {
        using var game = GameSetup.Create();
        var faults = new List<string>();
        foreach (var car in game.Get<CarDesigns>().All)
        {
            var (id, stock) = (car.Id, game.Get<CarFactory>().SpecOf(car));
            for (int i = 0; i < Extremes.Length; i++)
            {
                using var track = new Track(Set(stock, Extremes[i]).Tune(stock));
                track.Run(3, new VehicleInput { Brake = 1 });
                var (rest, tilt) = (track.Car.Body.Pose.Position, track.WorstTilt);
                track.Run(1, new VehicleInput { Brake = 1 });
                float moved = (track.Car.Body.Pose.Position - rest).Length();
                if (MathF.Abs(rest.Y) > 0.06f || tilt > 3 || moved > 0.002f)
                    faults.Add($"{id}, setting {i}: at rest it stands {rest.Y:0.000} m high, leans {tilt:0.0} degrees and moves {moved:0.0000} m");

                track.Car.Teleport(Movaria.Physics.Bodies.Pose.Origin, 15);
                foreach (float steer in (float[])[1, -1, 1, 0])
                    track.Run(1.5f, new VehicleInput { Throttle = 0.6f, Steer = steer });
                if (track.WorstTilt > 16)
                    faults.Add($"{id}, setting {i}: leans {track.WorstTilt:0} degrees in a bend");
            }
        }

        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void ASoftHighCarLeansMoreThanAStiffLowOne()
    {
        using var game = GameSetup.Create();
        var stock = game.Get<CarFactory>().SpecOf(game.Get<CarDesigns>().Get("veyle"));
        float Lean(SuspensionTuningState state)
        {
            using var track = new Track(Set(stock, state).Tune(stock));
            track.Car.Teleport(Movaria.Physics.Bodies.Pose.Origin, 17);
            track.Run(3, new VehicleInput { Throttle = 0.3f, Steer = 0.8f });
            return track.WorstTilt;
        }

        float soft = Lean(Everywhere(length: 0.35f, scale: 0.6666667f, camber: 0, offset: 0, grip: 1, center: 0)),
            stiff = Lean(Everywhere(length: 0.15f, scale: 1.5f, camber: 0, offset: 0, grip: 1, center: 0));
        Assert.True(soft > 1.5f * stiff, $"{soft:0.0} against {stiff:0.0} degrees");
    }

    [Fact]
    public void AnUntouchedStateLeavesACarAsItWasBuilt()
    {
        using var game = GameSetup.Create();
        var stock = game.Get<CarFactory>().SpecOf(game.Get<CarDesigns>().Get("veyle"));
        var setup = new SuspensionSetup(stock);
        var tuned = Set(stock, SuspensionRuntimeApplier.Resolve(setup, null, null)).Tune(stock);
        Assert.Equal(stock.Front, tuned.Front);
        Assert.Equal(stock.Rear, tuned.Rear);
        Assert.Equal(stock.Chassis.CenterOfMassHeight, tuned.Chassis.CenterOfMassHeight, 1e-5f);
        Assert.Equal(stock.Chassis.FrontWeight, tuned.Chassis.FrontWeight, 1e-5f);
    }

    [Fact]
    public void AnEntryOfTheDefaultsCountsAsUntouched()
    {
        using var game = GameSetup.Create();
        var setup = new SuspensionSetup(game.Get<CarFactory>().SpecOf(game.Get<CarDesigns>().Get("pip")));
        var database = new SuspensionDefaultsDatabase();
        database.Upsert(new CarSuspensionDefaults { CarId = "pip" });
        database.Upsert(
            new CarSuspensionDefaults
            {
                CarId = "pip",
                CenterOfMass = new Vector3(0, 0.4f, 0.1f),
                Wheels =
                [
                    new WheelSuspensionDefaults
                    {
                        WheelName = "FrontLeft",
                        SpringMaxForce = 1,
                        SpringMaxLength = 0.2f,
                        Camber = -2,
                    },
                ],
            }
        );

        var car = game.World.Create("Car");
        Assert.Equal("Axle/Wheel", SuspensionDefaultsDatabase.GetTransformPath(car.AddChild("Axle").AddChild("Wheel"), car));
        Assert.False(database.TryGetDefaults("", out _));
        Assert.True(database.TryGetDefaults("pip", out var defaults));
        var front = setup.Baselines(defaults)[0];
        front.ApplyScale(1);
        Assert.Equal(front.RecommendedMinForce * SuspensionAutoTuner.RecommendedSafetyFactor, setup.Wheels[0].SpringMaxForce);
        Assert.Equal(0.4f, SuspensionRuntimeApplier.Resolve(setup, defaults, null).CenterOfMassY);
    }

    private static SuspensionSetup Set(Physics.Vehicles.Specs.VehicleSpec stock, SuspensionTuningState state)
    {
        var setup = new SuspensionSetup(stock);
        SuspensionRuntimeApplier.Apply(setup, null, SuspensionRuntimeApplier.Resolve(setup, null, state));
        return setup;
    }

    /// <param name="center">Against the usual half metre above the road; 0 for the car's own.</param>
    private static SuspensionTuningState Everywhere(float length, float scale, float camber, float offset, float grip, float center) =>
        new()
        {
            FrontSpringLength = length,
            RearSpringLength = length,
            FrontForceScale = scale,
            RearForceScale = scale,
            FrontCamber = camber,
            RearCamber = camber,
            FrontOffset = offset,
            RearOffset = offset,
            ForwardGripScale = grip,
            SideGripScale = grip,
            CenterOfMassY = center == 0 ? 0 : 0.5f + center,
            CenterOfMassZ = center,
        };
}
