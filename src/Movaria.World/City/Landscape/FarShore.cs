/*
 * Makes a static skyline as two packed models, measured from the near shore along z. Make sets up
 * a chunk of its own, lays water and quay, lets AddTowers, AddTrees and AddBridge fill the same
 * builders, and finishes the chunk before it hands over its models. The random parts use fixed
 * seeds, so the town looks the same each time. Lamps holds only positions, matched by hand to the
 * quay and the bridge, so moving either means moving them too.
 */
using Movaria.City.Buildings;
using Movaria.City.Props;
using Movaria.Rendering.Meshes;
using Movaria.Roads.Description;

namespace Movaria.City.Landscape;

/// <summary>A town beyond a bay, as it is seen from the other side: water, a quay with lamps, towers, and a bridge. It lies ahead along Z.</summary>
public static class FarShore
{
    /// <summary>Metres from the near shore.</summary>
    public const float Distance = 620;

    private const float HalfWidth = 620,
        Bed = -2.2f;

    private static readonly Vector3 BridgePaint = new(0.52f, 0.10f, 0.05f);

    /// <summary>Over the quay and the bridge, where lamps hang.</summary>
    public static IReadOnlyList<Vector3> Lamps { get; } =
    [
        .. Enumerable.Range(0, 56).Select(i => new Vector3((i - 28) * 22, 5, Distance + 4)),
        .. Enumerable.Range(0, 26).Select(i => new Vector3(330 + i * 26, 23, Distance + 70)),
    ];

    /// <summary>Can be made on any thread.</summary>
    /// <param name="water">The height of its surface; the town stands at 0.</param>
    public static PackedModel[] Make(float water)
    {
        var chunk = new CityChunk(new Vector2(0, Distance))
        {
            Builders = CityChunk.NewBuilders(),
            Style = new CityStyle(new CityLook { Towers = ["glass", "deco", "crowned", "steel", "glass", "stone", "bundle"] }),
        };
        var mesh = chunk.SolidBuilder;
        // The water also runs on beneath the quay, whose box goes down to Bed.
        mesh.Patch("Water", Frame.Identity, -4000, 4000, -1600, 4000, water);
        mesh.Box("Stone", new(-HalfWidth, Bed, Distance), new(HalfWidth, 0, Distance + 420));
        mesh.Box("Kerb", new(-HalfWidth, 0, Distance), new(HalfWidth, 0.9f, Distance + 0.5f));
        AddTowers(chunk);
        AddTrees(mesh.Mesh);
        AddBridge(mesh);
        // Finishing has to wait until all parts are in the builders, and comes before the models
        // are read.
        chunk.Finish();
        return [chunk.Structures, chunk.Buildings];
    }

    /// <summary>
    /// Fills five rows, 58 m apart, with towers of random width. All rows draw from one set of
    /// dice, so a change to an early tower changes those after it. The lot seeds must stay
    /// multiples of 4, because no lettering is passed along.
    /// </summary>
    private static void AddTowers(CityChunk chunk)
    {
        var dice = new Dice(11);
        for (int row = 0; row < 5; row++)
        for (float x = -HalfWidth + 12 + row % 2 * 20; x < HalfWidth - 50; )
        {
            float width = dice.Between(26, 42),
                depth = dice.Between(26, 36),
                middle = x + width / 2;
            var site = new Frame(new Vector3(middle, 0, Distance + 24 + row * 58), Vector2.UnitY);
            // Three hills of height share the skyline, and rows further back grow taller so that
            // they show over those in front. At x = -90 the fixed part is about 7 storeys in row 0
            // and about 39 in row 4.
            int storeys = (int)(
                2
                + (3 + 3 * row) * Peak(middle, -400, 170)
                + (5 + 8 * row) * Peak(middle, -90, 130)
                + (3 + 4 * row) * Peak(middle, 260, 120)
                + 4 * dice.Next()
            );
            // Only fronts with shops need lettering, and every fourth has none.
            Tower.Build(
                chunk,
                new Lot(Footprint.Box(site, -width / 2, width / 2, 0, depth), IsCorner: false, Seed: dice.Whole(1, 900) * 4),
                storeys,
                null!
            );
            x += width + dice.Between(5, 16);
        }
    }

    /// <summary>
    /// A bell curve: 1 at its centre and about .37 one width away.
    /// </summary>
    private static float Peak(float x, float at, float width) => MathF.Exp(-(x - at) * (x - at) / (width * width));

    private static void AddTrees(MeshData mesh)
    {
        var tree = PropModels.Tree((int)TreeKind.Lime)[2];
        var dice = new Dice(5);
        for (float x = -HalfWidth + 5; x < HalfWidth; x += dice.Between(7, 13))
            mesh.Append(
                tree,
                Matrix4x4.CreateScale(dice.Between(0.75f, 1.1f))
                    * Matrix4x4.CreateRotationY(dice.Next() * MathF.Tau)
                    * Matrix4x4.CreateTranslation(x, 0, Distance + dice.Between(9, 15))
            );
    }

    /// <summary>Hung from two portals, it leads off to the right.</summary>
    private static void AddBridge(MeshBuilder mesh)
    {
        const float Deck = 17,
            Top = 74,
            First = 420,
            Second = 760,
            End = 1000,
            Along = Distance + 70;
        mesh.Tint = BridgePaint;
        mesh.Box("PaintedMetal", new(250, Deck - 2.4f, Along - 7), new(End, Deck, Along + 7));
        foreach (float side in (ReadOnlySpan<float>)[Along - 6.5f, Along + 6.5f])
        {
            foreach (float portal in (ReadOnlySpan<float>)[First, Second])
                mesh.Box("PaintedMetal", new(portal - 2.2f, Bed, side - 1.3f), new(portal + 2.2f, Top, side + 1.3f));
            // Steps of 10 from 250 land exactly on the portals at 420 and 760, so the cable has a
            // joint at each peak.
            for (float x = 250; x < End; x += 10)
            {
                Vector3 here = new(x, Cable(x), side),
                    next = new(x + 10, Cable(x + 10), side);
                mesh.Tube("PaintedMetal", here, next, 0.45f, 0.45f, 5, cap: false);
                // A thin hanger joins the deck to each cable joint straight above it.
                mesh.Tube("PaintedMetal", here with { Y = Deck }, here, 0.12f, 0.12f, 3, cap: false);
            }
        }

        foreach (float portal in (ReadOnlySpan<float>)[First, Second])
        foreach (float height in (ReadOnlySpan<float>)[Deck - 4, 34, 52, Top - 4])
            mesh.Box("PaintedMetal", new(portal - 1.4f, height, Along - 6), new(portal + 1.4f, height + 3.4f, Along + 6));
        mesh.Tint = Vector3.One;

        // The cable's height is 74 at the portals and sags in a parabola to 20 at x = 590, the
        // middle. Outside it falls in a straight line, reaching 20 after 200 m: at x = 250 it is
        // still at 28.1, and from 960 on it stays level.
        static float Cable(float x)
        {
            float share =
                x < First ? (First - x) / 340
                : x > Second ? (x - Second) / 340
                : (x < (First + Second) / 2 ? x - First : Second - x) / 340;
            return float.Lerp(Top, Deck + 3, x < First || x > Second ? MathF.Min(share * 1.7f, 1) : 4 * share * (1 - share));
        }
    }
}
