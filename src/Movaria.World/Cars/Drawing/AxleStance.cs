using Movaria.Cars.Design;
using Movaria.Physics.Vehicles.Wheels;

namespace Movaria.Cars.Drawing;

/// <summary>How the wheels of one axle stand against the factory's setting.</summary>
/// <param name="Lower">Metres the body comes down over them; below zero it is raised.</param>
/// <param name="Camber">Degrees by which their tops lean outwards.</param>
/// <param name="Offset">Metres by which they stand further out.</param>
public readonly record struct AxleStance(float Lower, float Camber, float Offset)
{
    /// <summary>No setting brings the floor closer to the road.</summary>
    private const float LeastClearance = 0.06f;

    /// <summary>Metres above the edge of its arch over which a wheel that springs up swings in behind the fender.</summary>
    private const float WayIn = 0.04f;

    /// <summary>The same for how the car stands: since nothing moves, it can be less.</summary>
    private const float ShortWayIn = 0.01f;

    private const float HalfTyre = 0.16f;

    /// <summary>Metres that a tyre at full lock needs between itself and the arch.</summary>
    private const float SteeredCorner = 0.035f;

    /// <summary>
    /// The same on a car whose body kit brings it down, too. The suspension lowers it until steered wheels would touch
    /// the body; only a kit may go further.
    /// </summary>
    public AxleStance On(CarDesign car, float kitLower)
    {
        // Arches that are flared have room for a little more.
        float room = car.Body.ArchGap + (car.Body.Flare > 0 ? 0.007f : -0.003f),
            most = MathF.Min(room, car.Size.Clearance - LeastClearance);
        return this with { Lower = MathF.Min(kitLower + Lower, MathF.Max(kitLower, most)) };
    }

    /// <summary>Where a wheel of this axle is, from the car's place on the road.</summary>
    /// <param name="archGap">Metres between the tyre and the edge of its arch.</param>
    public Matrix4x4 PlaceOf(WheelMount mount, WheelStance wheel, float archGap)
    {
        // The tyre's edge goes up on a wheel that leans inwards, and comes out at the corner of one that is steered.
        float edge = HalfTyre * MathF.Sin(float.DegreesToRadians(MathF.Max(0, -Camber))),
            corner = SteeredCorner * MathF.Abs(MathF.Sin(float.DegreesToRadians(wheel.Steer))),
            standing = Lower + MathF.Max(archGap / 4, edge + corner) - archGap,
            springing = Lower + wheel.Travel - archGap,
            outside = 1 - Math.Clamp(MathF.Max(standing / ShortWayIn, springing / WayIn), 0, 1),
            camber = Camber > 0 ? Camber * outside : Camber,
            side = mount.Left ? -1 : 1;
        var place = Matrix4x4.CreateFromYawPitchRoll(float.DegreesToRadians(wheel.Steer), wheel.Spin, 0);
        if (camber != 0)
            place *= Matrix4x4.CreateRotationZ(float.DegreesToRadians(-side * camber));
        place.Translation = mount.Centre + new Vector3(side * (Offset > 0 ? Offset * outside : Offset), wheel.Travel, 0);
        return place;
    }
}
