using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Movaria.Rendering.Scene;

/// <summary>
/// Occlusion culling for cities. Houses are upright and stand on the ground, so for each column of the picture it is
/// enough to know how high the roofs reach, seen from the eye: all that is farther off and lower can't be seen. That
/// needs no depth from the GPU, and is true for this very frame.
/// </summary>
internal sealed class Skyline
{
    private const int Columns = 512;

    /// <summary>Four for each doubling of the distance, from 8 to 4096 metres, and one beyond.</summary>
    private const int Depths = 38;

    private const float Nearest = 8,
        Farthest = 4096;

    /// <summary>Columns by which anything must be hidden on both sides. Ripples bend a mirror image, and so show what is beside it.</summary>
    private const int Margin = 1,
        MarginInMirror = 24;

    /// <summary>Walls beside the camera are cut off so many metres before it.</summary>
    private const float NearestWall = .5f;

    /// <summary>What lies so many metres lower than the camera may be seen through an underpass.</summary>
    private const float DeepestHidden = 6;

    /// <summary>Below this share of the view's length along the ground, the camera looks too steeply down or up.</summary>
    private const float LeastAhead = .25f;

    /// <summary>A wall that is seen from its end.</summary>
    private const float LeastColumns = .001f;

    /// <summary>For each depth and column: how steeply one has to look up to see over all houses up to there. In metres for each metre ahead.</summary>
    private readonly float[] _slopes = new float[Depths * Columns];
    private Vector3 _eye;
    private Vector2 _ahead,
        _right;

    /// <summary>How far aside the picture reaches, for each metre ahead.</summary>
    private float _widest,
        _columnsPerUnit,
        _lowest;
    private int _margin;
    private bool _isEmpty = true;

    /// <param name="mirrorHeight">Of the level surface in which the picture is seen; none for a direct look.</param>
    public void Draw(List<Occluder[]> houses, in Camera camera, float aspect, float? mirrorHeight = null)
    {
        _isEmpty = houses.Count == 0 || !Face(camera, aspect);
        if (_isEmpty)
            return;

        // The mirrored eye lies as far below the surface. What is lower than the true eye might be seen over on the way there.
        var (eye, lowest) = (camera.Position, float.MinValue);
        if (mirrorHeight is { } height)
            (eye.Y, lowest) = (2 * height - eye.Y, eye.Y);
        (_eye, _lowest, _margin) = (eye, camera.Position.Y - DeepestHidden, mirrorHeight is null ? Margin : MarginInMirror);
        Array.Fill(_slopes, float.MinValue);
        foreach (var group in houses)
        foreach (ref readonly var house in group.AsSpan())
            // From a tunnel the houses above it hide nothing.
            if (house.Top > lowest && house.Foot < camera.Position.Y)
                Draw(house);
        // Whoever is hidden at some distance is so farther off, too.
        for (var i = Columns; i < _slopes.Length; i += Vector256<float>.Count)
            Vector256.MaxNative(Vector256.LoadUnsafe(ref _slopes[i]), Vector256.LoadUnsafe(ref _slopes[i - Columns])).StoreUnsafe(ref _slopes[i]);
    }

    public bool Hides(Vector3 centre, float radius) => Hides(centre, radius, radius, radius);

    /// <param name="half">Half the size of a box along the axes of the world.</param>
    public bool Hides(Vector3 centre, Vector3 half) =>
        Hides(
            centre,
            MathF.Abs(_right.X) * half.X + MathF.Abs(_right.Y) * half.Z,
            half.Y,
            MathF.Abs(_ahead.X) * half.X + MathF.Abs(_ahead.Y) * half.Z
        );

    private bool Hides(Vector3 centre, float halfWide, float halfTall, float halfDeep)
    {
        if (_isEmpty)
            return false;
        var offset = centre - _eye;
        var flat = new Vector2(offset.X, offset.Z);
        float x = Vector2.Dot(flat, _right),
            ahead = Vector2.Dot(flat, _ahead),
            near = ahead - halfDeep,
            far = ahead + halfDeep;
        if (near < Nearest || centre.Y + halfTall < _lowest)
            return false;

        float left = x - halfWide,
            right = x + halfWide,
            top = offset.Y + halfTall;
        left /= left < 0 ? near : far;
        right /= right > 0 ? near : far;
        top /= top > 0 ? near : far;
        int first = Math.Max((int)((left + _widest) * _columnsPerUnit) - _margin, 0),
            last = Math.Min((int)((right + _widest) * _columnsPerUnit) + _margin, Columns - 1);
        if (left > _widest || right < -_widest)
            return false;
        foreach (var slope in _slopes.AsSpan(DepthBefore(near) * Columns + first, last - first + 1))
            if (slope <= top)
                return false;
        return true;
    }

