/*
 * Turns one cross-section of (x, radius) points round the X axis, from the +X side wall over the
 * tread to -X. The detail level decides how many points the section has and whether lugs are
 * possible. For lugs the section is first lowered by their depth, then Lugs sets rows of blocks
 * through Block, whose tops reach the full radius again. Everything is appended to the caller's
 * mesh, and no state is kept between calls.
 */
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Parts;

/// <summary>A tyre around the X axis; off-road ones carry real lugs.</summary>
public static class TyreBuilder
{
    /// <summary>
    /// Add does not check against this list: at full detail a string it does not know gets the
    /// three grooves of "road" and no lugs.
    /// </summary>
    public static readonly IReadOnlyList<string> Kinds = ["road", "sport", "slick", "offroad", "mud"];

    public static void Add(MeshData mesh, float radius, float rimRadius, float width, string kind, Detail detail, int segments)
    {
        float h = width / 2f,
            wall = radius - rimRadius;
        bool lugs = kind is "offroad" or "mud" && detail == Detail.Full;
        float depth = kind == "mud" ? 0.019f : 0.014f;
        // With lugs the tread gives way by their depth, so that the block tops end at the given
        // radius. For mud and 0.35 m the tread lies at 0.331 m.
        float crown = lugs ? radius - depth : radius;
        var profile = new List<Vector2>();
        if (detail == Detail.Full)
        {
            profile.AddRange([
                new(h - 0.022f, rimRadius - 0.004f),
                new(h - 0.008f, rimRadius + 0.006f),
                new(h, rimRadius + wall * 0.42f),
                new(h - 0.004f, rimRadius + wall * 0.7f),
                new(h - 0.014f, crown - 0.011f),
                new(h - 0.03f, crown - 0.002f),
            ]);
            // Shares of the half width, which must fall from +X to -X because the points join the
            // section in this order. With lugs there are no grooves: their edges lie at the full
            // radius and would stand above the lowered tread.
            foreach (
                float groove in kind switch
                {
                    "sport" => new[] { 0.28f, -0.28f },
                    "slick" => [],
                    _ when lugs => [],
                    _ => new[] { 0.5f, 0.02f, -0.46f },
                }
            )
            {
                // On a road tyre 0.2 m wide, 0.5 gives x = 0.05: the groove opens at 0.056, is 7
                // mm deep from 0.054 to 0.046 and closes at 0.044.
                float x = groove * h,
                    cut = kind == "sport" ? 0.005f : 0.007f;
                profile.AddRange([new(x + 0.006f, radius), new(x + 0.004f, radius - cut), new(x - 0.004f, radius - cut), new(x - 0.006f, radius)]);
            }

            profile.AddRange([
                new(-h + 0.03f, crown - 0.002f),
                new(-h + 0.014f, crown - 0.011f),
                new(-h, rimRadius + wall * 0.5f),
                new(-h + 0.02f, rimRadius - 0.004f),
            ]);
        }
        else if (detail != Detail.Far)
        {
            profile.AddRange([
                new(h - 0.01f, rimRadius - 0.004f),
                new(h, radius - wall * 0.5f),
                new(h - 0.02f, radius),
                new(-h + 0.02f, radius),
                new(-h, radius - 0.05f),
            ]);
        }
        else
        {
            profile.AddRange([new(h, rimRadius), new(h - 0.01f, radius), new(-h, radius)]);
        }

        Solids.Lathe(mesh, "Tyre", Matrix4x4.Identity, profile, segments, detail <= Detail.Near ? 50f : 35f);
        if (lugs)
            Lugs(mesh, radius, h, depth, kind == "mud" ? 22 : 30);
    }

    /// <summary>Staggered blocks; the outer ones reach down the side wall, where they are seen most.</summary>
    private static void Lugs(MeshData mesh, float radius, float h, float depth, int count)
    {
        var shape = new Shape();
        float pitch = MathF.Tau / count;
        for (int i = 0; i < count; i++)
        {
            // Rows on opposite sides are half a pitch apart. With 30 blocks the pitch is 12
            // degrees, of which an outer block covers 7.2 at its foot.
            float a = i * pitch;
            Block(shape, a, pitch * 0.3f, h * 0.5f, h + 0.004f, radius, depth, shoulder: true);
            Block(shape, a + pitch / 2f, pitch * 0.3f, -h - 0.004f, -h * 0.5f, radius, depth, shoulder: true);
            Block(shape, a + pitch * 0.42f, pitch * 0.34f, h * 0.03f, h * 0.42f, radius, depth, shoulder: false);
            Block(shape, a + pitch * 0.92f, pitch * 0.34f, -h * 0.42f, -h * 0.03f, radius, depth, shoulder: false);
        }

        shape.AddTo(mesh, "Tyre", 25f);
    }

    private static void Block(Shape shape, float angle, float half, float from, float to, float radius, float depth, bool shoulder)
    {
        // The foot sinks 4 mm below the lowered tread, so that no gap shows under the block; it
        // therefore gets no bottom face.
        float floor = radius - depth - 0.004f;
        int Corner(float x, float a, float r) => shape.Point(new Vector3(x, MathF.Cos(a) * r, MathF.Sin(a) * r));
        // The block tapers towards its top and, at the shoulder, bends over the edge.
        float inner = shoulder && from < 0f ? from + 0.014f : from + 0.002f,
            outer = shoulder && to > 0f ? to - 0.014f : to - 0.002f;
        // Applies just to the edge beyond the side wall: "to" at +X, "from" at -X. For mud it lies
        // about 61 mm below the radius.
        float low = shoulder ? radius - depth * 3.2f : floor;
        float lowFrom = shoulder && from < 0f ? low : floor,
            lowTo = shoulder && to > 0f ? low : floor;
        int[] foot =
        [
            Corner(from, angle - half, lowFrom),
            Corner(to, angle - half, lowTo),
            Corner(to, angle + half, lowTo),
            Corner(from, angle + half, lowFrom),
        ];
        int[] top =
        [
            Corner(inner, angle - half * 0.8f, radius),
            Corner(outer, angle - half * 0.8f, radius),
            Corner(outer, angle + half * 0.8f, radius),
            Corner(inner, angle + half * 0.8f, radius),
        ];
        shape.Quad(top[0], top[3], top[2], top[1]);
        for (int i = 0; i < 4; i++)
        {
            int k = (i + 1) % 4;
            shape.Quad(foot[i], top[i], top[k], foot[k]);
        }
    }
}
