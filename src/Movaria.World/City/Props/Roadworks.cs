/*
 * Lays out roadworks along a road and supplies the models they use. Build picks the places that
 * belong to the given road, sets out cones, barriers and barrels by model name, and writes the
 * asphalt patch and the heap of earth straight into the chunk's own builders. AddTo registers the
 * meshes under the same names that Build asks for, "Cone", "Barrel" and "WorksBarrier", so a name
 * has to change in both methods at once.
 */
using Movaria.City.Landscape.Land;
using Movaria.City.Plan;
using Movaria.City.Surfaces;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;

namespace Movaria.City.Props;

/// <summary>A dug-up piece of kerbside behind orange cones, where otherwise cars would park.</summary>
internal static class Roadworks
{
    public const float HalfLength = 10;

    private static readonly Vector3 Orange = Colour.Hex(0xF0580E),
        White = new(.85f);

    public static void Build(CityChunk chunk, RoadShape road, IEnumerable<RoadsidePlace> works)
    {
        // A kind of road without parking gets no works, even if a place names it.
        foreach (var place in works.Where(place => place.Road == road.Road.Id && road.Kind.HasParking))
        {
            var side = place.Side == Side.Right ? 1 : -1;
            // Offsets across the road carry the sign of the side, so subtracting side times a
            // length moves from the kerb towards the middle on either side. With a margin of 2.45
            // the cones stand 2 m in from the kerb.
            float at = place.At * road.Length,
                kerb = road.Kerb(side),
                edge = kerb - side * (road.Kind.Margin - .45f);
            // Runs from 9 m before the middle in steps of 2.2 m and stops short of 10 m beyond it,
            // which gives nine cones, the last at +8.6.
            for (var s = at - HalfLength + 1; s < at + HalfLength; s += 2.2f)
                chunk.Add("Cone", road.Place(s, edge), road.Direction(s));
            // The barriers close both ends, halfway between cones and kerb. Multiplying by side
            // turns them round on the left.
            foreach (var end in new[] { -1, 1 })
                chunk.Add("WorksBarrier", road.Place(at + end * HalfLength, (edge + kerb) / 2), road.Direction(at) * side);
            chunk.Add("Barrel", road.Place(at - 4, kerb - side * .6f), road.Direction(at));
            chunk.Add("Barrel", road.Place(at + 6, kerb - side * .7f), road.Direction(at));
            // The trench, with what came out of it heaped beside it.
            var frame = new Frame(road.Place(at, (edge + kerb) / 2), road.Direction(at));
            chunk.MarksBuilder.Patch("AsphaltPatch", frame, -.8f, .8f, -7, 7, RoadMarkings.Lift);
            chunk.SolidBuilder.Tint = new Vector3(.82f, .78f, .72f);
            Heap(chunk.SolidBuilder, frame);
            // The chunk's builder is shared, so the soil's tint has to be taken off again or it
            // would colour whatever is added next.
            chunk.SolidBuilder.Tint = Vector3.One;
        }
    }

