using Movaria.People.Figure;

namespace Movaria.People.Face;

/// <summary>Where the features of a face are, relative to the point between the eyes inside the head.</summary>
internal static class FaceLayout
{
    public const float MouthHeight = -.0655f;

    /// <summary>Degrees by which an upper lid turns down over the eye.</summary>
    public const float LidClosing = 43;

    public static float NoseTip(BodyShape shape) => shape.Pick(-.0330f, -.0305f);

    public static Vector3 Eye(BodyShape shape, float side) => new(side * shape.Pick(.0318f, .0322f), 0, shape.Pick(.0562f, .0536f));

    public static float EyeRadius(BodyShape shape) => shape.Pick(.0200f, .0212f);
}
