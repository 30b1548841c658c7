using Movaria.City.Plan;
using Movaria.City.Props;
using Movaria.Roads.Geometry;

namespace Movaria.City.Surfaces;

/// <summary>A rusty steel viaduct over the street. Light falls through between its sleepers.</summary>
internal static class ElevatedTrack
{
    private const float Step = 6,
        RailTop = ElevatedLine.Height,
        SleeperTop = RailTop - .16f,
        GirderTop = SleeperTop - .16f,
        GirderFoot = GirderTop - .75f,
        PlatformHalf = 22;

    private static readonly Vector3 Rust = new(.17f, .085f, .055f),
        OldWood = new(.34f, .29f, .24f),
        Green = new(.16f, .27f, .23f),
        Amber = new(120, 62, 18);

    public static IEnumerable<(Vector2 Middle, Action<CityChunk> Build)> Pieces(CityPlan plan)
    {
        foreach (var line in plan.Elevated)
        {
            for (var s = 0f; s < line.Line.Length; s += Step)
            {
                var from = s;
                yield return (Ground.Flat(line.Line.At(s + Step / 2)), chunk =>
                    Deck(chunk.SolidBuilder, line.Line, from, MathF.Min(from + Step, line.Line.Length))
                );
            }
            foreach (var (i, bent) in line.Bents.Index())
                yield return (Ground.Flat(line.Line.At(bent.Along)), chunk => Bent(chunk, line.Line, bent, isLit: i % 2 == 0));
            foreach (var station in line.Stations)
                yield return (Ground.Flat(line.Line.At(station)), chunk => Station(chunk, line.Line, station));
        }
    }

    private static Frame FrameAt(Curve line, float s) => new(line.At(s), Vector2.Normalize(Ground.Flat(line.DirectionAt(s))));

    private static void Deck(MeshBuilder mesh, Curve line, float from, float to)
    {
        Frame a = FrameAt(line, from),
            b = FrameAt(line, to);
        foreach (var track in new[] { -ElevatedLine.TrackOffset, ElevatedLine.TrackOffset })
        {
            mesh.Tint = Rust;
            foreach (var x in new[] { track - .95f, track + .95f })
                Beam(mesh, "PaintedMetal", a, b, x, .12f, GirderFoot, GirderTop);
            mesh.Tint = new Vector3(.6f);
            foreach (var x in new[] { track - .72f, track + .72f })
                Beam(mesh, "PaintedMetal", a, b, x, .035f, SleeperTop, RailTop);
        }
        mesh.Tint = OldWood;
        var sleepers = (int)MathF.Round((to - from) / 1.2f);
        for (var i = 0; i < sleepers; i++)
        {
            var t = (i + .5f) / sleepers;
            var frame = new Frame(Vector3.Lerp(a.Origin, b.Origin, t), Vector2.Normalize(Vector2.Lerp(a.Forward, b.Forward, t)));
            mesh.Box("Wood", frame, new Vector3(-3.4f, GirderTop, -.19f), new Vector3(3.4f, SleeperTop, .19f), bottom: true);
        }
        // Walkways with a railing outside.
        foreach (var side in new[] { -1, 1 })
        {
            mesh.Tint = OldWood * .3f;
            Beam(mesh, "PaintedMetal", a, b, side * 3.75f, .32f, SleeperTop - .1f, SleeperTop);
            mesh.Tint = Vector3.One;
            mesh.Railing(a.At(side * 4.05f, SleeperTop, 0), b.At(side * 4.05f, SleeperTop, 0), height: 1);
        }
        mesh.Tint = Vector3.One;
    }

    /// <summary>A long box from frame to frame.</summary>
    private static void Beam(MeshBuilder mesh, string material, Frame a, Frame b, float x, float half, float low, float high)
    {
        float l = x - half,
            r = x + half;
        mesh.Quad(material, a.At(l, high, 0), b.At(l, high, 0), b.At(r, high, 0), a.At(r, high, 0));
        mesh.Quad(material, b.At(l, low, 0), a.At(l, low, 0), a.At(r, low, 0), b.At(r, low, 0));
        mesh.Quad(material, a.At(r, low, 0), a.At(r, high, 0), b.At(r, high, 0), b.At(r, low, 0));
        mesh.Quad(material, b.At(l, low, 0), b.At(l, high, 0), a.At(l, high, 0), a.At(l, low, 0));
    }

