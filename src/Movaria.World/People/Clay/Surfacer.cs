using System.Runtime.InteropServices;
using Movaria.Rendering;

namespace Movaria.People.Clay;

/// <summary>Bare triangles on the way from a field to a finished mesh, in memory that is only lent.</summary>
public readonly record struct Skin(ArraySegment<Vector3> Points, ArraySegment<int> Indices);

/// <summary>Wraps a field in triangles ("surface nets": one vertex per cell that the surface crosses).</summary>
public static class Surfacer
{
    private const int Block = 8;

    /// <summary>Fields only estimate distances: they can grow this much faster.</summary>
    private const float Steepest = 1.9f;

    /// <param name="scratch">Lends the result's memory.</param>
    public static Skin Wrap(Scratch scratch, Field field, Vector3 low, Vector3 high, float cell)
    {
        var size = high - low;
        int nx = Blocks(size.X, cell),
            ny = Blocks(size.Y, cell),
            nz = Blocks(size.Z, cell);
        int sx = nx * Block + 1,
            sy = ny * Block + 1,
            sz = nz * Block + 1;
        using var work = scratch.Inner();
        var values = work.Take<float>(sx * sy * sz);
        values.AsSpan().Fill(1);
        // For each block, which of its pairs of cells the surface can cross.
        var active = new ulong[nx * ny * nz];
        var reach = Block / 2 * cell * 1.7321f;
        // Blocks share the points where they touch, and each finds slightly different values there. So those that touch
        // take turns: at the same time they would leave another mesh each time.
        for (var turn = 0; turn < 8; turn++)
            Parallel.For(0, active.Length, b =>
            {
                if (TurnOf(b) != turn)
                    return;
                var first = FirstOf(b);
                var centre = low + (first + new Vector3(Block / 2)) * cell;
                if (MathF.Abs(field.At(centre)) > reach * Steepest)
                    return;
                var near = field.Near(centre, reach);
                active[b] = Sample(at => near.At(low + (first + at) * cell), values.AsSpan(Index(first)), sx, sx * sy, cell);
            });
        Follow();

        const int InAPair = 8;
        var most = active.Sum(BitOperations.PopCount) * InAPair;
        var points = scratch.Take<Vector3>(most);
        // The cell of each point, and which of the three edges that begin in the cell's corner the surface crosses.
        var cells = work.Take<(int At, byte Edges, bool IsInside)>(most);
        var (count, crossed) = (0, 0);
        int[] step = [1, sx, sx * sy];
        Span<float> corner = stackalloc float[8];
        for (var b = 0; b < active.Length; b++)
        {
            int bx = b % nx * Block,
                by = b / nx % ny * Block,
                bz = b / nx / ny * Block;
            for (var z = bz; active[b] != 0 && z < bz + Block; z++)
            for (var y = by; y < by + Block; y++)
            for (var x = bx; x < bx + Block; x++)
            {
                if ((active[b] >> Pair(x - bx, y - by, z - bz) & 1) == 0)
                    continue;
                var at = (z * sy + y) * sx + x;
                var inside = 0;
                for (var i = 0; i < 8; i++)
                {
                    corner[i] = values[at + (i & 1) + (i >> 1 & 1) * sx + (i >> 2) * sx * sy];
                    if (corner[i] < 0)
                        inside++;
                }
                if (inside is 0 or 8)
                    continue;
                var edges = 0;
                for (var axis = 0; axis < 3; axis++)
                    edges |= corner[0] < 0 != corner[1 << axis] < 0 ? 1 << axis : 0;
                cells[count] = (at, (byte)edges, corner[0] < 0);
                points[count++] = low + (new Vector3(x, y, z) + Centre(corner)) * cell;
                crossed += BitOperations.PopCount((uint)edges);
            }
        }

        // The values have done their work. From here on each cell knows its point, counted from 1.
        var owner = MemoryMarshal.Cast<float, int>(values.AsSpan());
        owner.Clear();
        for (var i = 0; i < count; i++)
            owner[cells[i].At] = i + 1;
        // Two triangles around each crossed edge.
        var indices = scratch.Take<int>(crossed * 6);
        var end = 0;
        for (var a = 0; a < count; a++)
        {
            var (at, edges, isInside) = cells[a];
            for (var axis = 0; axis < 3; axis++)
            {
                int u = step[(axis + 1) % 3],
                    v = step[(axis + 2) % 3];
                if ((edges >> axis & 1) == 0 || at < u + v)
                    continue;
                int b = owner[at - u] - 1,
                    c = owner[at - u - v] - 1,
                    d = owner[at - v] - 1;
                if (b < 0 || c < 0 || d < 0)
                    continue;
                // The shorter diagonal gives the rounder surface.
                if (!isInside)
                    (b, d) = (d, b);
                ReadOnlySpan<int> corners =
                    Vector3.DistanceSquared(points[a], points[c]) < Vector3.DistanceSquared(points[b], points[d])
                        ? [a, b, c, a, c, d]
                        : [a, b, d, b, c, d];
                corners.CopyTo(indices.AsSpan(end));
                end += corners.Length;
            }
        }
        return new Skin(new(points, 0, count), new(indices, 0, end));

        int TurnOf(int b) => b % nx % 2 | b / nx % ny % 2 << 1 | b / nx / ny % 2 << 2;

        Vector3 FirstOf(int b) => new Vector3(b % nx, b / nx % ny, b / nx / ny) * Block;

        int Index(Vector3 point) => ((int)point.Z * sy + (int)point.Y) * sx + (int)point.X;

        // Where a field jumps, its surface runs on into what seemed to be empty.
        void Follow()
        {
            var found = new Stack<(int X, int Y, int Z)>();
            for (var b = 0; b < active.Length; b++)
            for (var bits = active[b]; bits != 0; bits &= bits - 1)
            {
                var bit = BitOperations.TrailingZeroCount(bits);
                var pair = (b % nx * 4 + bit % 4, b / nx % ny * 4 + bit / 4 % 4, b / nx / ny * 4 + bit / 16);
                do LookAround(pair);
                while (found.TryPop(out pair));
            }

            void LookAround((int X, int Y, int Z) pair)
            {
                for (var way = 0; way < 6; way++)
                {
                    var (x, y, z) = pair;
                    var axis = way / 2;
                    var step = way % 2 * 2 - 1;
                    _ =
                        axis == 0 ? x += step
                        : axis == 1 ? y += step
                        : z += step;
                    if (x < 0 || y < 0 || z < 0 || x >= nx * 4 || y >= ny * 4 || z >= nz * 4)
                        continue;
                    ref var block = ref active[(z / 4 * ny + y / 4) * nx + x / 4];
                    var bit = 1ul << Pair(x % 4 * 2, y % 4 * 2, z % 4 * 2);
                    if ((block & bit) != 0 || !IsCrossed(pair, axis, step > 0))
                        continue;
                    block |= bit;
                    for (var i = 0; i < 27; i++)
                    {
                        var point = new Vector3(x * 2 + i % 3, y * 2 + i / 3 % 3, z * 2 + i / 9);
                        values[Index(point)] = field.At(low + point * cell);
                    }
                    found.Push((x, y, z));
                }
            }
        }

        // Whether the surface passes through that face of a pair of cells.
        bool IsCrossed((int X, int Y, int Z) pair, int axis, bool isFar)
        {
            var inside = 0;
            for (var i = 0; i < 9; i++)
            {
                int a = i % 3,
                    b = i / 3,
                    c = isFar ? 2 : 0;
                var (x, y, z) =
                    axis == 0 ? (c, a, b)
                    : axis == 1 ? (a, c, b)
                    : (a, b, c);
                if (values[((pair.Z * 2 + z) * sy + pair.Y * 2 + y) * sx + pair.X * 2 + x] < 0)
                    inside++;
            }
            return inside is > 0 and < 9;
        }
    }

