/*
 * Cuts lanes into short pieces and files them in a flat grid over X and Z, so that a query looks
 * only at the cells around its point. The constructor fills the grid, and nothing here changes it
 * afterwards. Near returns a Search that walks those cells, projects the point onto each piece and
 * yields the hits that pass its filters; Nearest keeps the closest of them.
 */
using System.Collections;
using Movaria.Roads.Geometry;

namespace Movaria.Roads.Network;

/// <summary>
/// From a search, Along is in metres from the lane's start, and Offset is the distance on the
/// ground, without height or sign.
/// </summary>
public readonly record struct LanePoint(Lane Lane, float Along, float Offset);

/// <summary>Finds lanes near a point through a grid of short pieces.</summary>
public sealed class LaneIndex
{
    private const float CellSize = 20;
    private const int PieceSamples = 8;
    private readonly Dictionary<(int X, int Z), List<Piece>> _cells = [];

    private readonly record struct Piece(Lane Lane, int First, int Last);

    public LaneIndex(IEnumerable<Lane> lanes)
    {
        foreach (var lane in lanes)
        {
            var points = lane.Curve.Points;
            // Neighbouring pieces share a sample, so no gap is left between them: 20 points give 0
            // to 8, 8 to 16 and 16 to 19.
            for (var first = 0; first < points.Length - 1; first += PieceSamples)
            {
                var last = Math.Min(first + PieceSamples, points.Length - 1);
                // A piece goes into each cell of the box between its two ends, so one search can
                // meet it several times.
                var (a, b) = (CellOf(Vector3.Min(points[first], points[last])), CellOf(Vector3.Max(points[first], points[last])));
                for (var x = a.X; x <= b.X; x++)
                for (var z = a.Z; z <= b.Z; z++)
                {
                    if (!_cells.TryGetValue((x, z), out var cell))
                        _cells[(x, z)] = cell = [];
                    cell.Add(new Piece(lane, first, last));
                }
            }
        }
    }

    /// <summary>
    /// The nearest lane within <paramref name="radius"/>. With a heading, lanes against it are left out;
    /// roads more than <paramref name="height"/> above or below never count.
    /// </summary>
    public LanePoint? Nearest(Vector3 point, float radius = 30, Vector3? heading = null, bool includeTurns = true, float height = 4)
    {
        LanePoint? best = null;
        var reach = radius;
        // The comparison is strict: a lane at exactly the radius is left out here, though Near
        // yields it, and of equals the first stays.
        foreach (var candidate in Near(point, radius, heading, includeTurns, height))
            if (candidate.Offset < reach)
            {
                reach = candidate.Offset;
                best = candidate;
            }
        return best;
    }

    /// <summary>Every piece of lane within a radius; a long lane may come up more than once.</summary>
    public Search Near(Vector3 point, float radius, Vector3? heading = null, bool includeTurns = true, float height = 4) =>
        new(this, point, radius, heading, includeTurns, height);

    private static LanePoint Project(Piece piece, Vector3 point)
    {
        var points = piece.Lane.Curve.Points;
        var flat = Ground.Flat(point);
        var (along, best) = (0f, float.MaxValue);
        for (var i = piece.First; i < piece.Last; i++)
        {
            var start = Ground.Flat(points[i]);
            var span = Ground.Flat(points[i + 1]) - start;
            // Clamping keeps the foot of the perpendicular on this span; the lower bound avoids
            // dividing by zero where two samples coincide.
            var share = Math.Clamp(Vector2.Dot(flat - start, span) / MathF.Max(span.LengthSquared(), 1e-6f), 0, 1);
            var squared = Vector2.DistanceSquared(flat, start + span * share);
            if (squared < best)
                (along, best) = (i + share, squared);
        }
        // Until here the place is counted in samples: halfway between 9 and 10 is 9.5 steps, which
        // the step length turns into metres.
        return new LanePoint(piece.Lane, along * piece.Lane.Curve.StepLength, MathF.Sqrt(best));
    }

    /// <summary>
    /// Floor, because a plain cast would merge the cells on both sides of zero: -5 belongs to cell
    /// -1, 5 to cell 0.
    /// </summary>
    private static (int X, int Z) CellOf(Vector3 point) => ((int)MathF.Floor(point.X / CellSize), (int)MathF.Floor(point.Z / CellSize));

    /// <summary>Walks the cells around a point. Written out, because an iterator would be garbage in every step.</summary>
    public struct Search(LaneIndex index, Vector3 point, float radius, Vector3? heading, bool includeTurns, float height)
        : IEnumerable<LanePoint>,
            IEnumerator<LanePoint>
    {
        private readonly (int X, int Z) _low = CellOf(point - new Vector3(radius)),
            _high = CellOf(point + new Vector3(radius));
        private List<Piece>? _pieces;
        private int _nextCell,
            _nextPiece;

        public LanePoint Current { get; private set; }

        readonly object IEnumerator.Current => Current;

        /// <summary>
        /// Hands out a copy, so a foreach leaves the position of the original as it was.
        /// </summary>
        public readonly Search GetEnumerator() => this;

        public bool MoveNext()
        {
            // One counter runs through the block of cells. From (2, 5) to (3, 7) there are 3 rows,
            // so number 4 is (3, 6), and number 6 gives x = 4, which ends the walk.
            var rows = _high.Z - _low.Z + 1;
            while (true)
            {
                while (_pieces is not null && _nextPiece < _pieces.Count)
                    if (Fits(_pieces[_nextPiece++]))
                        return true;
                var (x, z) = (_low.X + _nextCell / rows, _low.Z + _nextCell % rows);
                if (x > _high.X)
                    return false;
                index._cells.TryGetValue((x, z), out _pieces);
                (_nextCell, _nextPiece) = (_nextCell + 1, 0);
            }
        }

        /// <summary>
        /// The piece number can stay, as MoveNext zeroes it on loading the next cell.
        /// </summary>
        public void Reset() => (_pieces, _nextCell) = (null, 0);

        public readonly void Dispose() { }

        readonly IEnumerator<LanePoint> IEnumerable<LanePoint>.GetEnumerator() => this;

        readonly IEnumerator IEnumerable.GetEnumerator() => this;

        private bool Fits(Piece piece)
        {
            if (!includeTurns && piece.Lane is TurnLane)
                return false;
            // Current is overwritten even by a piece that is then rejected, so it only holds a
            // result after MoveNext has returned true.
            var hit = Current = Project(piece, point);
            return hit.Offset <= radius
                && MathF.Abs(piece.Lane.Curve.At(hit.Along).Y - point.Y) <= height
                && (heading is not { } wanted || Vector3.Dot(piece.Lane.Curve.DirectionAt(hit.Along), wanted) >= 0.3f);
        }
    }
}
