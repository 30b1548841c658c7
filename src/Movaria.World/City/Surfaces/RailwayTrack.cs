/*
 * Lays railway track with its ballast, sleepers and rails, and furnishes crossings and the ends of
 * each line. Pieces cuts a line into short stretches and yields, for each, a middle and an action
 * that builds it into a chunk. Nothing is drawn until the caller runs those actions, and they can
 * run in any order, since each carries what it needs. Piece draws one stretch, with PavingAt
 * lifting its rails to the pavement near a crossing.
 */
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
    /// <summary>From the middle to the edge of the ballast. Steeper sides would throw a car that crosses the track beside a road.</summary>
    public const float Shoulder = 3.4f;

    private const float Step = 4,
        SleeperSpacing = 2 / 3f;

    private enum Bedding
    {
        /// <summary>
        /// Also what a piece keeps when no crossing nearby claims it.
        /// </summary>
        Open,
        /// <summary>
        /// Has no sleepers and lower sides to its rails, as the road's paving lies round them.
        /// </summary>
        Street,

        /// <summary>Of a street with kerbs, and what is paved behind it.</summary>
        Pavement,
    }

    /// <summary>Weathered oak, soaked in tar.</summary>
    private static readonly Vector3 Sleepers = new(.3f, .33f, .36f);

    /// <summary>The pieces of track, each with its middle.</summary>
    public static IEnumerable<(Vector2 Middle, Action<CityChunk> Build)> Pieces(CityPlan plan)
    {
        foreach (var railway in plan.Network.Railways)
        {
            var cuts = Cuts(railway);
            // Each cut is paired with the next: cuts at 0, 4 and 7.5 give the pieces 0 to 4 and 4
            // to 7.5. This needs them in order, which Cuts sees to.
            foreach (var (from, to) in cuts.Zip(cuts.Skip(1)))
            {
                var middle = railway.Track.At((from + to) / 2);
                var bedding = Bedding.Open;
                foreach (var crossing in railway.Crossings.Where(crossing => Vector3.Distance(crossing.Position, middle) < 40))
                {
                    var offset = crossing.Road.Axis.Project(middle).Offset;
                    // Pavement is asked first, because a place just behind the kerb can still be
                    // within the crossing's half width and would pass for street. A crossing that
                    // fits neither case leaves what an earlier one found.
                    bedding =
                        crossing.Road.Kind.Pavement > 0 && offset > crossing.Road.KerbRight ? Bedding.Pavement
                        : offset < crossing.HalfWidth ? Bedding.Street
                        : bedding;
                }
                yield return (Ground.Flat(middle), chunk => Piece(chunk.GroundBuilder, railway, from, to, bedding));
            }
            // The plan must hold a road with the crossing's section, or First throws when the
            // action runs.
            foreach (var crossing in railway.Crossings)
                yield return (Ground.Flat(crossing.Position), chunk =>
                    Furnish(chunk, plan.Roads.First(road => road.Section == crossing.Road), crossing)
                );
            var (start, end) = (railway.Track.At(0), railway.Track.At(railway.Track.Length));
            yield return (Ground.Flat(start), chunk => Buffer(chunk.SolidBuilder, start, -railway.Track.DirectionAt(0)));
            yield return (Ground.Flat(end), chunk =>
            {
                Buffer(chunk.SolidBuilder, end, railway.Track.DirectionAt(railway.Track.Length));
                Wagons(chunk.SolidBuilder, railway);
            });
        }
    }

    /// <summary>Where its pieces begin and end: every few metres, at each kerb, and where the pavement behind it has reached its height.</summary>
    private static List<float> Cuts(RailLine railway) =>
        [
            .. Enumerable
                .Range(0, 1 + (int)(railway.Track.Length / Step))
                .Select(i => i * Step)
                .Concat(
                    railway
                        .Crossings.Where(crossing => crossing.Road.Kind.Pavement > 0)
                        .SelectMany(crossing =>
                            new[] { -crossing.Road.KerbLeft, crossing.Road.KerbRight }.SelectMany(kerb =>
                                new[] { crossing.Along + kerb, crossing.Along + kerb + MathF.Sign(kerb) * crossing.Road.Kind.Pavement }
                            )
                        )
                )
                .Order(),
        ];

    /// <summary>
    /// The frame looks out past the end of the line, so the negative depth puts the buffer .4 to 1
    /// m before that end.
    /// </summary>
    private static void Buffer(MeshBuilder mesh, Vector3 end, Vector3 outwards)
    {
        mesh.Tint = new Vector3(.7f, .08f, .06f);
        mesh.Box("PaintedMetal", new Frame(end, Ground.Flat(outwards)), new Vector3(-1.3f, .1f, -1), new Vector3(1.3f, 1.5f, -.4f));
        mesh.Tint = Vector3.One;
    }

    /// <summary>Wagons wait in the freight yard.</summary>
    private static void Wagons(MeshBuilder mesh, RailLine railway)
    {
        // A fixed seed, so the wagons have the same colours each time.
        var dice = new Dice(12);
        for (var i = 0; i < 3; i++)
        {
            // Counted back from the end of the line: the first wagon is placed 9 m before it, and
            // each further one a wagon's length behind.
            var s = railway.Track.Length - 9 - i * FreightTrain.WagonLength;
            var rails = railway.Track.At(s) + new Vector3(0, railway.HeightAt(s), 0);
            FreightTrain.Wagon(mesh, new Frame(rails, Ground.Flat(railway.Track.DirectionAt(s))), dice.Pick(Palette.Container));
        }
    }

    private static void Piece(MeshBuilder mesh, RailLine railway, float s, float end, Bedding bedding)
    {
        var line = railway.Track;
        // Rails follow the railway's own height unless the pavement is higher, so they never sink
        // into it.
        float here = MathF.Max(railway.HeightAt(s), PavingAt(railway, s)),
            there = MathF.Max(railway.HeightAt(end), PavingAt(railway, end));
        var (tilt, nextTilt) = (railway.TiltAt(s), railway.TiltAt(end));
        // Tilt lifts one side and lowers the other, in proportion to x. The exact comparison works
        // because callers pass s or end itself; any other distance would get the tilt of the end.
        Vector3 At(float along, float x, float y) =>
            line.At(along) + Ground.Right(line.DirectionAt(along)) * x + new Vector3(0, y + x * (along == s ? tilt : nextTilt), 0);
        // It goes on under the road's paving, which rarely ends where a piece of track does.
        var ((bed, edge), (nextBed, nextEdge)) = (railway.BallastAt(s), railway.BallastAt(end));
        mesh.Quad("RoofGravel", At(s, -1.7f, bed), At(end, -1.7f, nextBed), At(end, 1.7f, nextBed), At(s, 1.7f, bed));
        mesh.Quad("RoofGravel", At(s, -Shoulder, edge), At(end, -Shoulder, nextEdge), At(end, -1.7f, nextBed), At(s, -1.7f, bed));
        mesh.Quad("RoofGravel", At(s, 1.7f, bed), At(end, 1.7f, nextBed), At(end, Shoulder, nextEdge), At(s, Shoulder, edge));
        if (bedding != Bedding.Street)
        {
            mesh.Tint = Sleepers;
            // A piece of 4 m has 6 sleepers, the first at its start and none at its end, where the
            // next piece begins. One shorter than about a third of a metre has none.
            var count = (int)MathF.Round((end - s) / SleeperSpacing);
            for (var k = 0; k < count; k++)
            {
                // The top lies .13 m below the rails, whose sides go down .16 m, so the rails sit
                // slightly in the wood and no gap shows.
                var top = float.Lerp(here, there, k / (float)count) - .13f;
                mesh.Box(
                    "Wood",
                    new Frame(line.At(s + k * SleeperSpacing), Ground.Flat(line.DirectionAt(s))),
                    new Vector3(-1.25f, top - .13f, -.12f),
                    new Vector3(1.25f, top, .12f)
                );
            }
            mesh.Tint = Vector3.One;
        }
        var rail = bedding == Bedding.Street ? .05f : .16f;
        foreach (var x in new[] { -.72f, .72f })
        {
            var (left, right) = (x - .035f, x + .035f);
            mesh.Quad("Rail", At(s, left, here), At(end, left, there), At(end, right, there), At(s, right, here));
            mesh.Quad("Rail", At(end, left, there - rail), At(end, left, there), At(s, left, here), At(s, left, here - rail));
            mesh.Quad("Rail", At(s, right, here - rail), At(s, right, here), At(end, right, there), At(end, right, there - rail));
        }
    }

    /// <summary>How high the rails lie where a pavement or a yard surrounds them. A yard is as high as the pavement before it.</summary>
    private static float PavingAt(RailLine railway, float along)
    {
        var place = railway.Track.At(along);
        // The first crossing that fits decides. The tolerance of .1 m lets a cut made right at the
        // kerb count as behind it in spite of rounding.
        foreach (var (road, at) in railway.Crossings.Select(crossing => (crossing.Road, crossing.Position)))
            if (
                road.Kind.Pavement > 0
                && Vector3.Distance(at, place) < 40
                && road.Axis.Project(place).Offset - road.KerbRight is > -.1f and var behindKerb
            )
                return LoweredKerb.PavementAt(behindKerb, road.Kind.Pavement) + .02f;
        return 0;
    }

    private static void Furnish(CityChunk chunk, RoadShape road, RailCrossing crossing)
    {
        foreach (var side in new[] { -1, 1 })
        {
            // Each direction has its barrier on its own side, 4.6 m before the track: for a
            // crossing at 100 m, at 95.4 one way and at 104.6 the other.
            var at = crossing.At - side * 4.6f;
            var travel = road.Direction(at) * side;
            var place = road.Place(at, road.Kerb(side) + side * .8f) + new Vector3(0, StreetSurface.KerbHeight, 0);
            chunk.Props.Add(new PropPlacement("Barrier", new Frame(place, travel).Matrix, 0));
            var arm = new Frame(new Frame(place, travel).At(RailBarrier.Pivot.X, RailBarrier.Pivot.Y, RailBarrier.Pivot.Z), travel);
            // Scales the arm so that it reaches from its post, .8 m behind the kerb, to the middle
            // of the road. The scale comes first in the product, so the arm grows from its pivot
            // and the pivot stays put.
            var toMiddle = (road.Kerb(1) + .8f) / RailBarrier.Length;
            chunk.Props.Add(new PropPlacement("BarrierArm", Matrix4x4.CreateScale(toMiddle) * arm.Matrix, 0));
            chunk.Props.Add(
                new PropPlacement("Sign" + SignFace.Railway, new Frame(place - new Vector3(travel.X, 0, travel.Y) * 1.4f, travel).Matrix, 0)
            );
        }
    }
}
