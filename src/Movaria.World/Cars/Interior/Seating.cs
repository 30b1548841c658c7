using Movaria.Cars.Body;
using Movaria.Cars.Design;

namespace Movaria.Cars.Interior;

/// <summary>Where people sit; everything inside the car, and the interior camera, is placed from here.</summary>
public sealed record Seating(Vector3 Eye, Vector3 Hip, Vector3 WheelCentre, float DashTop, float DashEdge, float Cowl)
{
    public const float WheelTilt = 24f;

    public static Seating For(CarDesign car, BodySurface surface)
    {
        var size = car.Size;
        if (!car.Side.Cabin)
        {
            // High above the axle, right behind the windscreen.
            float hip = size.NoseZ - 1.2f,
                level = car.Side.BeltFront + 0.5f;
            return new(
                new(-0.62f, level, hip),
                new(-0.62f, level - 0.68f, hip),
                new(-0.62f, level - 0.42f, hip + 0.45f),
                car.Side.BeltFront - 0.02f,
                hip + 0.7f,
                size.NoseZ - 0.22f
            );
        }

        float z = size.FrontAxle - 1.42f - (car.Side.CowlBehindAxle - 0.28f) * 0.75f;
        float belt = surface.Belt(z + 0.5f);
        float eye = MathF.Min(size.Height - 0.235f, belt + 0.275f);
        float x = -MathF.Min(0.38f, size.Width * 0.2f);
        float cowl = surface.CowlLine(0f);
        return new(
            new Vector3(x, eye, z - 0.03f),
            new Vector3(x, eye - 0.64f, z),
            new Vector3(x, eye - 0.385f, z + 0.42f),
            MathF.Min(belt - 0.01f, car.Side.Cowl - 0.05f),
            MathF.Min(z + 0.66f, cowl - 0.3f),
            cowl
        );
    }
}
