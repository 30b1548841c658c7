/*
 * Thins a triangle mesh by merging the two ends of an edge again and again, cheapest first, where
 * the cost is mainly the squared distance to the planes merged so far. Thin copies the skin into
 * working arrays, lets the parts of a large one collapse in parallel after Divide has assigned its
 * points, and has Finish collapse the whole and pack the rest. Merged points stay in the arrays: a
 * negative _version marks them, _alive tells which triangles remain, and Fans finds those around a
 * point.
 */
using System.Runtime.InteropServices;
using Movaria.Rendering;
using Movaria.Rendering.Meshes;

namespace Movaria.People.Clay;

/// <summary>Removes triangles where they are missed least, by collapsing edges in order of the error they cause.</summary>
public sealed class Thinner
{
    /// <summary>A skin with more triangles is first thinned in parts, on several cores, to a share of them.</summary>
    private const int Many = 6000,
        Parts = 8;

    private const float PartsKeep = .3f;

    /// <summary>Says that a point lies where two parts meet: it stays until all are thinned together.</summary>
    private const int Border = -1;

    private readonly Scratch _work;
    private readonly int _pointCount,
        _faceCount;
    private readonly Vector3[] _points;
    private readonly int[] _faces;
    private readonly Quadric[] _errors;
    private readonly Fans _around;
    private readonly int[] _version,
        _partOf;
    private readonly bool[] _alive;

    /// <param name="scratch">Lends the result's memory.</param>
    /// <param name="care">How much detail matters at a point; 1 is normal.</param>
    public static Skin Thin(Scratch scratch, Skin skin, int triangles, Func<Vector3, float>? care = null)
    {
        var count = skin.Indices.Count / 3;
        if (count <= triangles)
            return skin;

        using var work = scratch.Inner();
        var thinner = new Thinner(work, skin, care);
        // The parts aim for 30 percent, so dividing leaves the final pass about half of that or
        // more to remove: 20000 triangles are divided for a target below 3000, not for 4000.
        if (count > Many && triangles < count * PartsKeep / 2)
        {
            thinner.Divide();
            Parallel.For(0, Parts, part => thinner.Collapse(part, PartsKeep));
        }

        return thinner.Finish(scratch, triangles);
    }

    private Thinner(Scratch work, Skin skin, Func<Vector3, float>? care)
    {
        (_work, _pointCount, _faceCount) = (work, skin.Points.Count, skin.Indices.Count / 3);
        (_points, _faces) = (work.Take<Vector3>(_pointCount), work.Take<int>(_faceCount * 3));
        skin.Points.CopyTo(_points);
        skin.Indices.CopyTo(_faces);
        _errors = work.Take<Quadric>(_pointCount);
        _around = new Fans(work, _pointCount, _faceCount * 3);
        (_version, _partOf, _alive) = (work.Take<int>(_pointCount), work.Take<int>(_pointCount), work.Take<bool>(_faceCount));
        Array.Fill(_alive, true);
        for (var f = 0; f < _faceCount; f++)
        {
            Vector3 a = _points[_faces[f * 3]],
                b = _points[_faces[f * 3 + 1]],
                c = _points[_faces[f * 3 + 2]];
            // The length of the cross product is twice the area, so large triangles weigh more.
            // One without area keeps a zero normal and weight 0, which avoids dividing by zero and
            // adds nothing to the errors.
            var normal = Vector3.Cross(b - a, c - a);
            var area = normal.Length();
            if (area > 0)
                normal /= area;
            var plane = new Quadric(normal, -Vector3.Dot(normal, a), area * (care?.Invoke(a) ?? 1));
            for (var k = 0; k < 3; k++)
            {
                _errors[_faces[f * 3 + k]] += plane;
                _around.Add(_faces[f * 3 + k], f * 3 + k);
            }
        }
    }

    private Skin Finish(Scratch scratch, int triangles)
    {
        // Puts border points into part 0 like the others, so that the last pass can merge across
        // parts.
        Array.Clear(_partOf);
        var left = Collapse(0, _faceCount, 0, triangles);
        var (points, indices) = (scratch.Take<Vector3>(Math.Min(_pointCount, left * 3)), scratch.Take<int>(left * 3));
        var (count, end) = (0, 0);
        // 0 means that a point has no place in the result yet, hence counting from 1. Merged
        // points drop out because no living triangle names them.
        var place = _work.Take<int>(_pointCount);
        for (var f = 0; f < _faceCount; f++)
        {
            if (!_alive[f])
                continue;
            for (var k = 0; k < 3; k++)
            {
                var v = _faces[f * 3 + k];
                if (place[v] == 0)
                {
                    points[count] = _points[v];
                    place[v] = ++count;
                }
                indices[end++] = place[v] - 1;
            }
        }
        return new Skin(new(points, 0, count), new(indices, 0, end));
    }

