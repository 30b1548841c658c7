using Movaria.City.Plan;
using Movaria.City.Props;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.City.Surfaces;

/// <summary>Rails in the paving, the wire above them, and shelters where the tram stops.</summary>
internal static class TramTrack
{
    private const float Step = 6,
        Gauge = 1.435f,
        WireHeight = 5.7f,
        MastSpacing = 30;

    public static IEnumerable<(Vector2 Middle, Action<CityChunk> Build)> Pieces(CityPlan plan)
    {
        foreach (var tram in plan.Network.Trams)
        {
            for (var s = 0f; s < tram.Track.Length; s += Step)
            {
                var from = s;
                yield return (Ground.Flat(tram.Track.At(s + Step / 2)), chunk =>
                    Piece(chunk, tram.Track, from, MathF.Min(from + Step, tram.Track.Length))
                );
            }
            foreach (var stop in tram.Stops)
                yield return (Ground.Flat(stop.Lane.Curve.At(stop.Along)), chunk =>
                    Stop(chunk, plan.Roads.First(road => road.Section == stop.Lane.Road), stop)
                );
            foreach (var road in tram.Lanes.Select(lane => lane.Road).OfType<RoadSection>().Distinct())
                yield return (Ground.Flat(road.Axis.At(road.Axis.Length / 2)), chunk =>
                    Masts(chunk, plan.Roads.First(shape => shape.Section == road))
                );
        }
    }

    private static void Piece(CityChunk chunk, Curve track, float from, float to)
    {
        var marks = chunk.MarksBuilder;
        Vector3 At(float s, float x, float y) => track.At(s) + Ground.Right(track.DirectionAt(s)) * x + new Vector3(0, y, 0);
        foreach (var x in new[] { -Gauge / 2, Gauge / 2 })
        {
            // The groove beside the rail is what one sees from afar.
            marks.Tint = new Vector3(.3f);
            RoadMarkings.Quad(marks, "AsphaltPatch", At(from, x - .12f, 0), At(to, x - .12f, 0), At(to, x + .12f, 0), At(from, x + .12f, 0));
            chunk.GroundBuilder.Quad("Rail", At(from, x - .04f, .014f), At(to, x - .04f, .014f), At(to, x + .04f, .014f), At(from, x + .04f, .014f));
        }
        marks.Tint = Vector3.One;
        chunk.SolidBuilder.Tint = new Vector3(.05f);
        chunk.SolidBuilder.Wire(At(from, 0, WireHeight), At(to, 0, WireHeight));
        chunk.SolidBuilder.Tint = Vector3.One;
    }

    /// <summary>Pairs of masts at the kerbs, with a cord between them that carries the wire.</summary>
    private static void Masts(CityChunk chunk, RoadShape road)
    {
        var mesh = chunk.SolidBuilder;
        for (var s = 12f; s < road.Length - 8; s += MastSpacing)
        {
            Vector3 left = road.Place(s, road.Kerb(-1) - .45f),
                right = road.Place(s, road.Kerb(1) + .45f),
                top = new(0, 6.4f, 0);
            mesh.Tint = new Vector3(.12f, .14f, .13f);
            foreach (var foot in new[] { left, right })
                mesh.Tube("PaintedMetal", foot, foot + top * 1.05f, .09f, .06f, 7);
            mesh.Wire(left + top, right + top);
        }
        mesh.Tint = Vector3.One;
    }

    private static void Stop(CityChunk chunk, RoadShape road, LanePoint stop)
    {
        var along = road.Axis.Project(stop.Lane.Curve.At(stop.Along)).Along;
        var side = road.Section.Forward.Contains(stop.Lane) ? 1 : -1;
        var d = road.Direction(along);
        var towardsRoad = new Vector2(d.Y, -d.X) * side;
        chunk.Add("Shelter", road.Place(along, road.Back(side) - side * 1.35f) + Place.Kerb, towardsRoad);
        for (var s = along - 14; s < along + 14; s += 4)
            RoadMarkings.Stripe(chunk.MarksBuilder, road, road.Kerb(side) - side * .25f, s, s + 2, .12f, "MarkingYellow");
    }
}