    private static void Bent(CityChunk chunk, Curve line, (float Along, float Left, float Right) bent, bool isLit)
    {
        var (mesh, f) = (chunk.SolidBuilder, FrameAt(line, bent.Along));
        const float top = GirderFoot,
            deep = .7f;
        mesh.Tint = Rust;
        float left = MathF.Min(bent.Left, -3.2f) - .3f,
            right = MathF.Max(bent.Right, 3.2f) + .3f;
        mesh.Box("PaintedMetal", f, new Vector3(left, top - deep, -.16f), new Vector3(right, top, .16f), bottom: true);
        foreach (var y in new[] { top - deep, top - .06f })
            mesh.Box("PaintedMetal", f, new Vector3(left, y, -.28f), new Vector3(right, y + .06f, .28f), bottom: true);
        foreach (var x in new[] { bent.Left, bent.Right })
        {
            // Two flanges and a web, riveted to a base that cars have rubbed.
            mesh.Tint = Rust;
            mesh.Box("PaintedMetal", f, new Vector3(x - .2f, 0, -.05f), new Vector3(x + .2f, top - deep, .05f));
            foreach (var flange in new[] { x - .2f, x + .14f })
                mesh.Box("PaintedMetal", f, new Vector3(flange, 0, -.2f), new Vector3(flange + .06f, top - deep, .2f));
            mesh.Tint = new Vector3(.55f, .53f, .50f);
            mesh.Box("Concrete", f, new Vector3(x - .36f, -.2f, -.36f), new Vector3(x + .36f, .55f, .36f));
            mesh.Tint = new Vector3(.85f, .62f, .06f);
            mesh.Box("PaintedMetal", f, new Vector3(x - .23f, .8f, -.23f), new Vector3(x + .23f, 1.5f, .23f));
            // Brackets between column and beam.
            var way = x > 0 ? -1 : 1;
            mesh.Tint = Rust;
            mesh.Tube("PaintedMetal", f.At(x, top - deep - 1.3f, 0), f.At(x + way * 1.3f, top - deep, 0), .07f, .07f, 5, cap: false);
        }
        mesh.Tint = Vector3.One;
        if (!isLit)
            return;
        foreach (var x in new[] { -2.6f, 2.6f })
        {
            mesh.Box("LampGlow", f, new Vector3(x - .16f, top - deep - .16f, -.3f), new Vector3(x + .16f, top - deep - .02f, .3f), bottom: true);
            chunk.Lamps.Add(new StreetLamp(f.At(x, top - deep - .3f, 0), Amber, 17, ConeAngle: 150, Halo: 1));
        }
    }

    private static void Station(CityChunk chunk, Curve line, float at)
    {
        var (mesh, f) = (chunk.SolidBuilder, FrameAt(line, at));
        foreach (var side in new[] { -1, 1 })
        {
            void Box(string material, float near, float far, float low, float high, float from, float to) =>
                mesh.Box(
                    material,
                    f,
                    new Vector3(MathF.Min(side * near, side * far), low, from),
                    new Vector3(MathF.Max(side * near, side * far), high, to),
                    bottom: true
                );
            const float floor = RailTop + .95f;
            mesh.Tint = OldWood * .4f;
            Box("PaintedMetal", 3.45f, 6.6f, floor - .2f, floor, -PlatformHalf, PlatformHalf);
            mesh.Tint = new Vector3(.9f, .72f, .1f);
            Box("PaintedMetal", 3.45f, 3.7f, floor, floor + .01f, -PlatformHalf, PlatformHalf);
            mesh.Tint = Green;
            Box("PaintedMetal", 6.5f, 6.6f, floor, floor + 1.1f, -PlatformHalf, PlatformHalf);
            Box("PaintedMetal", 3.9f, 6.9f, floor + 3, floor + 3.12f, -PlatformHalf + 6, PlatformHalf - 6);
            for (var z = -PlatformHalf + 7; z < PlatformHalf - 6; z += 6)
                mesh.Tube("PaintedMetal", f.At(side * 5.9f, floor, z), f.At(side * 5.9f, floor + 3, z), .09f, .09f, 6, cap: false);
            // Posts down to the pavement, and the stairs between them.
            foreach (var z in new[] { -PlatformHalf + 1, -7, 7, PlatformHalf - 1 })
                mesh.Tube("PaintedMetal", f.At(side * 6.2f, 0, z), f.At(side * 6.2f, floor - .2f, z), .13f, .13f, 7, cap: false);
            mesh.Tint = Vector3.One;
            Box("LampGlow", 4.9f, 5.1f, floor + 2.9f, floor + 3, -PlatformHalf + 8, PlatformHalf - 8);
            chunk.Lamps.Add(new StreetLamp(f.At(side * 5, floor + 2.7f, 0), Place.Warm * 1.2f, 16));
        }
        mesh.Tint = Vector3.One;
    }
}
