/*
 * Builds the solid street: carriageway, kerbs, pavements, planted medians, junction floors,
 * roundabout islands and bridges, plus rails for quays. A road is sampled at one sorted list of
 * stations, and kerbs, backs and kerb heights share its index, which Pavement relies on to join
 * them. Junctions bring their own outline and corners but use the same Carriageway and Pavement,
 * so that surfaces match where they meet. Corners are listed so that faces point outwards, and
 * what is built for both sides swaps them on one. Heights are metres above the road's surface.
 */
using Movaria.City.Blocks;
using Movaria.City.Plan;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.City.Surfaces;

/// <summary>Carriageways, kerbs, medians and pavements of ground-level streets.</summary>
public static class StreetSurface
{
    public const float KerbHeight = .13f,
        KerbWidth = .16f,
        MedianGap = 3;

    /// <summary>
    /// The first match wins: an open road goes by its paving even when cobbled, and a cobbled
    /// residential street is "Cobble".
    /// </summary>
    internal static string Carriageway(RoadShape road) =>
        road.Kind.IsOpen ? OpenRoad.MaterialOf(road.Kind.Paving)
        : road.Road.Cobbled ? "Cobble"
        : road.Kind.Style is RoadStyle.Residential ? "AsphaltOld"
        : "Asphalt";

    public static void Build(MeshBuilder mesh, RoadShape road, IReadOnlyList<RailCrossing> railways)
    {
        var tracks = railways.Where(crossing => crossing.Road == road.Section).Select(crossing => crossing.At).ToList();
        // Stations are added where the kerb dips at a railway, as the road's own may lie too far
        // apart to show it. They must be sorted, since each neighbouring pair becomes a piece of
        // surface; a repeated one is passed over in Pavement.
        float[] stations = [.. road.Stations.Concat(tracks.SelectMany(LoweredKerb.Stations).Where(s => s > 0 && s < road.Length)).Order()];
        float[] heights = [.. stations.Select(s => LoweredKerb.HeightAt(s, tracks))];
        List<Vector3> Edge(float right) => [.. stations.Select(s => road.Place(s, right))];
        var (left, right) = (Edge(road.Kerb(-1)), Edge(road.Kerb(1)));
        mesh.Strip(Carriageway(road), left, right);
        Pavement(mesh, left, Edge(road.Back(-1)), blockOnRight: false, heights);
        Pavement(mesh, right, Edge(road.Back(1)), blockOnRight: true, heights);
        // RoadMarkings uses the same 2 m to choose lines beside a median instead of a centre line;
        // change both together.
        if (road.Kind.Median >= 2 && road.Length > 24)
            foreach (var (from, to) in Medians(road))
                Median(mesh, road, from, to);
        if (road.Road.Bridge)
            Bridge(mesh, road);
    }

    /// <summary>Pieces of planted median; people cross in the gaps.</summary>
    public static IEnumerable<(float From, float To)> Medians(RoadShape road)
    {
        var from = MedianGap;
        // The appended value comes to the road's length and closes the last piece MedianGap before
        // the end. On 60 m with a crossing at half way this gives 3 to 27 and 33 to 57.
        foreach (var at in road.Road.Crossings.Select(share => share * road.Length).Append(road.Length - MedianGap + 3).Order())
        {
            if (at - 3 > from + 4)
                yield return (from, at - 3);
            // Moves on even when the piece was too short to yield, so that the next one still
            // starts behind this crossing.
            from = at + 3;
        }
    }

    /// <param name="island">What the island of a roundabout is made of.</param>
    public static void Build(MeshBuilder mesh, JunctionShape junction, (string Material, Vector3 Tint) island)
    {
        var material = Carriageway(junction.MainRoad);
        var outline = junction.Outline;
        // Triangulated from above, but the indices lead back into outline, so each corner keeps
        // its own height.
        var flat = outline.Select(Ground.Flat).ToList();
        var triangles = Polygon.Triangulate(flat);
        for (var i = 0; i < triangles.Count; i += 3)
            mesh.Triangle(material, outline[triangles[i]], outline[triangles[i + 1]], outline[triangles[i + 2]]);
        foreach (var corner in junction.Corners)
            Pavement(mesh, corner.Kerb, corner.Back, blockOnRight: true);
        if (junction.IsRoundabout)
            Island(mesh, junction, island);
    }