    /// <summary>Asks for the field's value only where the surface can be near: in halves of the block, then in quarters.</summary>
    /// <param name="field">Its value at a place of the block, which is counted in cells.</param>
    /// <param name="row">How far it is in <paramref name="values"/> to the next row of the grid, and to the next layer.</param>
    private static ulong Sample(Func<Vector3, float> field, Span<float> values, int row, int layer, float cell)
    {
        Span<bool> isKnown = stackalloc bool[(Block + 1) * (Block + 1) * (Block + 1)];
        isKnown.Clear();
        var active = 0ul;
        for (var half = 0; half < 8; half++)
        {
            int hx = (half & 1) * 4,
                hy = (half >> 1 & 1) * 4,
                hz = (half >> 2) * 4;
            if (IsFar(hx + 2, hy + 2, hz + 2, 2, values, isKnown))
                continue;
            for (var quarter = 0; quarter < 8; quarter++)
            {
                int x = hx + (quarter & 1) * 2,
                    y = hy + (quarter >> 1 & 1) * 2,
                    z = hz + (quarter >> 2) * 2;
                if (IsFar(x + 1, y + 1, z + 1, 1, values, isKnown))
                    continue;
                active |= 1ul << Pair(x, y, z);
                for (var i = 0; i < 27; i++)
                    At(x + i % 3, y + i / 3 % 3, z + i / 9, values, isKnown);
            }
        }
        return active;

        bool IsFar(int x, int y, int z, int half, Span<float> values, Span<bool> isKnown) =>
            MathF.Abs(At(x, y, z, values, isKnown)) > half * cell * 1.7321f * Steepest;

        float At(int x, int y, int z, Span<float> values, Span<bool> isKnown)
        {
            ref var known = ref isKnown[(z * (Block + 1) + y) * (Block + 1) + x];
            ref var value = ref values[z * layer + y * row + x];
            if (!known)
                (known, value) = (true, field(new Vector3(x, y, z)));
            return value;
        }
    }

    /// <summary>The bit of the cube of two by two by two cells in which a cell of a block lies.</summary>
    private static int Pair(int x, int y, int z) => (z / 2 * 4 + y / 2) * 4 + x / 2;

    private static int Blocks(float size, float cell) => Math.Max(1, (int)MathF.Ceiling(size / (cell * Block)));

    private static Vector3 Centre(ReadOnlySpan<float> corner)
    {
        var sum = Vector3.Zero;
        var count = 0;
        for (var i = 0; i < 8; i++)
        for (var axis = 0; axis < 3; axis++)
        {
            var j = i | 1 << axis;
            if (j == i || corner[i] < 0 == corner[j] < 0)
                continue;
            var t = corner[i] / (corner[i] - corner[j]);
            var p = new Vector3(i & 1, i >> 1 & 1, i >> 2);
            p[axis] = t;
            sum += p;
            count++;
        }
        return sum / count;
    }
}
