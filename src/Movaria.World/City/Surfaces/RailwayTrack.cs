using Movaria.City.Buildings;
using Movaria.City.Plan;
using Movaria.Rendering.Materials;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.City.Surfaces;

/// <summary>A track on its bed, sunk flush into every street it crosses, with barriers and signs there.</summary>
internal static class RailwayTrack
{
    private const float Step = 4;

    /// <summary>The pieces of track, each with its middle.</summary>
    public static IEnumerable<(Vector2 Middle, Action<CityChunk> Build)> Pieces(CityPlan plan)
    {
        foreach (var railway in plan.Network.Railways)
        {
            for (var s = 0f; s < railway.Track.Length - Step; s += Step)
            {
                var (from, middle) = (s, railway.Track.At(s + Step / 2));
                var isCrossed = railway.Crossings.Any(crossing =>
                    Vector3.Distance(crossing.Position, middle) < 40
                    && crossing.Road.Axis.Project(middle).Offset < crossing.Road.KerbRight + crossing.Road.Kind.Pavement + 1
                );
                yield return (Ground.Flat(middle), chunk => Piece(chunk.GroundBuilder, railway.Track, from, isCrossed));
            }
            foreach (var crossing in railway.Crossings)
                yield return (Ground.Flat(crossing.Position), chunk =>
                    Furnish(chunk, plan.Roads.First(road => road.Section == crossing.Road), crossing)
                );
            yield return (Ground.Flat(railway.Track.At(railway.Track.Length)), chunk =>
            {
                var end = new Frame(railway.Track.At(railway.Track.Length), Ground.Flat(railway.Track.DirectionAt(railway.Track.Length)));
                chunk.SolidBuilder.Tint = new Vector3(.7f, .08f, .06f);
                chunk.SolidBuilder.Box("PaintedMetal", end, new Vector3(-1.3f, .1f, -1), new Vector3(1.3f, 1.5f, -.4f));
                chunk.SolidBuilder.Tint = Vector3.One;
                Wagons(chunk.SolidBuilder, railway.Track);
            });
        }
    }

    /// <summary>Flat wagons with containers wait in the freight yard.</summary>
    private static void Wagons(MeshBuilder mesh, Curve line)
    {
        var dice = new Dice(12);
        for (var i = 0; i < 3; i++)
        {
            var s = line.Length - 9 - i * 14.2f;
            var f = new Frame(line.At(s), Ground.Flat(line.DirectionAt(s)));
            mesh.Tint = new Vector3(.12f);
            mesh.Box("PaintedMetal", f, new Vector3(-1.35f, 1.05f, -6.6f), new Vector3(1.35f, 1.35f, 6.6f), bottom: true);
            foreach (var axle in new[] { -5.2f, -3.6f, 3.6f, 5.2f })
            foreach (var x in new[] { -.78f, .70f })
                mesh.Tube("PaintedMetal", f.At(x, .92f, axle), f.At(x + .08f, .92f, axle), .44f, .44f, 12);
            mesh.Tint = dice.Pick(Palette.Container);
            mesh.Box("Corrugated", f, new Vector3(-1.22f, 1.35f, -6.1f), new Vector3(1.22f, 3.94f, 6.1f));
        }
        mesh.Tint = Vector3.One;
    }

    private static void Piece(MeshBuilder mesh, Curve line, float s, bool isCrossed)
    {
        Vector3 At(float along, float x, float y) => line.At(along) + Ground.Right(line.DirectionAt(along)) * x + new Vector3(0, y, 0);
        var level = isCrossed ? -.03f : .30f;
        if (!isCrossed)
        {
            mesh.Quad("RoofGravel", At(s, -1.7f, .27f), At(s + Step, -1.7f, .27f), At(s + Step, 1.7f, .27f), At(s, 1.7f, .27f));
            mesh.Quad("RoofGravel", At(s, -2.7f, -.1f), At(s + Step, -2.7f, -.1f), At(s + Step, -1.7f, .27f), At(s, -1.7f, .27f));
            mesh.Quad("RoofGravel", At(s, 1.7f, .27f), At(s + Step, 1.7f, .27f), At(s + Step, 2.7f, -.1f), At(s, 2.7f, -.1f));
            for (var k = 0; k < 6; k++)
                mesh.Box(
                    "Wood",
                    new Frame(line.At(s + k * .667f), Ground.Flat(line.DirectionAt(s))),
                    new Vector3(-1.25f, .2f, -.12f),
                    new Vector3(1.25f, .33f, .12f)
                );
        }
        foreach (var x in new[] { -.72f, .72f })
        {
            var top = level + (isCrossed ? .05f : .16f);
            mesh.Quad("Rail", At(s, x - .035f, top), At(s + Step, x - .035f, top), At(s + Step, x + .035f, top), At(s, x + .035f, top));
            mesh.Quad("Rail", At(s + Step, x - .035f, level), At(s + Step, x - .035f, top), At(s, x - .035f, top), At(s, x - .035f, level));
            mesh.Quad("Rail", At(s, x + .035f, level), At(s, x + .035f, top), At(s + Step, x + .035f, top), At(s + Step, x + .035f, level));
        }
    }

    private static void Furnish(CityChunk chunk, RoadShape road, RailCrossing crossing)
    {
        foreach (var side in new[] { -1, 1 })
        {
            var at = crossing.At - side * 4.6f;
            var travel = road.Direction(at) * side;
            var place = road.Place(at, road.Kerb(side) + side * .8f) + new Vector3(0, StreetSurface.KerbHeight, 0);
            chunk.Props.Add(new PropPlacement("Barrier", new Frame(place, travel).Matrix, 0));
            chunk.Props.Add(new PropPlacement("BarrierClosed", new Frame(place, travel).Matrix, 0));
            chunk.Props.Add(
                new PropPlacement("Sign" + SignFace.Railway, new Frame(place - new Vector3(travel.X, 0, travel.Y) * 1.4f, travel).Matrix, 0)
            );
        }
    }
}
