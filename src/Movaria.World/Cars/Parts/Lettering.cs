using Movaria.Cars.Geometry;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Parts;

/// <summary>Chrome capitals for boot lids, drawn with a few straight strokes.</summary>
public static class Lettering
{
    // Strokes as pairs of points on a grid of 3 x 5: x 0-2, y 0-4.
    private static readonly Dictionary<char, string> Strokes = new()
    {
        ['A'] = "0014 1420 0121",
        ['B'] = "0004 0414 1423 2312 1202 1221 2110 1000",
        ['E'] = "0004 0424 0212 0020",
        ['G'] = "2404 0400 0020 2022 2212",
        ['I'] = "1014",
        ['K'] = "0004 0224 0220",
        ['L'] = "0400 0020",
        ['N'] = "0004 0420 2024",
        ['O'] = "0004 0424 2420 2000",
        ['R'] = "0004 0424 2422 2202 1220",
        ['S'] = "2404 0402 0222 2220 2000",
        ['T'] = "0424 1014",
        ['U'] = "0400 0020 2024",
        ['V'] = "0410 1024",
        ['X'] = "0024 0420",
    };

    /// <summary>The place faces the reader, as <see cref="Fittings.Facing"/> makes it: its x axis runs to his left.</summary>
    public static void Add(MeshData mesh, char letter, Matrix4x4 place, float height)
    {
        if (!Strokes.TryGetValue(char.ToUpperInvariant(letter), out string? strokes))
        {
            return;
        }

        var mirrored = Matrix4x4.CreateScale(-1f, 1f, 1f) * place;
        float unit = height / 4f;
        foreach (string stroke in strokes.Split(' '))
        {
            Vector2 from = new(stroke[0] - '1', stroke[1] - '2'),
                to = new(stroke[2] - '1', stroke[3] - '2');
            var middle = (from + to) / 2f * unit;
            var along = (to - from) * unit;
            var turn = Matrix4x4.CreateRotationZ(MathF.Atan2(along.Y, along.X));
            Solids.Box(
                mesh,
                "Chrome",
                turn * Matrix4x4.CreateTranslation(middle.X * 1.15f, middle.Y, 0f) * mirrored,
                new Vector3(along.Length() + 0.006f, 0.0065f, 0.004f),
                0.0015f
            );
        }
    }
}
