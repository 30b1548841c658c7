using Movaria.City.Buildings;
using Movaria.City.Plan;
using Movaria.City.Props;
using Movaria.Rendering.Materials;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.City.Surfaces;

/// <summary>A track on its bed, sunk flush into every street it crosses, with barriers and signs there.</summary>
internal static class RailwayTrack
{
    private const float Step = 4;

    /// <summary>Weathered oak, soaked in tar.</summary>
    private static readonly Vector3 Sleepers = new(.42f, .4f, .4f);

    /// <summary>The pieces of track, each with its middle.</summary>
    public static IEnumerable<(Vector2 Middle, Action<CityChunk> Build)> Pieces(CityPlan plan)
    {
        foreach (var railway in plan.Network.Railways)
        {
            for (var s = 0f; s < railway.Track.Length - Step; s += Step)
            {
                var (from, middle) = (s, railway.Track.At(s + Step / 2));
                var isCrossed = railway.Crossings.Any(crossing =>
                    Vector3.Distance(crossing.Position, middle) < 40 && crossing.Road.Axis.Project(middle).Offset < crossing.HalfWidth
                );
                yield return (Ground.Flat(middle), chunk => Piece(chunk.GroundBuilder, railway, from, isCrossed));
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
                Wagons(chunk.SolidBuilder, railway);
            });
        }
    }

    /// <summary>Wagons wait in the freight yard.</summary>
    private static void Wagons(MeshBuilder mesh, RailLine railway)
    {
        var dice = new Dice(12);
        for (var i = 0; i < 3; i++)
        {
            var s = railway.Track.Length - 9 - i * FreightTrain.WagonLength;
            var rails = railway.Track.At(s) + new Vector3(0, railway.HeightAt(s), 0);
            FreightTrain.Wagon(mesh, new Frame(rails, Ground.Flat(railway.Track.DirectionAt(s))), dice.Pick(Palette.Container));
        }
    }

    private static void Piece(MeshBuilder mesh, RailLine railway, float s, bool isCrossed)
    {
        var (line, end) = (railway.Track, s + Step);
        var (here, there) = (railway.HeightAt(s), railway.HeightAt(end));
        var (tilt, nextTilt) = (railway.TiltAt(s), railway.TiltAt(end));
        Vector3 At(float along, float x, float y) =>
            line.At(along) + Ground.Right(line.DirectionAt(along)) * x + new Vector3(0, y + x * (along == s ? tilt : nextTilt), 0);
        // It goes on under the road's paving, which rarely ends where a piece of track does.
        var ((bed, edge), (nextBed, nextEdge)) = (railway.BallastAt(s), railway.BallastAt(end));
        mesh.Quad("RoofGravel", At(s, -1.7f, bed), At(end, -1.7f, nextBed), At(end, 1.7f, nextBed), At(s, 1.7f, bed));
        mesh.Quad("RoofGravel", At(s, -2.7f, edge), At(end, -2.7f, nextEdge), At(end, -1.7f, nextBed), At(s, -1.7f, bed));
        mesh.Quad("RoofGravel", At(s, 1.7f, bed), At(end, 1.7f, nextBed), At(end, 2.7f, nextEdge), At(s, 2.7f, edge));
        if (!isCrossed)
        {
            mesh.Tint = Sleepers;
            for (var k = 0; k < 6; k++)
            {
                var top = float.Lerp(here, there, k / 6f) - .13f;
                mesh.Box(
                    "Wood",
                    new Frame(line.At(s + k * .667f), Ground.Flat(line.DirectionAt(s))),
                    new Vector3(-1.25f, top - .13f, -.12f),
                    new Vector3(1.25f, top, .12f)
                );
            }
            mesh.Tint = Vector3.One;
        }
        var rail = isCrossed ? .05f : .16f;
        foreach (var x in new[] { -.72f, .72f })
        {
            var (left, right) = (x - .035f, x + .035f);
            mesh.Quad("Rail", At(s, left, here), At(end, left, there), At(end, right, there), At(s, right, here));
            mesh.Quad("Rail", At(end, left, there - rail), At(end, left, there), At(s, left, here), At(s, left, here - rail));
            mesh.Quad("Rail", At(s, right, here - rail), At(s, right, here), At(end, right, there), At(end, right, there - rail));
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
            var arm = new Frame(new Frame(place, travel).At(RailBarrier.Pivot.X, RailBarrier.Pivot.Y, RailBarrier.Pivot.Z), travel);
            var toMiddle = (road.Kerb(1) + .8f) / RailBarrier.Length;
            chunk.Props.Add(new PropPlacement("BarrierArm", Matrix4x4.CreateScale(toMiddle) * arm.Matrix, 0));
            chunk.Props.Add(
                new PropPlacement("Sign" + SignFace.Railway, new Frame(place - new Vector3(travel.X, 0, travel.Y) * 1.4f, travel).Matrix, 0)
            );
        }
    }
}