    /// <summary>Four loads of earth, tipped out beside each other.</summary>
    private static void Heap(MeshBuilder mesh, Frame frame)
    {
        const int Across = 8,
            Along = 26;
        const float Step = .22f;
        // The grid has 9 by 27 corners, .22 m apart. It is 1.76 m wide and reaches from -5.41 to
        // .31 along the frame, around the four loads.
        var part = mesh.Mesh.Part("Soil").Indices;
        for (var row = 0; row <= Along; row++)
        for (var i = 0; i <= Across; i++)
        {
            Vector2 place = new((i - Across / 2f) * Step, (row - Along / 2f) * Step - 2.55f),
                slope = new(HeightAt(place + Vector2.UnitX * .1f) - HeightAt(place), HeightAt(place + Vector2.UnitY * .1f) - HeightAt(place));
            // The slopes are rises over .1 m, so an upward part of .1 gives the right normal
            // without dividing.
            var normal = Vector3.Normalize(Vector3.UnitY * .1f - frame.Right * slope.X - frame.Ahead * slope.Y);
            var corner = mesh.Vertex(frame.At(place.X, HeightAt(place), place.Y), normal, place);
            // Corners are numbered row by row, so corner + Across + 1 is the one in the next row,
            // which is added later. The last row and column start no square, and no other vertex
            // may be added in between.
            if (row < Along && i < Across)
                part.AddRange([corner, corner + Across + 1, corner + 1, corner + 1, corner + Across + 1, corner + Across + 2]);
        }

        // Earth slides down to an even slope, and clods stay on it. What is below the street isn't seen.
        float HeightAt(Vector2 place)
        {
            var height = -1f;
            for (var load = 0; load < 4; load++)
            {
                var middle = new Vector2(.12f * (load % 2), -4.5f + load * 1.3f);
                // Each load is a cone, and the highest one wins at any spot. The .02 under the
                // root blunts the tip: the first load peaks at .55 - .75 * .14, about .44.
                height = MathF.Max(height, .55f + .1f * (load % 3) - .75f * MathF.Sqrt(Vector2.DistanceSquared(place, middle) + .02f));
            }

            // Adding the frame's origin gives heaps in different places different clods. The floor
            // of -.05 keeps the outskirts just under the street.
            return MathF.Max(height + .22f * (Noise.At((place + Ground.Flat(frame.Origin)) * 3.5f) - .5f), -.05f);
        }
    }

    public static void AddTo(Dictionary<string, MeshData[]> models)
    {
        var cone = new MeshBuilder { Tint = Orange };
        cone.Box("PaintedMetal", Frame.Identity, new Vector3(-.19f, 0, -.19f), new Vector3(.19f, .04f, .19f));
        cone.Tube("PaintedMetal", new Vector3(0, .04f, 0), new Vector3(0, .74f, 0), .14f, .03f, 12);
        cone.Tint = White;
        // The white sleeve is about 8 mm wider than the cone at both ends (.098 against .090 at
        // its foot), so the two surfaces don't coincide.
        cone.Tube("PaintedMetal", new Vector3(0, .36f, 0), new Vector3(0, .52f, 0), .098f, .073f, 12, cap: false);
        models["Cone"] = [cone.Mesh];

        var barrel = new MeshBuilder();
        for (var i = 0; i < 5; i++)
        {
            barrel.Tint = i % 2 == 0 ? Orange : White;
            // A ring ends with the radius at which the next begins, .28 after the first, so the
            // bands join without a step.
            barrel.Tube("PaintedMetal", new Vector3(0, i * .2f, 0), new Vector3(0, (i + 1) * .2f, 0), .29f - i * .01f, .28f - i * .01f, 14);
        }
        models["Barrel"] = [barrel.Mesh];

        var barrier = new MeshBuilder { Tint = new Vector3(.3f) };
        foreach (var x in new[] { -.7f, .7f })
            barrier.Box("PaintedMetal", Frame.Identity, new Vector3(x - .03f, 0, -.25f), new Vector3(x + .03f, 1.15f, .03f));
        for (var i = 0; i < 8; i++)
        {
            barrier.Tint = i % 2 == 0 ? Orange : White;
            // Eight boards of .225 fill the span from -.9 to .9 exactly.
            barrier.Box(
                "PaintedMetal",
                Frame.Identity,
                new Vector3(-.9f + i * .225f, .8f, -.05f),
                new Vector3(-.675f + i * .225f, 1.05f, .05f),
                bottom: true
            );
        }
        barrier.Tint = new Vector3(1, .55f, .05f);
        barrier.Tube("Neon", new Vector3(.7f, 1.15f, 0), new Vector3(.7f, 1.33f, 0), .08f, .08f, 8);
        models["WorksBarrier"] = [barrier.Mesh];
    }
}
