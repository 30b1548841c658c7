namespace Movaria.People.Clay;

/// <summary>Removes triangles where they are missed least, by collapsing edges in order of the error they cause.</summary>
public static class Thinner
{
    /// <param name="care">How much detail matters at a point; 1 is normal.</param>
    public static Skin Thin(Skin skin, int triangles, Func<Vector3, float>? care = null)
    {
        var points = skin.Points.ToArray();
        var faces = skin.Indices.ToArray();
        var count = faces.Length / 3;
        if (count <= triangles)
            return skin;
        var errors = new Quadric[points.Length];
        var around = new Fans(points.Length, faces.Length);
        for (var f = 0; f < count; f++)
        {
            Vector3 a = points[faces[f * 3]],
                b = points[faces[f * 3 + 1]],
                c = points[faces[f * 3 + 2]];
            var normal = Vector3.Cross(b - a, c - a);
            var area = normal.Length();
            if (area > 0)
                normal /= area;
            var plane = new Quadric(normal, -Vector3.Dot(normal, a), area * (care?.Invoke(a) ?? 1));
            for (var k = 0; k < 3; k++)
            {
                errors[faces[f * 3 + k]] += plane;
                around.Add(faces[f * 3 + k], f * 3 + k);
            }
        }

        var version = new int[points.Length];
        var alive = new bool[count];
        Array.Fill(alive, true);
        var queue = new PriorityQueue<(int A, int B, int Stamp), float>(count * 2);
        void Offer(int a, int b)
        {
            var sum = errors[a] + errors[b];
            var middle = (points[a] + points[b]) * .5f;
            // The tiny length term keeps triangles even on flat parts.
            queue.Enqueue((a, b, version[a] + version[b]), sum.Error(middle) + Vector3.DistanceSquared(points[a], points[b]) * sum.Weight * 3e-3f);
        }
        for (var f = 0; f < count; f++)
        for (var k = 0; k < 3; k++)
            if (faces[f * 3 + k] < faces[f * 3 + (k + 1) % 3])
                Offer(faces[f * 3 + k], faces[f * 3 + (k + 1) % 3]);

        var left = count;
        var neighbours = new HashSet<int>();
        while (left > triangles && queue.TryDequeue(out var edge, out _))
        {
            var (a, b, stamp) = edge;
            if (version[a] < 0 || version[b] < 0 || version[a] + version[b] != stamp)
                continue;
            var target = (errors[a] + errors[b]).Best((points[a] + points[b]) * .5f, Vector3.Distance(points[a], points[b]));
            if (Flips(a, b, target) || Flips(b, a, target) || Pinches(a, b))
                continue;
            points[a] = target;
            errors[a] += errors[b];
            for (int corner = around.First(b), next; corner >= 0; corner = next)
            {
                next = around.Next(corner);
                var f = corner / 3;
                if (!alive[f])
                    continue;
                if (faces[f * 3] == a || faces[f * 3 + 1] == a || faces[f * 3 + 2] == a)
                {
                    alive[f] = false;
                    left--;
                    continue;
                }
                faces[corner] = a;
                around.Add(a, corner);
            }
            around.Clean(a, alive);
            version[b] = int.MinValue / 4;
            version[a]++;
            neighbours.Clear();
            for (var corner = around.First(a); corner >= 0; corner = around.Next(corner))
            for (var k = 0; k < 3; k++)
                neighbours.Add(faces[corner / 3 * 3 + k]);
            neighbours.Remove(a);
            foreach (var n in neighbours)
                Offer(a, n);
        }

        var place = new int[points.Length];
        var result = new Skin([], []);
        for (var f = 0; f < count; f++)
        {
            if (!alive[f])
                continue;
            for (var k = 0; k < 3; k++)
            {
                var v = faces[f * 3 + k];
                if (place[v] == 0)
                {
                    result.Points.Add(points[v]);
                    place[v] = result.Points.Count;
                }
                result.Indices.Add(place[v] - 1);
            }
        }
        return result;

        bool Flips(int moved, int other, Vector3 to)
        {
            for (var corner = around.First(moved); corner >= 0; corner = around.Next(corner))
            {
                var f = corner / 3;
                if (!alive[f])
                    continue;
                int i = faces[f * 3],
                    j = faces[f * 3 + 1],
                    k = faces[f * 3 + 2];
                if (i == other || j == other || k == other)
                    continue;
                var before = Vector3.Cross(points[j] - points[i], points[k] - points[i]);
                Vector3 p = i == moved ? to : points[i],
                    q = j == moved ? to : points[j],
                    r = k == moved ? to : points[k];
                var after = Vector3.Cross(q - p, r - p);
                if (Vector3.Dot(before, after) < .25f * before.Length() * after.Length())
                    return true;
            }
            return false;
        }

        // An edge with more than two common neighbours would fold the surface onto itself.
        bool Pinches(int a, int b)
        {
            neighbours.Clear();
            for (var corner = around.First(a); corner >= 0; corner = around.Next(corner))
                if (alive[corner / 3])
                    for (var k = 0; k < 3; k++)
                        neighbours.Add(faces[corner / 3 * 3 + k]);
            var common = 0;
            Span<int> seen = stackalloc int[4];
            for (var corner = around.First(b); corner >= 0; corner = around.Next(corner))
            {
                var f = corner / 3;
                if (!alive[f])
                    continue;
                for (var k = 0; k < 3; k++)
                {
                    var v = faces[f * 3 + k];
                    if (v == a || v == b || !neighbours.Contains(v) || seen[..common].Contains(v))
                        continue;
                    if (++common > 2)
                        return true;
                    seen[common - 1] = v;
                }
            }
            return false;
        }
    }

    /// <summary>
    /// The triangles around each point, as chains of their corners (three for each triangle). A list for each point would
    /// be a hundred thousand objects, and the garbage collector would stop the game while it looks through them.
    /// </summary>
    private readonly struct Fans
    {
        private readonly int[] _first,
            _last,
            _next;

        public Fans(int points, int corners)
        {
            (_first, _last, _next) = (new int[points], new int[points], new int[corners]);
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

    /// <summary>Sum of squared distances to planes.</summary>
    private readonly struct Quadric
    {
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
            double c0 = _yy * _zz - _yz * _yz,
                c1 = _xz * _yz - _xy * _zz,
                c2 = _xy * _yz - _xz * _yy,
                det = _xx * c0 + _xy * c1 + _xz * c2;
            if (Math.Abs(det) < 1e-6 * Weight * Weight * Weight)
                return middle;
            var p = new Vector3(
                (float)(-(c0 * _xd + c1 * _yd + c2 * _zd) / det),
                (float)(-(c1 * _xd + (_xx * _zz - _xz * _xz) * _yd + (_xy * _xz - _xx * _yz) * _zd) / det),
                (float)(-(c2 * _xd + (_xy * _xz - _xx * _yz) * _yd + (_xx * _yy - _xy * _xy) * _zd) / det)
            );
            return Vector3.Distance(p, middle) < reach ? p : middle;
        }
    }
}