    /// <summary>Triangles that follow each other lie together, so each part is a run of them.</summary>
    private void Divide()
    {
        // Parts, one above the highest part number, stands for a point not seen yet. A point in
        // triangles of parts 2 and 3 becomes Border and stays so, since Border equals neither.
        Array.Fill(_partOf, Parts);
        for (var f = 0; f < _faceCount; f++)
        for (var k = 0; k < 3; k++)
        {
            ref var part = ref _partOf[_faces[f * 3 + k]];
            var own = (int)((long)f * Parts / _faceCount);
            part = part == Parts || part == own ? own : Border;
        }
    }

    private void Collapse(int part, float keep)
    {
        // Rounds up to match the rounding down in Divide: of 6001 triangles, number 750 falls in
        // part 0 (6000 / 6001) and 751 in part 1 (6008 / 6001), so part 1 starts at 751.
        int from = (int)(((long)part * _faceCount + Parts - 1) / Parts),
            to = (int)(((part + 1L) * _faceCount + Parts - 1) / Parts);
        Collapse(from, to, part, (int)((to - from) * keep));
    }

    /// <summary>Works on some of the triangles, and on the points of one part only.</summary>
    /// <param name="triangles">How many of them may stay.</param>
    /// <returns>How many did.</returns>
    private int Collapse(int from, int to, int part, int triangles)
    {
        var left = 0;
        for (var f = from; f < to; f++)
            left += _alive[f] ? 1 : 0;
        var queue = new CheapestFirst(_work, left * 2);
        // Neighbouring triangles with the same winding run along their shared edge in opposite
        // directions, so the comparison offers it once.
        for (var f = from; f < to; f++)
        for (var k = 0; k < 3; k++)
            if (_alive[f] && _faces[f * 3 + k] < _faces[f * 3 + (k + 1) % 3])
                Offer(_faces[f * 3 + k], _faces[f * 3 + (k + 1) % 3]);

        var neighbours = new Neighbours();
        while (left > triangles && queue.TryTake(out var edge))
        {
            // Outdated entries stay in the queue and are skipped here. Versions of living points
            // only grow, so an equal sum means that neither end has changed since the offer:
            // versions 2 and 0 give stamp 2, and after another merge 3 no longer matches.
            var (_, a, b, stamp) = edge;
            if (_version[a] < 0 || _version[b] < 0 || _version[a] + _version[b] != stamp)
                continue;
            var target = (_errors[a] + _errors[b]).Best((_points[a] + _points[b]) * .5f, Vector3.Distance(_points[a], _points[b]));
            // These checks need the mesh as it was, so they come before the changes. A refused
            // edge returns only if a later merge at one of its ends offers it again.
            if (Flips(a, b, target) || Flips(b, a, target) || Pinches(a, b, neighbours))
                continue;
            _points[a] = target;
            _errors[a] += _errors[b];
            left -= Merge(a, b);
            _version[b] = int.MinValue / 4;
            // Has to rise before the offers below, which stamp the new version; older entries with
            // this point become stale.
            _version[a]++;
            neighbours.Clear();
            for (var corner = _around.First(a); corner >= 0; corner = _around.Next(corner))
            for (var k = 0; k < 3; k++)
                neighbours.Add(_faces[corner / 3 * 3 + k]);
            foreach (var n in neighbours.Points)
                if (n != a)
                    Offer(a, n);
        }

        return left;

        void Offer(int a, int b)
        {
            // Border matches no part, so in the parallel pass a point is merged only if its
            // triangles all lie in the worker's own run.
            if (_partOf[a] != part || _partOf[b] != part)
                return;
            // Both terms below scale with the weight: an edge's length costs as much as lying off
            // its planes by about 5 percent of that length. Where the error is 0, shorter edges go
            // first.
            var sum = _errors[a] + _errors[b];
            var middle = (_points[a] + _points[b]) * .5f;
            // The tiny length term keeps triangles even on flat parts.
            var cost = sum.Error(middle) + Vector3.DistanceSquared(_points[a], _points[b]) * sum.Weight * 3e-3f;
            queue.Add(new(cost, a, b, _version[a] + _version[b]));
        }
    }

