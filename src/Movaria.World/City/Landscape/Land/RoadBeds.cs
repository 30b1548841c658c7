/*
 * Answers how far a place is from roads, rails, junctions and built plots, and how high they lie
 * there. The constructor sorts them into square cells, each item into all cells within its reach,
 * so a query looks at a single cell. Tunnels are kept in a list apart, which only RoofAt and
 * IsBeforeTunnel read, so they don't pull the land down to the road inside. A second, coarser grid
 * holds distances to road middles for places far off. Nothing changes after construction, and the
 * queries only read.
 */
using System.Runtime.CompilerServices;
using Movaria.City.Blocks;
using Movaria.City.Plan;
using Movaria.City.Surfaces;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.City.Landscape.Land;

/// <summary>All that is paved or built on and lies on the land: how far a place is from it, and how high it lies there.</summary>
internal sealed class RoadBeds
{
    /// <summary>Farther off the exact distance doesn't matter.</summary>
    public const float Reach = 48;

    /// <summary>
    /// Cell and FarCell are the widths of the two grids. Overhang widens a tunnel's roof on both
    /// sides, and Foreground is how near a bed a place must be to count as before a mouth.
    /// </summary>
    private const float Cell = 24,
        FarCell = 32,
        MarkSpacing = 14,
        Overhang = 3,
        Foreground = 4.5f,
        TrackStep = 6,
        // A tilted track tilts the ground up to this distance from its middle.
        Tilted = 16;

    /// <summary>A straight piece of road from edge to edge.</summary>
    /// <param name="Tilt">Rise to the right, in metres a metre.</param>
    private readonly record struct Piece(Vector3 From, Vector3 To, float Left, float Right, float Tilt = 0);

    /// <summary>
    /// A level plot: one height holds for the whole outline.
    /// </summary>
    private readonly record struct Area(List<Vector2> Outline, float Height);

    /// <summary>
    /// Within Reach of an edge the cell of a place holds what Near needs. Something farther off may
    /// be missing from it.
    /// </summary>
    private readonly Dictionary<(int X, int Z), (List<Piece> Pieces, List<Area> Areas, List<Piece> Tunnels)> _cells = [];
    /// <summary>
    /// Metres to the nearest mark at each grid point, FarCell apart, counted from _corner.
    /// </summary>
    private readonly float[,] _far;
    private readonly Vector2 _corner;

    /// <summary>The rectangle around all roads.</summary>
    public (Vector2 Low, Vector2 High) Bounds { get; }

