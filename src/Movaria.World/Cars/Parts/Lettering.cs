/*
 * Draws one letter as small raised boxes. Add looks the letter up in Strokes, splits its text into
 * strokes of four digits each and puts one box per stroke into the caller's mesh. The letter is
 * centred on the origin of the given place, so spacing a word is left to the caller.
 */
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
        ['C'] = "2404 0400 0020",
        ['D'] = "0004 0414 1423 2321 2110 1000",
        ['E'] = "0004 0424 0212 0020",
        ['F'] = "0004 0424 0212",
        ['G'] = "2404 0400 0020 2022 2212",
        ['H'] = "0004 2024 0222",
        ['I'] = "1014",
        ['K'] = "0004 0224 0220",
        ['L'] = "0400 0020",
        ['M'] = "0004 0412 1224 2420",
        ['N'] = "0004 0420 2024",
        ['O'] = "0004 0424 2420 2000",
        ['P'] = "0004 0424 2422 2202",
        ['Q'] = "0004 0424 2420 2000 1120",
        ['R'] = "0004 0424 2422 2202 1220",
        ['S'] = "2404 0402 0222 2220 2000",
        ['T'] = "0424 1014",
        ['U'] = "0400 0020 2024",
        ['V'] = "0410 1024",
        ['W'] = "0400 0012 1220 2024",
        ['X'] = "0024 0420",
        ['Y'] = "0412 2412 1210",
    };

    /// <summary>The place faces the reader, as <see cref="Fittings.Facing"/> makes it: its x axis runs to his left.</summary>
    public static void Add(MeshData mesh, char letter, Matrix4x4 place, float height, string material = "Chrome")
    {
        // Lower case finds the capital. A character without an entry adds nothing, but
        // TailTrim.ModelName still steps on by its pitch, which leaves a gap in the word.
        if (!Strokes.TryGetValue(char.ToUpperInvariant(letter), out string? strokes))
            return;

        var mirrored = Matrix4x4.CreateScale(-1f, 1f, 1f) * place;
        float unit = height / 4f;
        foreach (string stroke in strokes.Split(' '))
        {
            // Taking off '1' and '2' centres the grid: "0014" runs from (-1, -2) to (0, 2).
            Vector2 from = new(stroke[0] - '1', stroke[1] - '2'),
                to = new(stroke[2] - '1', stroke[3] - '2');
            var middle = (from + to) / 2f * unit;
            var along = (to - from) * unit;
            var turn = Matrix4x4.CreateRotationZ(MathF.Atan2(along.Y, along.X));
            // The matrices act from left to right: turned about its own middle, moved, then
            // mirrored. The extra unit of length fills the corners where strokes meet, so an
            // upright of 4 units becomes 5 long.
            Solids.Box(
                mesh,
                material,
                turn * Matrix4x4.CreateTranslation(middle.X * 1.15f, middle.Y, 0f) * mirrored,
                new Vector3(along.Length() + unit, unit, 0.004f),
                0.0015f
            );
        }
    }
}
