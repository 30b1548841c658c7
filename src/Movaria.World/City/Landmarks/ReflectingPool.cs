using Movaria.City.Props;

namespace Movaria.City.Landmarks;

/// <summary>A long pool on the lawn of a mall, which mirrors what stands at its end.</summary>
internal sealed class ReflectingPool : MallGrounds
{
    protected override void Furnish(CityChunk chunk, Frame frame, float deep, Func<Vector3, float, bool> isIn, ref Dice dice)
    {
        const float half = 62,
            near = 27,
            far = 39;
        var mesh = chunk.GroundBuilder;
        mesh.Patch("Kerb", frame, -half - .8f, half + .8f, near - .8f, far + .8f, .05f);
        mesh.Patch("Water", frame, -half, half, near, far, .07f);
        for (var x = -68f; x <= 68; x += 8.5f)
            if (isIn(frame.At(x, 0, far + 8), 2))
                chunk.Tree(frame.At(x, 0, far + 8), x % 17 == 0 ? chunk.Style.Ornament : chunk.Style.Trees[0], ref dice, 1.1f);
    }
}