    /// <param name="heights">Of the kerb at each of its points, where it isn't as high as everywhere. The pavement slopes down to it.</param>
    private static void Pavement(MeshBuilder mesh, List<Vector3> kerb, List<Vector3> back, bool blockOnRight, float[]? heights = null)
    {
        var up = new Vector3(0, KerbHeight, 0);
        // Back is read at the kerb's indices, so it needs at least as many points, each opposite
        // its kerb point.
        for (var i = 0; i + 1 < kerb.Count; i++)
        {
            Vector3 a = kerb[i],
                b = kerb[i + 1],
                c = back[i + 1],
                d = back[i];
            // Skips steps under 1 cm, which stations that coincide produce, and stretches where
            // the pavement is under 10 cm wide at both ends.
            if (Vector3.DistanceSquared(a, b) < 1e-4f || Vector3.DistanceSquared(a, d) < .01f && Vector3.DistanceSquared(b, c) < .01f)
                continue;
            Vector3 upA = new(0, heights?[i] ?? KerbHeight, 0),
                upB = new(0, heights?[i + 1] ?? KerbHeight, 0);
            // The inner edge of the kerbstone. Where the pavement is no wider than the stone, the
            // stone takes all of it and the paved part shrinks to nothing.
            Vector3 a2 = Vector3.Distance(a, d) > KerbWidth ? a + Vector3.Normalize(d - a) * KerbWidth : d,
                b2 = Vector3.Distance(b, c) > KerbWidth ? b + Vector3.Normalize(c - b) * KerbWidth : c;
            // Reverses the direction of travel so that the faces below turn towards the street and
            // the sky on this side too. Points and heights must change places together.
            if (!blockOnRight)
                (a, b, c, d, a2, b2, upA, upB) = (b, a, d, c, b2, a2, upB, upA);
            mesh.Quad("Kerb", b, b + upB, a + upA, a);
            mesh.Quad("Kerb", a + upA, b + upB, b2 + upB, a2 + upA);
            // The back stays at full height whatever the kerb does: with the kerb lowered to .02
            // the pavement climbs from .02 to .13.
            mesh.Quad("Pavement", a2 + upA, b2 + upB, c + up, d + up);
        }
    }

    private static void Median(MeshBuilder mesh, RoadShape road, float from, float to)
    {
        // Leaves .32 m on each side for the line that RoadMarkings paints there. A median of 2 m
        // has its kerb at .68 and its grass out to .5, so much narrower ones would turn inside
        // out.
        var half = road.Kind.Median / 2 - .32f;
        Vector3 up = new(0, .15f, 0),
            soil = new(0, .13f, 0);
        // One step per 40 m will do on a straight road; a curve needs one per 6 m to follow the
        // bend.
        var steps = Math.Max(1, (int)((to - from) / (road.IsStraight ? 40 : 6)));
        for (var i = 0; i < steps; i++)
        {
            float a = from + (to - from) * i / steps,
                b = from + (to - from) * (i + 1) / steps,
                inner = half - .18f;
            Vector3 P(float s, float x) => road.Place(s, x);
            mesh.Quad("Kerb", P(b, -half), P(b, -half) + up, P(a, -half) + up, P(a, -half));
            mesh.Quad("Kerb", P(a, half), P(a, half) + up, P(b, half) + up, P(b, half));
            mesh.Quad("Kerb", P(a, -half) + up, P(b, -half) + up, P(b, -inner) + up, P(a, -inner) + up);
            mesh.Quad("Kerb", P(a, inner) + up, P(b, inner) + up, P(b, half) + up, P(a, half) + up);
            mesh.Quad("Grass", P(a, -inner) + soil, P(b, -inner) + soil, P(b, inner) + soil, P(a, inner) + soil);
        }
        foreach (var (end, way) in new[] { (from, -1), (to, 1) }) // blunt noses
        {
            // The tip lies half the median's width beyond the end, so the nose reaches into the
            // gap left for people crossing.
            Vector3 left = road.Place(end, -half),
                right = road.Place(end, half),
                tip = road.Place(end + way * half, 0);
            // The near nose points backwards, so left and right change places to keep its faces
            // outward.
            if (way < 0)
                (left, right) = (right, left);
            mesh.Triangle("Kerb", left + up, tip + up, right + up);
            mesh.Quad("Kerb", tip, tip + up, left + up, left);
            mesh.Quad("Kerb", right, right + up, tip + up, tip);
        }
    }

