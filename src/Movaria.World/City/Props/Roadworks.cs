using Movaria.City.Plan;
using Movaria.City.Surfaces;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;
using Movaria.Roads.Description;

namespace Movaria.City.Props;

/// <summary>A dug-up piece of kerbside behind orange cones, where otherwise cars would park.</summary>
internal static class Roadworks
{
    public const float HalfLength = 10;

    private static readonly Vector3 Orange = Colour.Hex(0xF0580E),
        White = new(.85f);

    public static void Build(CityChunk chunk, RoadShape road, IEnumerable<RoadsidePlace> works)
    {
        foreach (var place in works.Where(place => place.Road == road.Road.Id && road.Kind.HasParking))
        {
            var side = place.Side == Side.Right ? 1 : -1;
            float at = place.At * road.Length,
                kerb = road.Kerb(side),
                edge = kerb - side * (road.Kind.Margin - .45f);
            for (var s = at - HalfLength + 1; s < at + HalfLength; s += 2.2f)
                chunk.Add("Cone", road.Place(s, edge), road.Direction(s));
            foreach (var end in new[] { -1, 1 })
                chunk.Add("WorksBarrier", road.Place(at + end * HalfLength, (edge + kerb) / 2), road.Direction(at) * side);
            chunk.Add("Barrel", road.Place(at - 4, kerb - side * .6f), road.Direction(at));
            chunk.Add("Barrel", road.Place(at + 6, kerb - side * .7f), road.Direction(at));
            // The trench, with what came out of it heaped beside it.
            var frame = new Frame(road.Place(at, (edge + kerb) / 2), road.Direction(at));
            chunk.MarksBuilder.Patch("AsphaltPatch", frame, -.8f, .8f, -7, 7, RoadMarkings.Lift);
            chunk.SolidBuilder.Tint = new Vector3(.82f, .78f, .72f);
            for (var i = 0; i < 4; i++)
                chunk.SolidBuilder.Dome("Soil", frame.At(.1f * (i % 2), -.02f, -4.5f + i * 1.3f), .75f, .45f + .1f * (i % 3), 9, 3);
            chunk.SolidBuilder.Tint = Vector3.One;
        }
    }

    public static void AddTo(Dictionary<string, MeshData[]> models)
    {
        var cone = new MeshBuilder { Tint = Orange };
        cone.Box("PaintedMetal", Frame.Identity, new Vector3(-.19f, 0, -.19f), new Vector3(.19f, .04f, .19f));
        cone.Tube("PaintedMetal", new Vector3(0, .04f, 0), new Vector3(0, .74f, 0), .14f, .03f, 12);
        cone.Tint = White;
        cone.Tube("PaintedMetal", new Vector3(0, .36f, 0), new Vector3(0, .52f, 0), .098f, .073f, 12, cap: false);
        models["Cone"] = [cone.Mesh];

        var barrel = new MeshBuilder();
        for (var i = 0; i < 5; i++)
        {
            barrel.Tint = i % 2 == 0 ? Orange : White;
            barrel.Tube("PaintedMetal", new Vector3(0, i * .2f, 0), new Vector3(0, (i + 1) * .2f, 0), .29f - i * .01f, .28f - i * .01f, 14);
        }
        models["Barrel"] = [barrel.Mesh];

        var barrier = new MeshBuilder { Tint = new Vector3(.3f) };
        foreach (var x in new[] { -.7f, .7f })
            barrier.Box("PaintedMetal", Frame.Identity, new Vector3(x - .03f, 0, -.25f), new Vector3(x + .03f, 1.15f, .03f));
        for (var i = 0; i < 8; i++)
        {
            barrier.Tint = i % 2 == 0 ? Orange : White;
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
