/*
 * Builds a ball of rods over a round paved square, with a house on pillars inside and a broken
 * ring of trees around it. Build takes the rods of a unit ball one by one from Edges, and its
 * local On scales them by Radius and lifts them to Hub. The mesh builder keeps its tint between
 * calls, so the order of the steps decides the colours: House draws its pillars in the grey that
 * was set for the paving.
 */
using Movaria.City.Blocks;
using Movaria.City.Buildings;
using Movaria.City.Props;

namespace Movaria.City.Landmarks;

/// <summary>Three quarters of a ball made of steel rods, with a house on stilts inside it.</summary>
internal sealed class LatticeDome : Landmark
{
    private const float Radius = 31,
        Hub = 17,
        Square = 47;

    /// <summary>Each edge of the twenty-sided solid is cut into so many.</summary>
    private const int Fineness = 6;

    private static readonly Vector3 Rods = new(.86f, .88f, .9f);

    public override float Room => Square + 2;

    public override void Build(CityChunk chunk, Frame site, Block? block, ref Dice dice)
    {
        var m = chunk.SolidBuilder;
        m.Tint = Rods;
        foreach (var (from, to) in Edges())
            m.Tube("PaintedMetal", On(from), On(to), .17f, .17f, 3, cap: false);
        m.Tint = new Vector3(.55f);
        m.Tube("Concrete", site.At(0, -2, 0), site.At(0, .4f, 0), Square, Square, 48);
        House(m, site);
        m.Tint = Vector3.One;
        for (var i = 0; i < 6; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 6);
            chunk.Lamps.Add(new StreetLamp(site.At(cos * 17, 3, sin * 17), new Vector3(120, 170, 230), 34));
        }
        for (var i = 0; i < 20; i++)
        {
            // Open towards the front.
            var (sin, cos) = MathF.SinCos((i + .5f) * MathF.Tau / 20);
            // Places are 18 degrees apart, from 9 degrees on; this drops i = 2 to 7, at 45 to 135
            // degrees, round the forward direction.
            if (sin > .6f)
                continue;
            chunk.Tree(site.At(cos * 42, .4f, sin * 42), chunk.Style.Ornament, ref dice, .9f);
            if (i % 2 == 0)
                chunk.Add("Bench", site.At(cos * 38, .4f, sin * 38), new Vector2(site.Forward.Y, -site.Forward.X) * cos + site.Forward * sin);
            else
                chunk.Lantern(site.At(cos * 38, .4f, sin * 38));
        }
        chunk.Colliders.Add(new BuildingCollider(Footprint.Box(site, -20, 20, -20, 20), 30));

        Vector3 On(Vector3 p) => site.At(p.X * Radius, Hub + p.Y * Radius, p.Z * Radius);
    }

    private static void House(MeshBuilder m, Frame site)
    {
        foreach (var (x, z) in new[] { (-9f, -7f), (9f, -7f), (-9f, 7f), (9f, 7f) })
            m.Tube("Concrete", site.At(x, 0, z), site.At(x, 30, z), .8f, .8f, 8);
        // Half width, underside and top of three floors that shrink upwards; the pillars pass
        // through them and end at 30, 2 above the last.
        foreach (var (half, low, high) in new[] { (14f, 8f, 13f), (11.5f, 16f, 21f), (9.5f, 24f, 28f) })
        {
            m.Tint = new Vector3(.92f);
            m.Box("PaintedMetal", site, new Vector3(-half, low, -half * .8f), new Vector3(half, high, half * .8f), bottom: true);
            m.Tint = new Vector3(.2f, .26f, .3f);
            // Stands .05 outside the walls so that the glass is not hidden in them, and leaves 1
            // of wall showing above and below.
            m.Box("WindowGlass", site, new Vector3(-half - .05f, low + 1, -half * .8f - .05f), new Vector3(half + .05f, high - 1, half * .8f + .05f));
        }
    }

    /// <summary>Rods of a ball of radius 1 about the origin, without its foot.</summary>
    private static IEnumerable<(Vector3 From, Vector3 To)> Edges()
    {
        var corners = new List<Vector3> { Vector3.UnitY };
        var (height, reach) = (1 / MathF.Sqrt(5), 2 / MathF.Sqrt(5));
        for (var i = 0; i < 10; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 5);
            // The squares of height and reach add up to 1/5 + 4/5 = 1, so these corners lie on the
            // unit ball like the top one. Even ones are above the middle, odd ones below.
            corners.Add(new Vector3(cos * reach, i % 2 == 0 ? height : -height, sin * reach));
        }
        var seen = new HashSet<(int, int, int)>();
        for (var i = 0; i < 10; i++)
        {
            int next = 1 + (i + 1) % 10,
                second = 1 + (i + 2) % 10;
            foreach (var rod in Split(corners[1 + i], corners[next], corners[second]))
                yield return rod;
            // Corners i and i + 2 with i even are neighbours in the upper ring and make a face
            // with the top. The five faces round the lower pole are not made, which opens the ball
            // at its foot.
            if (i % 2 == 0)
                foreach (var rod in Split(corners[0], corners[1 + i], corners[second]))
                    yield return rod;
        }

        IEnumerable<(Vector3, Vector3)> Split(Vector3 a, Vector3 b, Vector3 c)
        {
            for (var i = 0; i < Fineness; i++)
            for (var j = 0; j < Fineness - i; j++)
            {
                Vector3 p = At(i, j),
                    q = At(i + 1, j),
                    r = At(i, j + 1);
                foreach (var (from, to) in new[] { (p, q), (q, r), (r, p) })
                {
                    // The sum is the same whichever end comes first, so a rod met again from the
                    // next face gives the same rounded key.
                    var middle = (from + to) * 400;
                    // Neighbouring faces share their edges.
                    if (
                        MathF.Min(from.Y, to.Y) > -.56f
                        && seen.Add(((int)MathF.Round(middle.X), (int)MathF.Round(middle.Y), (int)MathF.Round(middle.Z)))
                    )
                        yield return (from, to);
                }
            }

            // Cuts the flat face evenly, then pushes the point out to the unit ball.
            Vector3 At(int i, int j) => Vector3.Normalize(a + (b - a) * i / Fineness + (c - a) * j / Fineness);
        }
    }
}
