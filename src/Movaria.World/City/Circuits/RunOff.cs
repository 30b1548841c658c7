using Movaria.City.Landscape.Land;
using Movaria.City.Plan;
using Movaria.Rendering.Materials;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.City.Circuits;

/// <summary>
/// Between the asphalt of a race track and its rails: kerbs in the bends, painted asphalt for wheels that stray, then raked
/// gravel where cars end up or spectators watch, the pit lane, or grass.
/// </summary>
internal sealed class RunOff
{
    /// <summary>A greater radius is no bend.</summary>
    public const float Bend = 220;

    /// <summary>How far from the asphalt the painted ground reaches.</summary>
    public static float PavedOf(float width) => MathF.Min(Circuit.KerbWidth + 1.8f, width * .4f);

    private const float KerbHeight = .05f,
        Entry = 35,
        Exit = 45,
        SandBend = 120,
        NarrowSand = 5.2f;

    /// <summary>The length of a coloured piece of kerb.</summary>
    public const float Block = 2.1f;

    private readonly Vector3[] _kerbs;
    private readonly RaceTrack _track;
    private readonly LandPaint? _paint;
    private readonly PitLane? _pits;

    public RunOff(MapDescription map)
    {
        _track = map.Track ?? new RaceTrack { Road = "", Line = 0 };
        (_kerbs, _paint, _pits) = ([.. _track.Kerbs.Select(Colour.Hex)], map.Land is { } land ? new LandPaint(land) : null, PitLane.Of(map));
    }

    /// <param name="side">1 for the right one.</param>
    public void Build(MeshBuilder ground, RoadShape road, float a, float b, int side)
    {
        float kerb = road.Kerb(side),
            width = road.Kind.RunOff,
            middle = (a + b) / 2,
            edge = 0;
        if (road.Axis.RadiusNear(middle) < Bend)
        {
            Kerb(ground, road, a, b, side);
            edge = Circuit.KerbWidth;
        }

        var paved = PavedOf(width);
        Band("AsphaltGreen", (edge, edge), (paved, paved));
        var lane = (A: PitsAt(a), B: PitsAt(b));
        if (lane != (paved, paved))
            Band("AsphaltFresh", (paved, paved), lane);
        if (lane == (width, width))
            return;
        if (_track.HasSand && width > NarrowSand && (IsOutside(road, middle, side) || IsByStand(road, middle, side)))
            Band("RakedGravel", lane, (width, width));
        else
            Grass(ground, Corners(lane, (width, width)));

        float PitsAt(float s) => float.Lerp(paved, width, _pits?.Side == side ? _pits.ShareAt(road, s) : 0);

        // From one line to another, each so far from the asphalt at a and at b.
        void Band(string material, (float A, float B) from, (float A, float B) to)
        {
            // Raked along the track.
            Vector2[] uvs = [new(a, from.A), new(b, from.B), new(b, to.B), new(a, to.A)];
            var corners = Corners(from, to);
            if (side < 0)
                Array.Reverse(uvs);
            ground.Quad(material, corners[0], corners[1], corners[2], corners[3], uvs[0], uvs[1], uvs[2], uvs[3]);
        }

        Vector3[] Corners((float A, float B) from, (float A, float B) to) =>
            side > 0 ? [P(a, from.A), P(b, from.B), P(b, to.B), P(a, to.A)] : [P(a, to.A), P(b, to.B), P(b, from.B), P(a, from.A)];

        Vector3 P(float s, float outwards) => road.Place(s, kerb + side * outwards);
    }

    /// <summary>Beside the short piece between two roads.</summary>
    /// <param name="kerb">With the grass to its right.</param>
    public void Build(MeshBuilder ground, List<Vector3> kerb, List<Vector3> edge)
    {
        for (var i = 0; i + 1 < kerb.Count; i++)
            if (Vector3.DistanceSquared(kerb[i], kerb[i + 1]) > .01f)
            {
                Vector3 near = Share(i),
                    far = Share(i + 1);
                ground.Quad("AsphaltGreen", kerb[i], kerb[i + 1], far, near);
                Grass(ground, [near, far, edge[i + 1], edge[i]]);
            }

        Vector3 Share(int i) => Vector3.Lerp(kerb[i], edge[i], PavedOf(Vector3.Distance(kerb[i], edge[i])) / Vector3.Distance(kerb[i], edge[i]));
    }

    private void Grass(MeshBuilder ground, Vector3[] corners)
    {
        var first = ground.Mesh.Positions.Count;
        foreach (var p in corners)
        {
            ground.Tint = _paint?.TintAt(Ground.Flat(p), p.Y, 1) ?? Vector3.One;
            ground.Vertex(p, Vector3.UnitY, Ground.Flat(p));
        }
        ground.Mesh.Part("Meadow").Indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        ground.Tint = Vector3.One;
    }

    private void Kerb(MeshBuilder ground, RoadShape road, float a, float b, int side)
    {
        float kerb = road.Kerb(side);
        Vector3 low = road.Place(a, kerb),
            lowEnd = road.Place(b, kerb),
            high = road.Place(a, kerb + side * Circuit.KerbWidth) + Vector3.UnitY * KerbHeight,
            highEnd = road.Place(b, kerb + side * Circuit.KerbWidth) + Vector3.UnitY * KerbHeight;
        var blocks = Math.Max(2, (int)MathF.Round((b - a) / Block / 2) * 2);
        for (var i = 0; i < blocks; i++)
        {
            float from = i / (float)blocks,
                to = (i + 1) / (float)blocks;
            ground.Tint = _kerbs[i % _kerbs.Length];
            Vector3 p = Vector3.Lerp(low, lowEnd, from),
                q = Vector3.Lerp(low, lowEnd, to),
                r = Vector3.Lerp(high, highEnd, to),
                s = Vector3.Lerp(high, highEnd, from);
            if (side > 0)
                ground.Quad("Kerb", p, q, r, s);
            else
                ground.Quad("Kerb", s, r, q, p);
        }
        ground.Tint = Vector3.One;
    }

    private bool IsByStand(RoadShape road, float s, int side) =>
        _track.Stands.Exists(stand =>
            stand.Road == road.Road.Id && (stand.Side == Side.Right ? 1 : -1) == side && MathF.Abs(stand.Along - s) < SpectatorStand.Width * .7f
        );

    /// <summary>Where a car ends up that was too fast: from a little before a bend to well behind it.</summary>
    private static bool IsOutside(RoadShape road, float s, int side)
    {
        for (var at = MathF.Max(0, s - Exit); at <= MathF.Min(road.Length, s + Entry); at += 8)
            if (road.Axis.RadiusNear(at) < SandBend && MathF.Sign(Ground.Turn(road.Axis.DirectionAt(at - 5), road.Axis.DirectionAt(at + 5))) == side)
                return true;
        return false;
    }
}
