using Movaria.Cars;
using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Cars.Parts;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Suspension;
using Movaria.Game.Driving;
using Movaria.Game.Startup;
using Movaria.Physics.Vehicles.Specs;
using Movaria.Physics.Vehicles.Wheels;

namespace Movaria.Game.Tests.Cars;

/// <summary>Whether the wheels of every car stay in their arches, as these are cut into its body.</summary>
public sealed class WheelRoomTests
{
    private const float FullLock = 36,
        Tolerance = 0.005f;

    private static readonly SuspensionTuningState[] Settings =
    [
        .. from length in (float[])[0.15f, 0.2f, 0.35f]
        from camber in (float[])[-10, -5, 0, 10]
        from offset in (float[])[-0.05f, 0.05f]
        select new SuspensionTuningState
        {
            FrontSpringLength = length,
            RearSpringLength = length,
            FrontCamber = camber,
            RearCamber = camber,
            FrontOffset = offset,
            RearOffset = offset,
        },
    ];

    [Fact]
    public void NoSettingOfTheSuspensionPushesAWheelThroughTheBody()
    {
        using var game = GameSetup.Create();
        var faults = new List<string>();
        foreach (var car in game.Get<CarDesigns>().All)
        {
            var arches = new Arches(car, game.Get<CarFactory>().SpecOf(car));
            foreach (float kitLower in (float[])[0, .. car.Kits.Select(kit => kit.Lower)])
            {
                // Some wheels touch their arches when a hard landing presses the springs together. No setting may make it worse.
                float landing = arches.FurthestOut(null, kitLower, isLanding: true);
                foreach (var setting in Settings)
                {
                    float standing = arches.FurthestOut(setting, kitLower, isLanding: false),
                        worse = arches.FurthestOut(setting, kitLower, isLanding: true) - landing;
                    if (standing > Tolerance || worse > 2 * Tolerance)
                        faults.Add(
                            $"{car.Id}, body {kitLower} m lower, springs {setting.FrontSpringLength} m, camber {setting.FrontCamber}, offset "
                                + $"{setting.FrontOffset} m: {standing * 1000:0} mm outside at rest, {worse * 1000:0} mm more than stock when landing"
                        );
                }
            }
        }

        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    private sealed class Arches(CarDesign car, VehicleSpec stock)
    {
        private readonly BodySurface _surface = new(car);
        private readonly WheelMount[] _mounts = [.. CarBuilder.Build(car, Detail.Far).Mounts.Where(mount => !mount.Left)];

        /// <summary>Metres by which a tyre stands out of the metal around its arch.</summary>
        public float FurthestOut(SuspensionTuningState? setting, float kitLower, bool isLanding)
        {
            var setup = new SuspensionSetup(stock);
            SuspensionRuntimeApplier.Apply(setup, null, SuspensionRuntimeApplier.Resolve(setup, null, setting));
            var spec = setup.Tune(stock);
            return _mounts.Max(mount =>
            {
                var stance = (mount.Rear ? setup.Rear : setup.Front).On(car, kitLower);
                float travel = isLanding ? (mount.Rear ? spec.Rear : spec.Front).BumpTravel : 0;
                float[] angles = mount.Steered && !isLanding ? [-FullLock, 0, FullLock] : [0];
                return angles.Max(steer =>
                {
                    var place = stance.PlaceOf(mount, new WheelStance(travel, steer, 0), car.Body.ArchGap);
                    place.Translation += new Vector3(0, stance.Lower, 0);
                    return FurthestOut(mount, place);
                });
            });
        }

        private float FurthestOut(WheelMount mount, Matrix4x4 place)
        {
            var size = car.Size;
            float half = (mount.Rear && size.RearTyreWidth > 0 ? size.RearTyreWidth : size.TyreWidth) / 2,
                furthest = 0;
            for (int i = 0; i < 72; i++)
            {
                var (up, along) = MathF.SinCos(i * MathF.Tau / 72);
                // The tyre's wall and the edges of its tread.
                foreach (var (across, radius) in ((float, float)[])[(half, 0.9f), (half - 0.03f, 1), (0.03f - half, 1)])
                {
                    var p = Vector3.Transform(new Vector3(across, up * radius * size.WheelRadius, along * radius * size.WheelRadius), place);
                    bool isBesideMetal = p.Y > size.Clearance + 0.05f && p.Z > size.TailZ && BodyCutter.ArchField(car, p, mount.Centre.Z, 0) > 0;
                    if (isBesideMetal)
                        furthest = MathF.Max(furthest, _surface.Evaluate(p) - SideParts.ExtraTrack(car));
                }
            }

            return furthest;
        }
    }
}
