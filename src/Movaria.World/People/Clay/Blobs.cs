/*
 * Basic solids for modelling people, each a Field whose At is negative inside, zero on the surface
 * and positive outside. Stick and RoundBox measure by plain geometry, while Ellipsoid and Loft
 * scale space until the surface lies at 1 and divide by the steepness to get back to about metres.
 * Loft does its curve work once in the constructor, so that At only looks up a table.
 */
using System.Runtime.CompilerServices;

namespace Movaria.People.Clay;

/// <summary>A rounded stick that gets thicker or thinner along its way.</summary>
public sealed class Stick(Vector3 from, Vector3 to, float fromRadius, float toRadius) : Field
{
    private readonly Vector3 _way = to - from;
    /// <summary>
    /// The lower limit keeps a stick of no length from dividing by zero; it becomes a ball of
    /// fromRadius.
    /// </summary>
    private readonly float _inverse = 1 / MathF.Max((to - from).LengthSquared(), 1e-9f);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override float At(Vector3 p)
    {
        // Clamping gives the round ends. Halfway along radii .1 and .05 the radius is .075, so a
        // point .2 from the axis gets .125.
        var t = Math.Clamp(Vector3.Dot(p - from, _way) * _inverse, 0, 1);
        return Vector3.Distance(p, from + _way * t) - (fromRadius + (toRadius - fromRadius) * t);
    }
}

public sealed class Ellipsoid(Vector3 centre, Vector3 radii, Quaternion? turn = null) : Field
{
    private readonly Quaternion _back = Quaternion.Inverse(turn ?? Quaternion.Identity);
    private readonly bool _turned = turn != null;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override float At(Vector3 p)
    {
        p -= centre;
        if (_turned)
            p = Vector3.Transform(p, _back);
        // For a ball of radius 2 and a point 3 away, near is 1.5 and steep .75, so the result is
        // 1.5 * .5 / .75 = 1, the true distance. Off the axes of an uneven ellipsoid it is an
        // estimate.
        float near = (p / radii).Length(),
            steep = (p / (radii * radii)).Length();
        // At the centre both lengths are zero and the quotient would be NaN, so the depth to the
        // nearest side stands in.
        return steep < 1e-6f ? -MathF.Min(radii.X, MathF.Min(radii.Y, radii.Z)) : near * (near - 1) / steep;
    }
}

public sealed class RoundBox(Vector3 centre, Vector3 half, float round, Quaternion? turn = null) : Field
{
    private readonly Quaternion _back = Quaternion.Inverse(turn ?? Quaternion.Identity);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override float At(Vector3 p)
    {
        // The box is shrunk by the rounding, which the last step adds again, so half is the outer
        // size. With half .5 and round .1, a point .7 out on one axis gives .3 - .1 = .2.
        var q = Vector3.Abs(Vector3.Transform(p - centre, _back)) - half + new Vector3(round);
        return Vector3.Max(q, Vector3.Zero).Length() + MathF.Min(MathF.Max(q.X, MathF.Max(q.Y, q.Z)), 0) - round;
    }
}

/// <summary>Cross-section of a <see cref="Loft"/>: half width and depth to either side of an axis that may shift.</summary>
public readonly record struct Section(float Along, float Width, float Front, float Back, float Side = 0);

/// <summary>
/// Flowing cross-sections along an axis, as a figure is drawn: torso, thigh, calf. The sections blend as curves,
/// so a silhouette is a short table of numbers.
/// </summary>
public sealed class Loft : Field
{
    private const int Samples = 64;

    private readonly Vector3 _origin,
        _x,
        _y,
        _z;
    private readonly float _start,
        _length,
        _capStart,
        _capEnd;
    private readonly Vector4[] _table = new Vector4[Samples + 1]; // width, front, back, side

    /// <param name="along">Direction of the axis; sections are measured in metres along it.</param>
    /// <param name="front">Roughly where the front of the sections points.</param>
    public Loft(Vector3 origin, Vector3 along, Vector3 front, float capStart, float capEnd, params Section[] sections)
    {
        _origin = origin;
        _y = Vector3.Normalize(along);
        _x = Vector3.Normalize(Vector3.Cross(_y, front));
        // Front without its share along the axis, so it need not be at right angles; parallel to
        // the axis it would leave no direction at all.
        _z = Vector3.Cross(_x, _y);
        (_capStart, _capEnd) = (capStart, capEnd);
        // Sections must come in rising order of Along, and at least two of them, as Curve always
        // reads a pair.
        _start = sections[0].Along;
        _length = sections[^1].Along - _start;
        for (var i = 0; i <= Samples; i++)
            _table[i] = Curve(sections, _start + _length * i / Samples);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override float At(Vector3 p)
    {
        p -= _origin;
        // Past an end, beyond grows from 0 to 1 over the length of the cap, which makes the end a
        // dome. Both caps must be above zero, as capEnd is divided by between the ends too.
        float along = Vector3.Dot(p, _y) - _start,
            beyond = along < 0 ? -along / _capStart
            : along > _length ? (along - _length) / _capEnd
            : 0;
        var at = Math.Clamp(along / _length, 0, 1) * Samples;
        // At the far end at is 64; staying on row 63 with a blend of 1 keeps i + 1 inside the
        // table.
        var i = Math.Min((int)at, Samples - 1);
        var s = Vector4.Lerp(_table[i], _table[i + 1], at - i);
        // Front and back have their own depth, yet meet without a step, because w is 0 for either
        // where pz is 0.
        float px = Vector3.Dot(p, _x) - s.W,
            pz = Vector3.Dot(p, _z),
            depth = pz > 0 ? s.Y : s.Z;
        float u = px / s.X,
            w = pz / depth;
        float near = MathF.Sqrt(u * u + w * w + beyond * beyond);
        var cap = along < 0 ? _capStart : _capEnd;
        float su = u / s.X,
            sw = w / depth,
            sb = beyond / cap,
            steep = MathF.Sqrt(su * su + sw * sw + sb * sb);
        return steep < 1e-5f ? -MathF.Min(s.X, depth) : near * (near - 1) / steep;
    }

    private static Vector4 Curve(Section[] s, float along)
    {
        // Finds the pair of sections around the place; it stops at the last pair, so i + 1 is
        // always valid.
        var i = 0;
        while (i < s.Length - 2 && along > s[i + 1].Along)
            i++;
        Vector4 a = V(s[Math.Max(i - 1, 0)]),
            b = V(s[i]),
            c = V(s[i + 1]),
            d = V(s[Math.Min(i + 2, s.Length - 1)]);
        float ta = s[Math.Max(i - 1, 0)].Along,
            tb = s[i].Along,
            tc = s[i + 1].Along,
            td = s[Math.Min(i + 2, s.Length - 1)].Along;
        float t = (along - tb) / (tc - tb),
            span = tc - tb;
        // The slope at a section comes from its two neighbours, at the ends from the only span
        // there is. Widths .10, .14 and .12 at 0, .1 and .3 give .02 / .3 in the middle.
        var m0 = i == 0 ? (c - b) / span : (c - a) / (tc - ta);
        var m1 = i == s.Length - 2 ? (c - b) / span : (d - b) / (td - tb);
        float t2 = t * t,
            t3 = t2 * t;
        // A cubic that passes through both sections; slopes are per metre while t runs from 0 to
        // 1, hence the factor span.
        return b * (2 * t3 - 3 * t2 + 1) + m0 * span * (t3 - 2 * t2 + t) + c * (3 * t2 - 2 * t3) + m1 * span * (t3 - t2);
    }

    private static Vector4 V(Section s) => new(s.Width, s.Front, s.Back, s.Side);
}
