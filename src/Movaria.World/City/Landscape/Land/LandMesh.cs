using Movaria.City.Surfaces;
using Movaria.Roads.Geometry;

namespace Movaria.City.Landscape.Land;

/// <summary>The land in squares that grow with the distance from the roads, less so on river banks, and not at all under railway tracks. Squares of different size share their corners, so there are no gaps.</summary>
internal sealed class LandMesh
{
    private const float Smallest = 4,
        TileSize = 256,
        Horizon = 3400;

    /// <summary>A square may be a road's distance divided by this wide.</summary>
    private const float Fineness = 3.6f;

    /// <summary>Likewise on a river's bank, where large squares would show as corners of the water.</summary>
    private const float FinenessOfBanks = 40,
        SmallestOnBanks = 8;

    /// <summary>In units of the smallest square.</summary>
    public readonly record struct Square(int X, int Z, int Size)
    {
        public Vector2 Middle(Vector2 corner) => corner + new Vector2(X + Size / 2f, Z + Size / 2f) * Smallest;
    }

    private readonly RoadBeds _beds;
    private readonly Func<Vector2, float, bool> _isBuilt;
    private readonly Func<Vector2, float> _toRiver;
    private readonly Func<Vector2, float, bool> _isByTrack;
    private readonly Vector2 _corner;
    private readonly Dictionary<(int X, int Z), int> _known = [];

    public List<Square> Squares { get; } = [];
    public Vector3[] Positions { get; }
    public Vector3[] Normals { get; }

    /// <summary>Three a triangle, clockwise from above, by square.</summary>
    public List<int>[] Triangles { get; }

    /// <param name="isBuilt">Whether a circle lies wholly in a town, which has its own ground.</param>
    /// <param name="toRiver">Metres to the nearest bank; negative in the water.</param>
    /// <param name="isByTrack">Whether the middle of a track lies within so many metres.</param>
    public LandMesh(
        RoadBeds beds,
        Func<Vector2, float> heightAt,
        Func<Vector2, float, bool> isBuilt,
        Func<Vector2, float> toRiver,
        Func<Vector2, float, bool> isByTrack
    )
    {
        (_beds, _isBuilt, _toRiver, _isByTrack) = (beds, isBuilt, toRiver, isByTrack);
        var (low, high) = beds.Bounds;
        var size = 1;
        while (size * Smallest < MathF.Max(high.X - low.X, high.Y - low.Y) + 2 * Horizon)
            size *= 2;
        var middle = (low + high) / 2;
        _corner = Vector2.Round(middle / Smallest) * Smallest - new Vector2(size * Smallest / 2);
        Divide(new Square(0, 0, size));
        foreach (var (x, z, wide) in Squares)
            _ = (Know(x, z), Know(x, z + wide), Know(x + wide, z), Know(x + wide, z + wide));
        Triangles = [.. Squares.Select(Cut)];
        var places = new Vector2[_known.Count];
        foreach (var ((x, z), index) in _known)
            places[index] = _corner + new Vector2(x, z) * (Smallest / 2);
        Positions = new Vector3[places.Length];
        Parallel.For(0, places.Length, i => Positions[i] = Ground.Up(places[i], heightAt(places[i])));
        Normals = new Vector3[places.Length];
        foreach (var triangles in Triangles)
            for (var i = 0; i < triangles.Count; i += 3)
            {
                int a = triangles[i],
                    b = triangles[i + 1],
                    c = triangles[i + 2];
                var normal = Vector3.Cross(Positions[b] - Positions[a], Positions[c] - Positions[a]);
                (Normals[a], Normals[b], Normals[c]) = (Normals[a] + normal, Normals[b] + normal, Normals[c] + normal);
            }
        for (var i = 0; i < Normals.Length; i++)
            Normals[i] = Vector3.Normalize(Normals[i]);
    }

    /// <summary>The tile that a square belongs to. Large squares are far off, where tiles are larger, too.</summary>
    public (int X, int Z, int Size) TileOf(Square square)
    {
        var size = (int)(TileSize / Smallest);
        while (size < square.Size * 16)
            size *= 2;
        return (square.X / size, square.Z / size, size);
    }

    /// <summary>Whether a tile lies by a road, and so has small squares.</summary>
    public bool IsNear((int X, int Z, int Size) tile) => tile.Size == (int)(TileSize / Smallest);

    private void Divide(Square square)
    {
        var width = square.Size * Smallest;
        if (_isBuilt(square.Middle(_corner), width * .71f))
            return;
        var distance = _beds.FarDistance(square.Middle(_corner)) - width * .71f;
        if (
            square.Size > 1
            && (distance < width * Fineness || IsCoarseBank() || _isByTrack(square.Middle(_corner), width * .71f + RailwayTrack.Shoulder))
        )
        {
            var half = square.Size / 2;
            Divide(new Square(square.X, square.Z, half));
            Divide(new Square(square.X, square.Z + half, half));
            Divide(new Square(square.X + half, square.Z, half));
            Divide(new Square(square.X + half, square.Z + half, half));
            return;
        }
        Squares.Add(square);

        bool IsCoarseBank() =>
            width > SmallestOnBanks && distance < width * FinenessOfBanks && MathF.Abs(_toRiver(square.Middle(_corner))) < width * .71f;
    }

    /// <summary>Counts in half squares, so that there is a number for the middle of the smallest.</summary>
    private int Know(int x, int z, bool isHalf = false)
    {
        var key = isHalf ? (x, z) : (x * 2, z * 2);
        if (!_known.TryGetValue(key, out var index))
            _known[key] = index = _known.Count;
        return index;
    }

    private List<int> Cut(Square square)
    {
        var (x, z, size) = square;
        var rim = new List<int>(4);
        Edge(x, z, x, z + size);
        Edge(x, z + size, x + size, z + size);
        Edge(x + size, z + size, x + size, z);
        Edge(x + size, z, x, z);
        if (rim.Count == 4)
            return (x / size + z / size) % 2 == 0
                ? [rim[0], rim[1], rim[2], rim[0], rim[2], rim[3]]
                : [rim[1], rim[2], rim[3], rim[1], rim[3], rim[0]];
        var middle = Know(x * 2 + size, z * 2 + size, isHalf: true);
        var fan = new List<int>(rim.Count * 3);
        for (var i = 0; i < rim.Count; i++)
            fan.AddRange([middle, rim[i], rim[(i + 1) % rim.Count]]);
        return fan;

        // From one corner up to the next, with those that smaller neighbours have between the two.
        void Edge(int fromX, int fromZ, int toX, int toZ)
        {
            int middleX = (fromX + toX) / 2,
                middleZ = (fromZ + toZ) / 2;
            if (Math.Abs(toX - fromX) + Math.Abs(toZ - fromZ) > 1 && _known.ContainsKey((middleX * 2, middleZ * 2)))
            {
                Edge(fromX, fromZ, middleX, middleZ);
                Edge(middleX, middleZ, toX, toZ);
                return;
            }
            rim.Add(_known[(fromX * 2, fromZ * 2)]);
        }
    }
}
