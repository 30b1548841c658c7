using Movaria.People.Figure;

namespace Movaria.People.Face;

/// <summary>Where the features of a face are, relative to the point between the eyes inside the head.</summary>
internal static class FaceLayout
{
    public const float MouthHeight = -.0655f;

    public static float NoseTip(BodyShape shape) => shape.Pick(-.0330f, -.0305f);

    public static Vector3 Eye(BodyShape shape, float side) => new(side * shape.Pick(.0315f, .0318f), 0, shape.Pick(.0578f, .0552f));

    public static float EyeRadius(BodyShape shape) => shape.Pick(.0183f, .0194f);
}
