namespace Movaria.People.Clay;

/// <summary>Bare triangles on the way from a field to a finished mesh.</summary>
public sealed record Skin(List<Vector3> Points, List<int> Indices);

/// <summary>Wraps a field in triangles ("surface nets": one vertex per cell that the surface crosses).</summary>
public static class Surfacer
{
    private const int Block = 8;

    public static Skin Wrap(Field field, Vector3 low, Vector3 high, float cell)
    {
        var size = high - low;
        int nx = Blocks(size.X, cell),
            ny = Blocks(size.Y, cell),
            nz = Blocks(size.Z, cell);
        int sx = nx * Block + 1,
            sy = ny * Block + 1,
            sz = nz * Block + 1;
        var values = new float[sx * sy * sz];
        Array.Fill(values, 1f);
        var active = new bool[nx * ny * nz];
        var reach = Block * cell * .5f * 1.7321f;
        Parallel.For(0, nx * ny * nz, b =>
        {
            int bx = b % nx,
                by = b / nx % ny,
                bz = b / nx / ny;
            var centre = low + (new Vector3(bx, by, bz) + new Vector3(.5f)) * Block * cell;
            if (MathF.Abs(field.At(centre)) > reach * 1.9f)
                return;
            active[b] = true;
            var near = field.Near(centre, reach);
            for (var z = 0; z <= Block; z++)
            for (var y = 0; y <= Block; y++)
            for (var x = 0; x <= Block; x++)
            {
                int gx = bx * Block + x,
                    gy = by * Block + y,
                    gz = bz * Block + z;
                values[(gz * sy + gy) * sx + gx] = near.At(low + new Vector3(gx, gy, gz) * cell);
            }
        });

        var points = new List<Vector3>();
        var indices = new List<int>();
        var owner = new Dictionary<int, int>();
        Span<float> corner = stackalloc float[8];
        for (var b = 0; b < active.Length; b++)
        {
            if (!active[b])
                continue;
            int bx = b % nx * Block,
                by = b / nx % ny * Block,
                bz = b / nx / ny * Block;
            for (var z = bz; z < bz + Block; z++)
            for (var y = by; y < by + Block; y++)
            for (var x = bx; x < bx + Block; x++)
            {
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
                owner[at] = points.Count;
                points.Add(low + (new Vector3(x, y, z) + Centre(corner)) * cell);
            }
        }
        int[] step = [1, sx, sx * sy];
        foreach (var (at, _) in owner)
        {
            for (var axis = 0; axis < 3; axis++)
            {
                int u = step[(axis + 1) % 3],
                    v = step[(axis + 2) % 3];
                bool here = values[at] < 0,
                    there = values[at + step[axis]] < 0;
                if (here == there)
                    continue;
                if (
                    !owner.TryGetValue(at, out var a)
                    || !owner.TryGetValue(at - u, out var b)
                    || !owner.TryGetValue(at - u - v, out var c)
                    || !owner.TryGetValue(at - v, out var d)
                )
                    continue;
                // The shorter diagonal gives the rounder surface.
                if (!here)
                    (b, d) = (d, b);
                if (Vector3.DistanceSquared(points[a], points[c]) < Vector3.DistanceSquared(points[b], points[d]))
                    indices.AddRange([a, b, c, a, c, d]);
                else
                    indices.AddRange([a, b, d, b, c, d]);
            }
        }
        return new Skin(points, indices);
    }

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