    private static void Island(MeshBuilder mesh, JunctionShape junction, (string Material, Vector3 Tint) soil)
    {
        // Grows with the radius, so a side is about 2.9 m long on any island: a radius of 15 m
        // gives 33 sides.
        var sides = (int)(junction.Island * 2.2f);
        var centre = junction.Centre;
        Vector3 On(int i, float radius, float height) =>
            centre + new Vector3(MathF.Cos(i * MathF.Tau / sides) * radius, height, MathF.Sin(i * MathF.Tau / sides) * radius);
        // The widths are fixed, so the island must be large enough for them. The mound below
        // slopes inwards from the apron to a radius of 6, which takes an island of more than 7.7
        // m.
        float outer = junction.Island,
            apron = outer - 1.7f,
            walk = outer - 6;
        // A landmark gets level ground at .26 m right to the centre; without one the middle is
        // heaped up to 1.7 m.
        var isGarden = junction.Node.Landmark is not null;
        for (var i = 0; i < sides; i++)
        {
            void Ring(string material, float from, float fromHeight, float to, float toHeight) =>
                mesh.Quad(material, On(i + 1, from, fromHeight), On(i, from, fromHeight), On(i, to, toHeight), On(i + 1, to, toHeight));
            mesh.Quad("Kerb", On(i, outer, 0), On(i, outer, .10f), On(i + 1, outer, .10f), On(i + 1, outer, 0));
            Ring("Cobble", outer, .10f, apron, .2f);
            if (!isGarden)
            {
                mesh.Tint = soil.Tint;
                Ring(soil.Material, apron, .2f, 6, 1.5f);
                mesh.Triangle(soil.Material, centre + new Vector3(0, 1.7f, 0), On(i + 1, 6, 1.5f), On(i, 6, 1.5f));
                // Reset on each side, as the kerb and cobbles of the next one are built with the
                // same mesh and must not take the soil's tint.
                mesh.Tint = Vector3.One;
                continue;
            }
            Ring("Grass", apron, .2f, walk, .26f);
            Ring("Kerb", walk, .26f, walk - .25f, .26f);
            // Ends at radius 0, where both inner corners fall together and the quad becomes a
            // slice that closes the middle.
            Ring("Forecourt", walk - .25f, .26f, 0, .26f);
        }
    }

    private static void Bridge(MeshBuilder mesh, RoadShape road)
    {
        List<Vector3> left = road.Edge(road.Back(-1)),
            right = road.Edge(road.Back(1));
        Vector3 slab = new(0, -1.1f, 0),
            deck = new(0, KerbHeight, 0);
        // Closes the deck with its two flanks and the underside. Both edges are read with one
        // index, so they must have equally many points.
        for (var i = 0; i + 1 < left.Count; i++)
        {
            mesh.Quad("Stone", left[i + 1] + slab, left[i + 1] + deck, left[i] + deck, left[i] + slab);
            mesh.Quad("Stone", right[i] + slab, right[i] + deck, right[i + 1] + deck, right[i + 1] + slab);
            mesh.Quad("Stone", left[i + 1] + slab, left[i] + slab, right[i] + slab, right[i + 1] + slab);
        }
        // Arches and balustrades are for fixed bridges only; LiftingBridge adds the rest to the
        // slab built above.
        if (road.Road.Lifting)
        {
            LiftingBridge.Build(mesh, road);
            return;
        }
        Arches(mesh, road);
        foreach (var side in new[] { -1, 1 })
            Balustrade(mesh, road, road.Back(side) - side * .22f);
    }