    public RoadBeds(CityPlan plan)
    {
        // Starts inside out, so that the first mark sets both corners. At least one road must run
        // outside a tunnel, or the grid below has no size.
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        var marks = new List<Vector2>();
        foreach (var road in plan.Roads)
            for (var i = 0; i + 1 < road.Stations.Length; i++)
            {
                float a = road.Stations[i],
                    b = road.Stations[i + 1];
                // The land knows nothing of a banked road: it meets the inner edge.
                var piece = new Piece(road.Axis.At(a), road.Axis.At(b), road.Back(-1) - road.Kind.RunOff, road.Back(1) + road.Kind.RunOff);
                // The middle of a piece decides for all of it. Tunnel pieces leave no marks
                // either, so FarDistance and Bounds take no notice of them.
                if (road.IsInTunnel((a + b) / 2))
                {
                    Spread(Ground.Flat(piece.From), Ground.Flat(piece.To), piece.Right - piece.Left + Overhang, cell => cell.Tunnels.Add(piece));
                    continue;
                }
                // A piece from 0 to 30 m gets marks at 0, 14 and 28; its end is left to the piece
                // that follows.
                for (var s = a; s < b; s += MarkSpacing)
                    marks.Add(Ground.Flat(road.Place(s, road.Middle)));
                (low, high) = (Vector2.Min(low, marks[^1]), Vector2.Max(high, marks[^1]));
                // Raised road has marks but no bed, so the land below isn't lifted to it. The
                // width is added to the reach because Spread starts from the axis, while Near
                // measures from the edges.
                if (!plan.IsRaised(road, (a + b) / 2))
                    Spread(Ground.Flat(piece.From), Ground.Flat(piece.To), Reach + piece.Right - piece.Left, cell => cell.Pieces.Add(piece));
            }
        foreach (var railway in plan.Network.Railways)
            for (var s = 0f; s < railway.Track.Length; s += TrackStep)
            {
                var piece = new Piece(
                    Bed(railway, s),
                    Bed(railway, MathF.Min(s + TrackStep, railway.Track.Length)),
                    -2.6f,
                    2.6f,
                    railway.TiltAt(s + TrackStep / 2)
                );
                // The last step may be a tiny remainder. Near divides by the length of a piece, so
                // those of a metre or less are dropped.
                if (Vector3.DistanceSquared(piece.From, piece.To) > 1)
                    Spread(Ground.Flat(piece.From), Ground.Flat(piece.To), Reach, cell => cell.Pieces.Add(piece));
            }
        foreach (var (outline, height) in plan.Junctions.Select(junction => (junction.Outline.ConvertAll(Ground.Flat), junction.Centre.Y)))
            Add(outline, height);
        // The corners go round the outline in turn; in another order its sides would cross.
        foreach (var fork in plan.Forks.Where(fork => fork.IsOpen))
            Add([.. new[] { fork.In.Left, fork.In.Right, fork.Out.Right, fork.Out.Left }.Select(Ground.Flat)], fork.Centre.Y);
        foreach (var block in plan.Blocks)
            Add(block.Outline, block.Level);
        foreach (var lot in plan.Services)
            Add([lot.Plot[0], lot.Plot[1], lot.Plot[2], lot.Plot[3]], lot.Level);
        foreach (var strip in plan.Strips)
            Add([strip.Plot[0], strip.Plot[1], strip.Plot[2], strip.Plot[3]], strip.Frame.Origin.Y);
        Bounds = (low, high);
        _corner = low - new Vector2(2400);
        // The margin is 2400 m on each side. Roads spanning 3200 m give 8000 / 32 = 250 steps and
        // 252 points: one more to close the last step, one for a fraction cut off by the cast.
        var size = (high - low + new Vector2(4800)) / FarCell;
        _far = new float[(int)size.X + 2, (int)size.Y + 2];
        // Each run writes only its own x, so no lock is needed. Squares are compared, and the root
        // is taken once at the end.
        Parallel.For(0, _far.GetLength(0), x =>
        {
            for (var z = 0; z < _far.GetLength(1); z++)
            {
                var (p, least) = (_corner + new Vector2(x, z) * FarCell, float.MaxValue);
                foreach (var mark in marks)
                    least = MathF.Min(least, Vector2.DistanceSquared(p, mark));
                _far[x, z] = MathF.Sqrt(least);
            }
        });
    }

    private static Vector3 Bed(RailLine railway, float along) => railway.Track.At(along) + Vector3.UnitY * (railway.LandAt(along) + LandHeights.Sunk);

    /// <summary>Metres to the middle of the nearest road, give or take a few.</summary>
    public float FarDistance(Vector2 p)
    {
        // Stopping 1.01 short of the count keeps x + 1 and z + 1 inside the grid: with 252 points
        // x is at most 250. Places outside get the value at the rim.
        var at = Vector2.Clamp((p - _corner) / FarCell, Vector2.Zero, new Vector2(_far.GetLength(0) - 1.01f, _far.GetLength(1) - 1.01f));
        int x = (int)at.X,
            z = (int)at.Y;
        float fx = at.X - x,
            fz = at.Y - z;
        return float.Lerp(float.Lerp(_far[x, z], _far[x + 1, z], fx), float.Lerp(_far[x, z + 1], _far[x + 1, z + 1], fx), fz);
    }

    /// <summary>Metres to the nearest edge, below zero on the bed itself, and the height that the beds around have here.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public (float Distance, float Height) Near(Vector2 p)
    {
        // With no bed in the cell, the height of 0 means nothing; callers have to go by the
        // distance.
        if (!_cells.TryGetValue(CellOf(p), out var cell))
            return (float.MaxValue, 0);
        var (nearest, heights, weights) = (float.MaxValue, 0f, 0f);
        foreach (var piece in cell.Pieces)
        {
            var (start, span) = (Ground.Flat(piece.From), Ground.Flat(piece.To - piece.From));
            var length = span.Length();
            var way = span / length;
            // Beyond and beside are above zero outside the piece and below zero within. On a piece
            // 20 m long with edges at -4 and 4, a place 23 along and 8 aside is 3 beyond and 4
            // beside, so 5 m away. One 10 along and 1 aside gets -3, its distance to the nearer
            // edge.
            float along = Vector2.Dot(p - start, way),
                aside = -Ground.Cross(way, p - start),
                beyond = MathF.Max(-along, along - length),
                beside = MathF.Max(piece.Left - aside, aside - piece.Right);
            Count(
                beyond > 0 && beside > 0 ? MathF.Sqrt(beyond * beyond + beside * beside) : MathF.Max(beyond, beside),
                float.Lerp(piece.From.Y, piece.To.Y, Math.Clamp(along / length, 0, 1)) + piece.Tilt * Math.Clamp(aside, -Tilted, Tilted)
            );
        }
        foreach (var area in cell.Areas)
        {
            var distance = Polygon.Distance(area.Outline, p);
            // Inside an outline the distance is turned below zero, to match the road pieces.
            Count(Polygon.Contains(area.Outline, p) ? -distance : distance, area.Height);
        }
        return (nearest, weights > 0 ? heights / weights : 0);

        // Weights fall with the cube of the distance, so the nearest bed prevails but heights
        // blend without a step. On a bed the weight is 1 / .25³ = 64, at 1.75 m it is 1/8. The
        // added .25 also prevents a division by zero.
        void Count(float distance, float height)
        {
            nearest = MathF.Min(nearest, distance);
            var near = MathF.Max(distance, 0) + .25f;
            var weight = 1 / (near * near * near);
            (heights, weights) = (heights + weight * height, weights + weight);
        }
    }

