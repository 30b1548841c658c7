/*
 * Keeps the weighted sum of squared distances from planes as the coefficients of one polynomial,
 * so asking costs the same however many planes went in. Simplifier has one for the faces and one
 * for the edges of each place, and adds them up when places merge.
 */
namespace Movaria.Rendering.Meshes;

/// <summary>Sums up planes, and tells a place's mean squared distance from them.</summary>
internal struct Quadric
{
    private double _xx,
        _yy,
        _zz,
        _xy,
        _xz,
        _yz,
        _x,
        _y,
        _z,
        _d,
        _weight;

    /// <param name="strictness">Counts each metre as so many.</param>
    public void Add(Vector3 normal, Vector3 point, double weight, double strictness = 1)
    {
        // Normalizing a zero normal, as of a triangle without area, would put NaN into every sum.
        if (normal.LengthSquared() < 1e-24f)
            return;
        normal = Vector3.Normalize(normal);
        // Strictness is squared because distances are, and stays out of the total weight: 1 metre
        // off a single plane with strictness 4 gives 16, as 4 metres would.
        double x = normal.X,
            y = normal.Y,
            z = normal.Z,
            d = -(x * point.X + y * point.Y + z * point.Z),
            w = weight * strictness * strictness;
        (_xx, _yy, _zz, _xy, _xz, _yz) = (_xx + w * x * x, _yy + w * y * y, _zz + w * z * z, _xy + w * x * y, _xz + w * x * z, _yz + w * y * z);
        (_x, _y, _z, _d, _weight) = (_x + w * x * d, _y + w * y * d, _z + w * z * d, _d + w * d * d, _weight + weight);
    }

    public void Add(in Quadric q)
    {
        (_xx, _yy, _zz, _xy, _xz, _yz) = (_xx + q._xx, _yy + q._yy, _zz + q._zz, _xy + q._xy, _xz + q._xz, _yz + q._yz);
        (_x, _y, _z, _d, _weight) = (_x + q._x, _y + q._y, _z + q._z, _d + q._d, _weight + q._weight);
    }

    public readonly float ErrorAt(Vector3 p)
    {
        double x = p.X,
            y = p.Y,
            z = p.Z;
        var sum = _xx * x * x + _yy * y * y + _zz * z * z + 2 * (_xy * x * y + _xz * x * z + _yz * y * z + _x * x + _y * y + _z * z) + _d;
        // Rounding can push the sum just below zero, hence Abs. Planes z = 0 with weight 1 and z =
        // 2 with weight 3 give 12 / 4 = 3 at the origin; without planes it is 0.
        return _weight > 0 ? (float)Math.Abs(sum / _weight) : 0;
    }
}
