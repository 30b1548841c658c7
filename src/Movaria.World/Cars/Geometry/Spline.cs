using System.Runtime.CompilerServices;

namespace Movaria.Cars.Geometry;

/// <summary>Natural cubic spline through (position, value) points; continues straight beyond its ends.</summary>
public sealed class Spline
{
    private readonly float[] _x;
    private readonly float[] _y;
    private readonly float[] _m;

    public Spline(params Vector2[] points)
    {
        var sorted = points.OrderBy(p => p.X).ToArray();
        int n = sorted.Length;
        _x = sorted.Select(p => p.X).ToArray();
        _y = sorted.Select(p => p.Y).ToArray();
        _m = new float[n];
        var c = new float[n];
        var d = new float[n];
        for (int i = 1; i < n - 1; i++)
        {
            float h0 = _x[i] - _x[i - 1],
                h1 = _x[i + 1] - _x[i];
            float rhs = 6f * ((_y[i + 1] - _y[i]) / h1 - (_y[i] - _y[i - 1]) / h0);
            float w = 2f * (h0 + h1) - h0 * c[i - 1];
            c[i] = h1 / w;
            d[i] = (rhs - h0 * d[i - 1]) / w;
        }

        for (int i = n - 2; i > 0; i--)
            _m[i] = d[i] - c[i] * _m[i + 1];
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public float At(float x)
    {
        int last = _x.Length - 1;
        if (x <= _x[0])
            return _y[0] + (x - _x[0]) * Slope(0, 0f);

        if (x >= _x[last])
            return _y[last] + (x - _x[last]) * Slope(last - 1, 1f);

        int i = 0;
        while (x > _x[i + 1])
            i++;

        float h = _x[i + 1] - _x[i];
        float b = (x - _x[i]) / h,
            a = 1f - b;
        return a * _y[i] + b * _y[i + 1] + ((a * a * a - a) * _m[i] + (b * b * b - b) * _m[i + 1]) * h * h / 6f;
    }

    private float Slope(int i, float b)
    {
        float h = _x[i + 1] - _x[i],
            a = 1f - b;
        return (_y[i + 1] - _y[i]) / h + ((3f * b * b - 1f) * _m[i + 1] - (3f * a * a - 1f) * _m[i]) * h / 6f;
    }
}
