/*
 * Draws the stone buildings of a mall from shared parts: storeyed boxes, porticoes, drums and
 * rings of columns. Hall and Museum set the tint, call the parts and put the tint back to white,
 * as the parts themselves only use what they find. Both return an outline and a height for the
 * caller. Their fronts differ: Hall looks along the frame's forward side, while Museum starts at
 * the origin, runs forward, and has its steps and columns behind it.
 */
using Movaria.City.Buildings;
using static Movaria.City.Buildings.Shell;
using static Movaria.Roads.Geometry.Ground;

namespace Movaria.City.Landmarks;

internal enum MuseumStyle
{
    /// <summary>
    /// White, with the default stone facade and no dome.
    /// </summary>
    Plain,
    /// <summary>
    /// Warmer stone, with a ring of columns and a dome over the middle of the hall.
    /// </summary>
    Domed,
    /// <summary>
    /// White like the plain one, but with the FacadeDeco walls.
    /// </summary>
    Ribbed,
}

/// <summary>The white stone buildings along the mall, by which everybody finds the way.</summary>
internal static class Monuments
{
    private static readonly Vector3 White = new(1, .975f, .93f);

    /// <summary>Wings, a columned front with steps towards the mall, and the dome.</summary>
    /// <param name="frame">Origin in the middle, looking at the mall.</param>
    public static (Footprint Site, float Height) Hall(MeshBuilder mesh, Frame frame)
    {
        mesh.Tint = White;
        Part(mesh, frame, -46, 46, -17, 13, 2.5f, 17, 3); // wings
        Part(mesh, frame, -20, 20, -22, 18, 2.5f, 21, 4); // middle
        // Thirteen nested blocks make the steps. The lowest is .19 high and reaches out to 31; the
        // last is 2.5 high, level with the portico floor, and ends at 24.4.
        for (var i = 0; i < 13; i++)
            mesh.Box("Stone", frame, new Vector3(-17 - (12 - i) * .2f, 0, 18), new Vector3(17 + (12 - i) * .2f, 2.5f * (i + 1) / 13, 31 - i * .55f));
        Portico(mesh, frame, 22.5f, 18, 10, 2.5f, 13.5f);
        foreach (var side in new[] { -1, 1 })
            Portico(mesh, frame with { Origin = frame.At(side * 34, 0, 0) }, 15, 6.5f, 4, 2.5f, 11);
        // Two drums, the dome on its ribs, a lantern and the golden figure.
        Drum(mesh, frame, 21, 27, 15, 24);
        // From here up each piece starts where the one below ends, or slightly inside it: the dome
        // rises from 39.5 to 52.5 and the next ring starts at 52. Change one height and those
        // above must follow.
        Ring(mesh, frame, 27, 37, 11.2f, 24);
        Drum(mesh, frame, 37, 39.5f, 12.6f, 24);
        mesh.Dome("FloodlitStone", frame.At(0, 39.5f, 0), 11.4f, 13, 32, 10);
        Ring(mesh, frame, 52, 57, 1.9f, 8);
        mesh.Tube("Stone", frame.At(0, 57, 0), frame.At(0, 59, 0), 2.4f, .7f, 12);
        mesh.Tint = new Vector3(1, .66f, .22f);
        mesh.Tube("FloodlitStone", frame.At(0, 59, 0), frame.At(0, 64, 0), .55f, .12f, 8);
        mesh.Tint = Vector3.One;
        // The height takes in the wings and the middle part, whose walls end at 21, but not the
        // dome.
        return (Footprint.Box(frame, -46, 46, -22, 31), 22);
    }

    /// <summary>A museum: a long hall with a colonnade and a shallow roof.</summary>
    public static (Footprint Site, float Height) Museum(MeshBuilder fine, MeshBuilder coarse, Frame frame, float wide, float deep, MuseumStyle style)
    {
        var site = Footprint.Box(frame, -wide / 2, wide / 2, 0, deep);
        foreach (var mesh in new[] { fine, coarse })
        {
            mesh.Tint = style == MuseumStyle.Domed ? new Vector3(1, .80f, .68f) : White;
            Part(mesh, frame, -wide / 2, wide / 2, 0, deep, 1.2f, 14, 2, style == MuseumStyle.Ribbed ? "FacadeDeco" : "FacadeStone");
            if (style == MuseumStyle.Domed)
            {
                // The ring's top slab ends at 17.9, so the dome at 17.8 sinks a little into it and
                // leaves no gap.
                Ring(mesh, frame with { Origin = frame.At(0, 0, deep / 2) }, 14, 17, 7, 14);
                mesh.Dome("Stone", frame.At(0, 17.8f, deep / 2), 7.4f, 6, 24);
            }
            mesh.Tint = Vector3.One;
        }
        // Steps and columns go only into the fine mesh; the coarse one keeps the hall and its
        // dome.
        fine.Tint = White;
        for (var i = 0; i < 6; i++)
            fine.Box("Stone", frame, new Vector3(-9 - (5 - i) * .3f, 0, -7.6f + i * .4f), new Vector3(9 + (5 - i) * .3f, 1.2f * (i + 1) / 6, 0));
        // Forward is turned round so that the columns stand at -4.6, before the hall's near wall.
        // Their floor is 5.8 deep and reaches .4 into the hall, which closes the joint.
        Portico(fine, new Frame(frame.Origin, -frame.Forward), 4.6f, 8, 6, 1.2f, 9.5f);
        fine.Tint = Vector3.One;
        return (site, 14);
    }