    /// <summary>Stone piers with flat arches between them, seen from the quays.</summary>
    private static void Arches(MeshBuilder mesh, RoadShape road)
    {
        const int spans = 3;
        const float pier = 1.6f,
            spring = -2.6f,
            crown = -1.1f;
        foreach (var side in new[] { -1, 1 })
        {
            var x = road.Back(side);
            for (var span = 0; span < spans; span++)
            {
                // Each opening leaves the half pier on either side free: on 60 m the first runs
                // from 1.6 to 18.4 m.
                float from = road.Length * span / spans + pier,
                    to = road.Length * (span + 1) / spans - pier;
                for (var i = 0; i < 10; i++)
                {
                    float a = i / 10f,
                        b = (i + 1) / 10f;
                    // Half a sine wave: -2.6 at both piers and -1.1 in the middle, level with the
                    // underside of the slab.
                    Vector3 P(float t) =>
                        road.Place(from + (to - from) * t, x) + new Vector3(0, spring + (crown - spring) * MathF.Sin(t * MathF.PI), 0);
                    // Ends .05 m above the slab's underside, so that no gap shows between arch and
                    // deck.
                    Vector3 Top(float t) => road.Place(from + (to - from) * t, x) + new Vector3(0, -1.05f, 0);
                    if (side < 0)
                        mesh.Quad("Stone", P(b), Top(b), Top(a), P(a));
                    else
                        mesh.Quad("Stone", P(a), Top(a), Top(b), P(b));
                }
            }
        }
        // One pier more than spans, as both ends of the bridge have one. Each is 3.2 m thick and
        // stands out .5 m beyond the deck on either side.
        for (var i = 0; i <= spans; i++)
        {
            var at = Math.Clamp(road.Length * i / spans, 0, road.Length);
            var frame = new Frame(road.Place(at, 0), road.Direction(at));
            mesh.Box("Stone", frame, new Vector3(road.Back(-1) - .5f, -7, -pier), new Vector3(road.Back(1) + .5f, -1.05f, pier));
        }
    }

    private static void Balustrade(MeshBuilder mesh, RoadShape road, float x)
    {
        // Bays of 8 m with a shorter last one: 20 m give 8, 8 and 4. A rest of 1 m or less gets no
        // bay.
        for (var s = 0f; s < road.Length - 1; s += 8)
        {
            var length = MathF.Min(8, road.Length - s);
            // Bays are straight boxes, so on a curve each takes the road's direction at its
            // middle, closest to the line between its ends.
            var frame = new Frame(road.Place(s, x), road.Direction(s + length / 2));
            mesh.Box("Stone", frame, new Vector3(-.2f, KerbHeight, 0), new Vector3(.2f, .38f, length));
            mesh.Box("Stone", frame, new Vector3(-.22f, .98f, 0), new Vector3(.22f, 1.14f, length), bottom: true);
            mesh.Box("Stone", frame, new Vector3(-.32f, KerbHeight, -.35f), new Vector3(.32f, 1.3f, .35f));
            for (var k = 1; k < 12; k++)
                mesh.Box("Stone", frame, new Vector3(-.09f, .38f, length * k / 12 - .1f), new Vector3(.09f, .98f, length * k / 12 + .1f));
        }
    }

    /// <summary>Posts with three rails, for quays.</summary>
    public static void QuayRail(MeshBuilder mesh, IReadOnlyList<Vector3> line, float foot, float height)
    {
        for (var i = 0; i + 1 < line.Count; i++)
        {
            Vector3 a = line[i],
                b = line[i + 1];
            var length = Vector3.Distance(a, b);
            // Also keeps points that coincide away from Normalize, which has no direction to give
            // for a zero vector.
            if (length < .3f)
                continue;
            var frame = new Frame(a, Vector2.Normalize(new Vector2(b.X - a.X, b.Z - a.Z)));
            foreach (var y in new[] { foot + .35f, foot + .7f, height })
                mesh.Box("SteelDark", frame, new Vector3(-.03f, y - .03f, 0), new Vector3(.03f, y + .03f, length), bottom: true);
            // Posts stand some 2 m apart from the start of the piece: 7 m have three, at 0, 2.33
            // and 4.67. None is set at the end, where the next piece begins with its own.
            var posts = Math.Max(1, (int)(length / 2));
            for (var k = 0; k < posts; k++)
                mesh.Box(
                    "SteelDark",
                    frame,
                    new Vector3(-.04f, foot, length * k / posts - .04f),
                    new Vector3(.04f, height, length * k / posts + .04f)
                );
        }
    }
}