    /// <summary>The last depth that isn't beyond a distance. A float's bits grow with its logarithm.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static int DepthBefore(float distance) =>
        (BitConverter.SingleToInt32Bits(float.MinNative(distance, Farthest)) >> 21) - (BitConverter.SingleToInt32Bits(Nearest) >> 21);

    private bool Face(in Camera camera, float aspect)
    {
        var flat = new Vector2(camera.Forward.X, camera.Forward.Z);
        if (flat.Length() < LeastAhead)
            return false;
        _ahead = Vector2.Normalize(flat);
        _right = new Vector2(_ahead.Y, -_ahead.X);
        _widest = 0;
        var right = Vector3.Normalize(Vector3.Cross(camera.Up, camera.Forward));
        var (aside, upwards) = (right * camera.TanHalf * aspect, Vector3.Cross(camera.Forward, right) * camera.TanHalf);
        for (var corner = 0; corner < 4; corner++)
        {
            var ray = camera.Forward + ((corner & 1) == 0 ? aside : -aside) + ((corner & 2) == 0 ? upwards : -upwards);
            var (x, ahead) = (Vector2.Dot(new(ray.X, ray.Z), _right), Vector2.Dot(new(ray.X, ray.Z), _ahead));
            if (ahead < LeastAhead)
                return false;
            _widest = MathF.Max(_widest, MathF.Abs(x / ahead));
        }
        _columnsPerUnit = Columns / (2 * _widest);
        return true;
    }

    private void Draw(in Occluder house)
    {
        Vector2 a = Turned(house.A),
            c = Turned(house.C);
        if (a.Y < NearestWall && c.Y < NearestWall || MathF.Min(a.Y, c.Y) > Farthest / 4)
            return;
        Vector2 b = Turned(house.B),
            d = Turned(house.D),
            middle = (a + c) / 2;
        Draw(a, b, middle, house.Top);
        Draw(b, c, middle, house.Top);
        Draw(c, d, middle, house.Top);
        Draw(d, a, middle, house.Top);
    }

    /// <summary>On the ground as the camera sees it: to the right, and ahead.</summary>
    private Vector2 Turned(Vector2 corner)
    {
        var offset = corner - new Vector2(_eye.X, _eye.Z);
        return new(Vector2.Dot(offset, _right), Vector2.Dot(offset, _ahead));
    }

    /// <param name="middle">Of its house. A wall with the eye on the same side is seen from within, and hides nothing.</param>
    private void Draw(Vector2 from, Vector2 to, Vector2 middle, float top)
    {
        var run = to - from;
        if (Cross(run, -from) * Cross(run, middle - from) >= 0 || MathF.Max(from.Y, to.Y) < NearestWall)
            return;
        if (from.Y < NearestWall)
            from = to - run * ((to.Y - NearestWall) / run.Y);
        else if (to.Y < NearestWall)
            to = from + run * ((NearestWall - from.Y) / run.Y);

        // Along a straight wall the inverse of the distance changes evenly from column to column.
        float left = (from.X / from.Y + _widest) * _columnsPerUnit - .5f,
            right = (to.X / to.Y + _widest) * _columnsPerUnit - .5f,
            inverse = 1 / from.Y,
            step = (1 / to.Y - inverse) / (right - left);
        if (MathF.Abs(right - left) < LeastColumns)
            return;
        if (left > right)
            (left, right, inverse) = (right, left, 1 / to.Y);
        int first = (int)MathF.Ceiling(MathF.Max(left, 0)),
            last = (int)MathF.Floor(MathF.Min(right, Columns - 1));
        inverse += (first - left) * step;
        var rise = top - _eye.Y;
        for (var column = first; column <= last; column++, inverse += step)
        {
            ref var slope = ref _slopes[(DepthBefore(float.MaxNative(1 / inverse, Nearest)) + 1) * Columns + column];
            slope = float.MaxNative(slope, rise * inverse);
        }
    }

    private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
}