    /// <summary>Gives the triangles of one point to another, and returns how many lie between them and are gone.</summary>
    private int Merge(int a, int b)
    {
        var gone = 0;
        for (int corner = _around.First(b), next; corner >= 0; corner = next)
        {
            // Read first, because handing the corner to the other chain overwrites its link.
            next = _around.Next(corner);
            var f = corner / 3;
            if (!_alive[f])
                continue;
            if (_faces[f * 3] == a || _faces[f * 3 + 1] == a || _faces[f * 3 + 2] == a)
            {
                _alive[f] = false;
                gone++;
                continue;
            }
            _faces[corner] = a;
            _around.Add(a, corner);
        }
        // Drops the vanished triangles from this chain only. Those of their third points keep
        // them, which is why other walks test _alive.
        _around.Clean(a, _alive);
        return gone;
    }

    private bool Flips(int moved, int other, Vector3 to)
    {
        for (var corner = _around.First(moved); corner >= 0; corner = _around.Next(corner))
        {
            var f = corner / 3;
            if (!_alive[f])
                continue;
            int i = _faces[f * 3],
                j = _faces[f * 3 + 1],
                k = _faces[f * 3 + 2];
            if (i == other || j == other || k == other)
                continue;
            var before = Vector3.Cross(_points[j] - _points[i], _points[k] - _points[i]);
            Vector3 p = i == moved ? to : _points[i],
                q = j == moved ? to : _points[j],
                r = k == moved ? to : _points[k];
            var after = Vector3.Cross(q - p, r - p);
            // Dividing by both lengths would give the cosine of the turn, so turns beyond about 75
            // degrees are refused: 80 degrees gives .17, while 60 gives .5 and passes. A triangle
            // that had no area compares 0 with 0 and does not object.
            if (Vector3.Dot(before, after) < .25f * before.Length() * after.Length())
                return true;
        }
        return false;
    }

    /// <summary>An edge with more than two common neighbours would fold the surface onto itself.</summary>
    private bool Pinches(int a, int b, Neighbours neighbours)
    {
        neighbours.Clear();
        for (var corner = _around.First(a); corner >= 0; corner = _around.Next(corner))
            if (_alive[corner / 3])
                for (var k = 0; k < 3; k++)
                    neighbours.Add(_faces[corner / 3 * 3 + k]);
        // The ends of an inner edge normally share just the far corners of its two triangles. Such
        // a point can turn up in several triangles around b, so seen keeps it from counting twice.
        var common = 0;
        Span<int> seen = stackalloc int[4];
        for (var corner = _around.First(b); corner >= 0; corner = _around.Next(corner))
        {
            var f = corner / 3;
            if (!_alive[f])
                continue;
            for (var k = 0; k < 3; k++)
            {
                var v = _faces[f * 3 + k];
                if (v == a || v == b || !neighbours.Contains(v) || seen[..common].Contains(v))
                    continue;
                if (++common > 2)
                    return true;
                seen[common - 1] = v;
            }
        }
        return false;
    }

    /// <summary>
    /// The triangles around each point, as chains of their corners (three for each triangle). A list for each point would
    /// be a hundred thousand objects, and the garbage collector would stop the game while it looks through them.
    /// </summary>
    private readonly struct Fans
    {
        /// <summary>
        /// _first and _last are indexed by point, _next by corner. A corner has a single link, so
        /// it can be in one chain at a time.
        /// </summary>
        private readonly int[] _first,
            _last,
            _next;

        public Fans(Scratch work, int points, int corners)
        {
            (_first, _last, _next) = (work.Take<int>(points), work.Take<int>(points), work.Take<int>(corners));
            Array.Fill(_first, -1);
        }

        /// <summary>-1 at the end of the chain.</summary>
        public int First(int point) => _first[point];

        public int Next(int corner) => _next[corner];

        public void Add(int point, int corner)
        {
            if (_first[point] < 0)
                _first[point] = corner;
            else
                _next[_last[point]] = corner;
            (_last[point], _next[corner]) = (corner, -1);
        }

        /// <summary>
        /// Rebuilds the chain in place and in the same order; each link is read before Add resets
        /// it to -1.
        /// </summary>
        public void Clean(int point, bool[] alive)
        {
            var corner = _first[point];
            _first[point] = -1;
            while (corner >= 0)
            {
                var next = _next[corner];
                if (alive[corner / 3])
                    Add(point, corner);
                corner = next;
            }
        }
    }

