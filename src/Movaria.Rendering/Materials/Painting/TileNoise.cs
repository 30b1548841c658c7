namespace Movaria.Rendering.Materials.Painting;

/// <summary>Cells from edge to edge of the picture. To stretch a noise, give it fewer cells one way: scaled coordinates would leave a seam.</summary>
internal readonly record struct Period(int Across, int Up)
{
    public static implicit operator Period(int both) => new(both, both);

    public static implicit operator Period((int Across, int Up) cells) => new(cells.Across, cells.Up);
}

/// <summary>Noise that repeats without a seam.</summary>
internal static class TileNoise
{
    public static float Hash(int x, int y, int seed = 0)
    {
        var h = (uint)(x * 374761393 + y * 668265263 + seed * 1442695041);
        h = (h ^ h >> 13) * 1274126177u;
        h = (h ^ h >> 16) * 2246822519u;
        return (h >> 8) / 16777216f;
    }

    public static float Value(float u, float v, Period period, int seed = 0)
    {
        float x = u * period.Across,
            y = v * period.Up;
        int xi = (int)MathF.Floor(x),
            yi = (int)MathF.Floor(y);
        float fx = x - xi,
            fy = y - yi;
        fx = fx * fx * fx * (fx * (fx * 6 - 15) + 10);
        fy = fy * fy * fy * (fy * (fy * 6 - 15) + 10);
        int x0 = Wrap(xi, period.Across),
            x1 = Wrap(xi + 1, period.Across),
            y0 = Wrap(yi, period.Up),
            y1 = Wrap(yi + 1, period.Up);
        return float.Lerp(float.Lerp(Hash(x0, y0, seed), Hash(x1, y0, seed), fx), float.Lerp(Hash(x0, y1, seed), Hash(x1, y1, seed), fx), fy);
    }

    public static float Fbm(float u, float v, Period period, int octaves, int seed = 0)
    {
        float sum = 0,
            weight = .5f,
            total = 0;
        for (var i = 0; i < octaves; i++, period = (period.Across * 2, period.Up * 2), weight *= .5f)
        {
            sum += Value(u, v, period, seed + i) * weight;
            total += weight;
        }
        return sum / total;
    }

    /// <summary>Distance to the nearest and second nearest scattered point, in cells, and the nearest cell's random number.</summary>
    /// <param name="spread">The part of its cell where a point may lie. Below 1 many small cells show as rows and columns.</param>
    public static (float Near, float Second, float Id) Cells(float u, float v, Period period, int seed = 0, float spread = .7f)
    {
        float x = u * period.Across,
            y = v * period.Up,
            near = 9,
            second = 9,
            id = 0;
        int xi = (int)MathF.Floor(x),
            yi = (int)MathF.Floor(y),
            reach = spread > .7f ? 2 : 1;
        for (var j = -reach; j <= reach; j++)
        for (var i = -reach; i <= reach; i++)
        {
            int cx = Wrap(xi + i, period.Across),
                cy = Wrap(yi + j, period.Up);
            float dx = xi + i + .5f + spread * (Hash(cx, cy, seed) - .5f) - x,
                dy = yi + j + .5f + spread * (Hash(cx, cy, seed + 71) - .5f) - y;
            var d = MathF.Sqrt(dx * dx + dy * dy);
            if (d < near)
                (second, near, id) = (near, d, Hash(cx, cy, seed + 13));
            else if (d < second)
                second = d;
        }
        return (near, second, id);
    }

    private static int Wrap(int i, int period) => (i % period + period) % period;
}