    /// <summary>The least height of the land over a tunnel; none elsewhere.</summary>
    public float? RoofAt(Vector2 p)
    {
        if (!_cells.TryGetValue(CellOf(p), out var cell))
            return null;
        // The first piece that fits decides, even where two tunnels overlap.
        foreach (var piece in cell.Tunnels)
            if (Passes(piece, p, out var share, out var aside) && aside > piece.Left - Overhang && aside < piece.Right + Overhang)
                return float.Lerp(piece.From.Y, piece.To.Y, share) + OpenTunnel.Cover;
        return null;
    }

    /// <summary>Whether the place lies in front of a tunnel's mouth, or beside the road that leads there.</summary>
    public bool IsBeforeTunnel(Vector2 p)
    {
        if (!_cells.TryGetValue(CellOf(p), out var cell))
            return false;
        // A place level with any stretch of tunnel is over or beside it, however far aside, and so
        // not before it.
        foreach (var piece in cell.Tunnels)
            if (Passes(piece, p, out _, out _))
                return false;
        // Tunnels aren't counted by Near, so this measures to the open road that leads in, or to
        // any other bed close by.
        return Near(p).Distance < Foreground;
    }

    /// <summary>
    /// Tells whether a place lies between the ends of a piece, at any distance aside; the caller
    /// checks the width.
    /// </summary>
    private static bool Passes(in Piece piece, Vector2 p, out float share, out float aside)
    {
        var (start, span) = (Ground.Flat(piece.From), Ground.Flat(piece.To - piece.From));
        var (length, way) = (span.Length(), Vector2.Normalize(span));
        var along = Vector2.Dot(p - start, way);
        (share, aside) = (Math.Clamp(along / length, 0, 1), -Ground.Cross(way, p - start));
        // The 10 cm of slack lets neighbouring pieces overlap, so no gap opens at a joint. The
        // share is clamped, so the height stays that of the end.
        return along >= -.1f && along <= length + .1f;
    }

    private void Add(List<Vector2> outline, float height)
    {
        var area = new Area(outline, height);
        Vector2 low = outline.Aggregate(Vector2.Min),
            high = outline.Aggregate(Vector2.Max);
        Spread(low, high, Reach, cell => cell.Areas.Add(area));
    }

    /// <summary>
    /// Takes the whole rectangle around both points, so a slanting road also enters cells it
    /// doesn't touch. That costs time but changes no distance, as Near measures each piece exactly.
    /// </summary>
    private void Spread(Vector2 a, Vector2 b, float reach, Action<(List<Piece> Pieces, List<Area> Areas, List<Piece> Tunnels)> add)
    {
        var (low, high) = (CellOf(Vector2.Min(a, b) - new Vector2(reach)), CellOf(Vector2.Max(a, b) + new Vector2(reach)));
        for (var x = low.X; x <= high.X; x++)
        for (var z = low.Z; z <= high.Z; z++)
        {
            // The tuple is copied, but its lists are shared with the dictionary, so what is added
            // to them stays.
            if (!_cells.TryGetValue((x, z), out var cell))
                _cells[(x, z)] = cell = ([], [], []);
            add(cell);
        }
    }

    /// <summary>
    /// Floor and not a bare cast: -5 / 24 belongs in cell -1, while a cast would put it in cell 0
    /// with the places on the other side.
    /// </summary>
    private static (int X, int Z) CellOf(Vector2 p) => ((int)MathF.Floor(p.X / Cell), (int)MathF.Floor(p.Y / Cell));
}
