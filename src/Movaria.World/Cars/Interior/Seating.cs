using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Physics.Bodies;

namespace Movaria.Cars.Interior;

/// <summary>Where people sit; everything inside the car, and the interior camera, is placed from here.</summary>
public sealed record Seating(CabinStyle Style, Vector3 Eye, Vector3 Hip, Vector3 WheelCentre, float DashTop, float DashEdge, float Cowl)
{
    public static readonly Vector2 ClusterSize = new(0.32f, 0.12f),
        ScreenSize = new(0.256f, 0.144f);

    /// <summary>Its Z runs down the steering column.</summary>
    public Pose Wheel => Pose.At(WheelCentre, new Vector3(Style.WheelTilt, 0, 0));

    /// <summary>The instruments: where the driver sees them through the upper half of the wheel.</summary>
    public Pose Cluster
    {
        get
        {
            var through = Wheel.ToWorld(Vector3.UnitY * Style.WheelRadius * 0.6f) - Eye;
            return Pose.At(Eye + through * ((DashEdge - 0.02f - Eye.Z) / through.Z), new Vector3(16, 0, 0));
        }
    }

    /// <summary>In the middle or within the driver's reach, and turned towards him.</summary>
    public Pose Screen =>
        Pose.At(
            new Vector3(Eye.X == 0f ? 0.32f : MathF.Min(0.01f, Eye.X + 0.38f), MathF.Min(DashTop + 0.025f, Eye.Y - 0.235f), DashEdge - 0.04f),
            new Vector3(12, 14, 0)
        );

    /// <summary>Above the line of sight, and as far forward as the glass leaves room for it.</summary>
    public Vector3 RearMirror(BodySurface surface)
    {
        float RoofAt(float z) => surface.Leave(new Vector3(0f, Eye.Y - 0.2f, z), Vector3.UnitY).Y;
        float y = Eye.Y + MathF.Min(0.14f, (RoofAt(Eye.Z) - Eye.Y) * 0.36f),
            z = Math.Clamp(surface.Leave(new Vector3(0f, y + 0.04f, Eye.Z), Vector3.UnitZ).Z - 0.06f, Eye.Z + 0.46f, Eye.Z + 0.7f);

        // Under a flat windscreen it comes nearer and over to the driver, rather than down in front of the road.
        while (RoofAt(z) - 0.06f < Eye.Y + 0.045f && z > Eye.Z + 0.39f)
            z -= 0.01f;
        return new Vector3(z < Eye.Z + 0.46f ? -0.07f : 0f, MathF.Min(y, RoofAt(z) - 0.06f), z);
    }

    public static Seating For(CarDesign car, BodySurface surface)
    {
        var (size, style) = (car.Size, CabinStyle.Of(car));
        if (!car.Side.Cabin)
        {
            // High above the axle, right behind the windscreen.
            float hip = size.NoseZ - 1.2f,
                level = car.Side.BeltFront + (car.Category == "bus" ? 0.65f : 0.5f);
            return new(
                style,
                new(-0.62f, level, hip),
                new(-0.62f, level - 0.68f, hip),
                new(-0.62f, level - 0.385f, hip + 0.47f),
                level - 0.35f,
                hip + 0.7f,
                size.NoseZ - 0.22f
            );
        }

        float z = size.FrontAxle - 1.42f - (car.Side.CowlBehindAxle - 0.28f) * 0.75f;
        float belt = surface.Belt(z + 0.5f);
        // Behind a high bonnet one sits higher, as far as roof and arm rest allow.
        float eye = MathF.Min(size.Height - 0.235f, belt + Math.Clamp(car.Side.Cowl + 0.3f - belt, 0.275f, 0.38f));
        // In the lowest cars the view is taken from a little above the eyes, or the bonnet would hide the road.
        float lift = Math.Clamp(car.Side.Cowl + 0.3f - eye, 0f, car.Side.Open ? 0.05f : 0.02f);
        float x = car.SingleSeater ? 0f : -MathF.Min(0.38f, size.Width * 0.2f);
        float cowl = surface.CowlLine(0f);
        return new(
            style,
            new Vector3(x, eye + lift, z - 0.03f),
            new Vector3(x, eye - 0.64f, z),
            new Vector3(x, eye + lift - 0.315f, z + 0.45f),
            MathF.Max(eye - 0.29f, MathF.Min(belt - 0.01f, car.Side.Cowl - 0.05f)),
            MathF.Min(z + 0.66f, cowl - 0.3f),
            cowl
        );
    }
}