    /// <summary>A storeyed box on a plinth.</summary>
    private static void Part(
        MeshBuilder mesh,
        Frame frame,
        float x0,
        float x1,
        float z0,
        float z1,
        float foot,
        float top,
        int storeys,
        string facade = "FacadeStone"
    )
    {
        var f = Footprint.Box(frame, x0, x1, z0, z1);
        for (var side = 0; side < 4; side++)
        {
            Wall(mesh, facade, f[side], f[side + 1], foot, top, storeys, 4.2f, 3);
            Blank(mesh, "Stone", f[side], f[side + 1], 0, foot);
            Ledge(mesh, "Stone", f[side], f[side + 1], top - .8f, top + .3f, .8f);
        }
        FlatRoof(mesh, f, top, 1.4f, "Stone");
    }

    /// <summary>Columns under a pediment; they stand at <paramref name="front"/> on the frame's forward side.</summary>
    private static void Portico(MeshBuilder mesh, Frame frame, float front, float half, int columns, float foot, float tall)
    {
        var back = front - 5;
        mesh.Box("Stone", frame, new Vector3(-half - .6f, 0, back), new Vector3(half + .6f, foot, front + .8f));
        for (var i = 0; i < columns; i++)
        {
            // Spreads the columns from edge to edge, so there must be at least two. With half = 18
            // and 10 columns they stand 4 apart.
            var x = -half + half * 2 * i / (columns - 1);
            mesh.Tube("Stone", frame.At(x, foot, front), frame.At(x, foot + .5f, front), .85f, .75f, 12, cap: false);
            mesh.Tube("Plaster", frame.At(x, foot + .5f, front), frame.At(x, foot + tall - .7f, front), .66f, .56f, 14, cap: false);
            mesh.Box(
                "Stone",
                frame,
                new Vector3(x - .8f, foot + tall - .7f, front - .8f),
                new Vector3(x + .8f, foot + tall, front + .8f),
                bottom: true
            );
        }
        // Base of .5, shaft and capital of .7 add up to tall, so the beam rests right on the
        // capitals.
        var head = foot + tall;
        mesh.Box("Stone", frame, new Vector3(-half - 1, head, back), new Vector3(half + 1, head + 1.7f, front + 1), bottom: true);
        Vector3 P(float x, float y, float z) => frame.At(x, head + 1.7f + y, z);
        var rise = half * .30f;
        mesh.Triangle("Stone", P(half + 1, 0, front + 1), P(0, rise, front + 1), P(-half - 1, 0, front + 1));
        // The roof lies .3 above the gable and juts out .3 beyond it. The second slope takes its
        // corners in the opposite sense, so that both face up.
        mesh.Quad("Stone", P(-half - 1.3f, -.1f, back), P(0, rise + .3f, back), P(0, rise + .3f, front + 1.3f), P(-half - 1.3f, -.1f, front + 1.3f));
        mesh.Quad("Stone", P(0, rise + .3f, front + 1.3f), P(0, rise + .3f, back), P(half + 1.3f, -.1f, back), P(half + 1.3f, -.1f, front + 1.3f));
    }

    private static void Drum(MeshBuilder mesh, Frame frame, float low, float high, float radius, int sides)
    {
        mesh.Tube("Stone", frame.At(0, low, 0), frame.At(0, high, 0), radius, radius, sides);
        mesh.Tube("Stone", frame.At(0, high - .5f, 0), frame.At(0, high, 0), radius + .6f, radius + .6f, sides);
    }

    /// <summary>A round wall behind a ring of columns.</summary>
    private static void Ring(MeshBuilder mesh, Frame frame, float low, float high, float radius, int columns)
    {
        // Fewer than 8 would make the wall look square, so a smaller count is raised and more
        // columns are drawn than asked for.
        var steps = Math.Max(8, columns);
        for (var i = 0; i < steps; i++)
        {
            float a = i * MathF.Tau / steps,
                b = (i + 1) * MathF.Tau / steps;
            // The wall keeps to .82 of the radius, which leaves a walk between it and the columns.
            Vector2 On(float angle) => Flat(frame.At(MathF.Cos(angle) * radius * .82f, 0, MathF.Sin(angle) * radius * .82f));
            Wall(mesh, "FacadeStone", On(a), On(b), low, high, 1, 50, i);
            var column = frame.At(MathF.Cos(a) * radius, 0, MathF.Sin(a) * radius);
            mesh.Tube(
                "Plaster",
                column + new Vector3(0, low, 0),
                column + new Vector3(0, high, 0),
                radius * .035f + .1f,
                radius * .03f + .1f,
                8,
                cap: false
            );
        }
        mesh.Tube("Stone", frame.At(0, high, 0), frame.At(0, high + .9f, 0), radius * 1.08f, radius * 1.08f, steps);
        mesh.Tube("Stone", frame.At(0, low - .1f, 0), frame.At(0, low + .3f, 0), radius * 1.06f, radius * 1.06f, steps);
    }
}