    /// <summary>A set of a few points, in the order in which they were added: so few that looking through them is the quickest.</summary>
    private sealed class Neighbours
    {
        private readonly List<int> _points = [];

        public ReadOnlySpan<int> Points => CollectionsMarshal.AsSpan(_points);

        public void Clear() => _points.Clear();

        public void Add(int point)
        {
            if (!Contains(point))
                _points.Add(point);
        }

        public bool Contains(int point) => Points.Contains(point);
    }

    /// <summary>Sum of squared distances to planes.</summary>
    private readonly struct Quadric
    {
        /// <summary>
        /// The ten different entries of a symmetric four by four matrix: (n, d) multiplied with
        /// itself, times the weight. Adding the entries of two quadrics adds their errors.
        /// </summary>
        private readonly double _xx,
            _xy,
            _xz,
            _xd,
            _yy,
            _yz,
            _yd,
            _zz,
            _zd,
            _dd;
        public float Weight { get; }

        public Quadric(Vector3 n, float d, float w)
        {
            (_xx, _xy, _xz, _xd, _yy) = (w * n.X * n.X, w * n.X * n.Y, w * n.X * n.Z, w * n.X * d, w * n.Y * n.Y);
            (_yz, _yd, _zz, _zd, _dd) = (w * n.Y * n.Z, w * n.Y * d, w * n.Z * n.Z, w * n.Z * d, w * d * d);
            Weight = w;
        }

        private Quadric(in Quadric a, in Quadric b)
        {
            (_xx, _xy, _xz, _xd, _yy) = (a._xx + b._xx, a._xy + b._xy, a._xz + b._xz, a._xd + b._xd, a._yy + b._yy);
            (_yz, _yd, _zz, _zd, _dd) = (a._yz + b._yz, a._yd + b._yd, a._zz + b._zz, a._zd + b._zd, a._dd + b._dd);
            Weight = a.Weight + b.Weight;
        }

        public static Quadric operator +(in Quadric a, in Quadric b) => new(a, b);

        /// <summary>
        /// Multiplies out the weighted square of dot(n, p) + d. For the plane z = 2 with weight 1,
        /// _zz is 1, _zd is -2 and _dd is 4; at z = 5 that is 25 + 4 - 20 = 9, the square of the
        /// distance 3.
        /// </summary>
        public float Error(Vector3 p) =>
            (float)(
                _xx * p.X * p.X
                + _yy * p.Y * p.Y
                + _zz * p.Z * p.Z
                + _dd
                + 2 * (_xy * p.X * p.Y + _xz * p.X * p.Z + _yz * p.Y * p.Z + _xd * p.X + _yd * p.Y + _zd * p.Z)
            );

        /// <summary>The point with the least error, if it is near the edge.</summary>
        public Vector3 Best(Vector3 middle, float reach)
        {
            // The error is least where its gradient is zero; these cofactors solve the three
            // equations for that.
            double c0 = _yy * _zz - _yz * _yz,
                c1 = _xz * _yz - _xy * _zz,
                c2 = _xy * _yz - _xz * _yy,
                det = _xx * c0 + _xy * c1 + _xz * c2;
            // The determinant grows with the cube of the weight, and so does the limit. On a flat
            // part or a straight ridge it is near 0, as a whole plane or line shares the least
            // error, so the middle is taken.
            if (Math.Abs(det) < 1e-6 * Weight * Weight * Weight)
                return middle;
            var p = new Vector3(
                (float)(-(c0 * _xd + c1 * _yd + c2 * _zd) / det),
                (float)(-(c1 * _xd + (_xx * _zz - _xz * _xz) * _yd + (_xy * _xz - _xx * _yz) * _zd) / det),
                (float)(-(c2 * _xd + (_xy * _xz - _xx * _yz) * _yd + (_xx * _yy - _xy * _xy) * _zd) / det)
            );
            // Nearly parallel planes can put the best point far away. With weight 0 the division
            // gives NaN, which fails the comparison, so that also returns the middle.
            return Vector3.Distance(p, middle) < reach ? p : middle;
        }
    }
}
