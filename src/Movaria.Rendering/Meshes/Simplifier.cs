namespace Movaria.Rendering.Meshes;

/// <summary>
/// Makes triangles fewer by pulling one place of a mesh onto a neighbouring one, the least harmful first. No vertex is
/// moved or added, so all forms of a mesh share its vertices. All triangles that meet in a place go along: no cracks.
/// </summary>
internal sealed class Simplifier
{
    /// <summary>Where a surface simply ends, it mostly goes on in another mesh, and a gap would show the sky.</summary>
    private const float OpenEdgeStrictness = 4;

    /// <summary>In metres; what would do more harm isn't even queued.</summary>
    public const float MostError = 4;

    private readonly PackedVertex[] _vertices;
    private readonly Wedges _wedges;
    private readonly int[] _corners; // the wedge in each corner of each triangle; -1 once that is gone
    private readonly int[] _firstCorner,
        _nextCorner; // the corners that meet in a place, as a chain
    private readonly bool[] _isFixed,
        _isKept,
        _isQueued;
    private readonly int[] _changes,
        _becomes;
    private readonly Quadric[] _faces,
        _edges;
    private readonly CheapestFirst _queue;

    /// <param name="scratch">Lends the memory.</param>
    /// <param name="cells">The cell of each triangle, if it has any. Each cell may be drawn in another form, so their borders stay.</param>
    /// <param name="kept">Other vertices that stay, until <see cref="Release"/>.</param>
    public Simplifier(Scratch scratch, PackedVertex[] vertices, int[] indices, int[]? cells, int[] kept)
    {
        (_vertices, _wedges, _corners) = (vertices, new Wedges(scratch, vertices, indices), scratch.Take<int>(indices.Length));
        var places = _wedges.PlaceCount;
        (_firstCorner, _nextCorner, _changes) = (scratch.Take<int>(places), scratch.Take<int>(indices.Length), scratch.Take<int>(places));
        _becomes = scratch.Take<int>(vertices.Length);
        (_isFixed, _isKept, _isQueued) = (scratch.Take<bool>(places), scratch.Take<bool>(places), scratch.Take<bool>(places));
        (_faces, _edges) = (scratch.Take<Quadric>(places), scratch.Take<Quadric>(places));
        _queue = new(scratch, places);
        _firstCorner.AsSpan().Fill(-1);
        for (var corner = 0; corner < indices.Length; corner++)
            _corners[corner] = _wedges.Of(indices[corner]);
        foreach (var vertex in kept)
            _isKept[_wedges.PlaceOf(_wedges.Of(vertex))] = true;
        for (var triangle = 0; triangle < indices.Length; triangle += 3)
            Link(triangle, cells);
        for (var corner = 0; corner < indices.Length; corner++)
            Measure(corner);
        for (var place = 0; place < places; place++)
            Queue(place);
    }

    public int TriangleCount { get; private set; }

    /// <summary>From now on no vertex stays only because it was to be kept.</summary>
    public void Release()
    {
        for (var place = 0; place < _wedges.PlaceCount; place++)
        {
            if (!_isKept[place])
                continue;
            _isKept[place] = false;
            Queue(place);
        }
    }

    /// <summary>Goes on from the last call until nothing more can go within so many metres.</summary>
    public void Reduce(float error)
    {
        while (_queue.TryPeek(out var next) && next.Cost <= error * error)
        {
            _queue.TryTake(out _);
            _isQueued[next.From] = false;
            if (next.Stamp != _changes[next.From] || _firstCorner[next.To] < 0)
                Queue(next.From);
            else
                Pull(next.From, next.To);
        }
    }

    /// <summary>The vertices in the corners of a triangle, or false if it has gone.</summary>
    public bool TryGet(int triangle, Span<int> vertices)
    {
        for (var i = 0; i < 3; i++)
        {
            if (_corners[triangle * 3 + i] < 0)
                return false;
            vertices[i] = _wedges.VertexOf(_corners[triangle * 3 + i]);
        }
        return true;
    }

    private static int Next(int corner) => corner % 3 == 2 ? corner - 2 : corner + 1;

    private int PlaceIn(int corner) => _wedges.PlaceOf(_corners[corner]);

    private Vector3 At(int place) => _wedges.PositionOf(place);

    private void Link(int triangle, int[]? cells)
    {
        var (a, b, c) = (PlaceIn(triangle), PlaceIn(triangle + 1), PlaceIn(triangle + 2));
        if (a == b || b == c || c == a)
        {
            _corners.AsSpan(triangle, 3).Fill(-1);
            return;
        }
        TriangleCount++;
        for (var corner = triangle; corner < triangle + 3; corner++)
        {
            var place = PlaceIn(corner);
            if (cells is not null && _firstCorner[place] is >= 0 and var other && cells[other / 3] != cells[triangle / 3])
                _isFixed[place] = true;
            (_nextCorner[corner], _firstCorner[place]) = (_firstCorner[place], corner);
        }
    }

    /// <summary>Notes the plane of a triangle in one of its corners, and the edge that begins there if it must keep its line.</summary>
    private void Measure(int corner)
    {
        if (_corners[corner] < 0)
            return;
        int next = Next(corner),
            place = PlaceIn(corner),
            to = PlaceIn(next);
        Vector3 a = At(place),
            b = At(to);
        var normal = NormalAt(corner);
        _faces[place].Add(normal, a, normal.Length());
        var (isOpen, isSeam) = (true, true);
        for (var other = _firstCorner[to]; other >= 0; other = _nextCorner[other])
        {
            if (PlaceIn(Next(other)) != place || IsBack(NormalAt(other), normal))
                continue;
            isOpen = false;
            if (_corners[other] == _corners[next] && _corners[Next(other)] == _corners[corner])
                isSeam = false;
        }
        if (!isSeam)
            return;
        var across = Vector3.Cross(b - a, normal);
        _edges[place].Add(across, a, Vector3.Distance(a, b), isOpen ? OpenEdgeStrictness : 1);
        _edges[to].Add(across, a, Vector3.Distance(a, b), isOpen ? OpenEdgeStrictness : 1);
    }

    /// <summary>Its length is twice the area of the triangle.</summary>
    private Vector3 NormalAt(int corner)
    {
        var a = At(PlaceIn(corner));
        return Vector3.Cross(At(PlaceIn(Next(corner))) - a, At(PlaceIn(Next(Next(corner)))) - a);
    }

    /// <summary>
    /// Whether two triangles are the two faces of a thin sheet, such as a guard rail. The sheet ends at their edge: if the
    /// surface counted as going on round the back, the sheet would shrink to nothing.
    /// </summary>
    private static bool IsBack(Vector3 normal, Vector3 other) => Vector3.Dot(normal, other) < -.99f * normal.Length() * other.Length();

    /// <summary>Finds the neighbour onto which a place goes with the least harm, and queues it.</summary>
    private void Queue(int place)
    {
        if (_isFixed[place] || _isKept[place] || _isQueued[place] || _firstCorner[place] < 0)
            return;
        var (best, least) = (-1, MostError * MostError);
        for (var corner = _firstCorner[place]; corner >= 0; corner = _nextCorner[corner])
        {
            var to = PlaceIn(Next(corner));
            var cost = MathF.Max(_faces[place].ErrorAt(At(to)), _edges[place].ErrorAt(At(to)));
            if (to == place || to == best || cost >= least || Folds(place, to))
                continue;
            cost += Smear(place, to);
            if (cost < least)
                (best, least) = (to, cost);
        }
        if (best < 0)
            return;
        _isQueued[place] = true;
        _queue.Add(new(least, place, best, _changes[place]));
    }

    /// <summary>What the change of shading, colour and pattern does to the picture, as squared metres.</summary>
    private float Smear(int place, int to)
    {
        var (most, squared) = (0f, Vector3.DistanceSquared(At(place), At(to)));
        for (var wedge = _wedges.FirstIn(place); wedge >= 0; wedge = _wedges.After(wedge))
        {
            var target = TargetOf(wedge, place, to, out var size);
            if (size == 0)
                continue; // no triangle has it any more
            if (target < 0)
            {
                // It would take a foreign pattern. Nobody sees that in triangles which are no larger than the error.
                most = MathF.Max(most, size);
                continue;
            }
            ref readonly var a = ref _vertices[_wedges.VertexOf(wedge)];
            ref readonly var b = ref _vertices[_wedges.VertexOf(target)];
            var tint = 0;
            for (var shift = 0; shift < 32; shift += 8)
                tint = Math.Max(tint, Math.Abs((int)(a.Colour >> shift & 255) - (int)(b.Colour >> shift & 255)));
            most = MathF.Max(most, squared * Easing.Square(tint / 255f * .3f + Vector3.Distance(a.Normal, b.Normal) * .2f));
        }
        return most;
    }

    /// <summary>The wedge that takes the place of another: the one with which it shares triangles; -1 if there isn't exactly one.</summary>
    /// <param name="size">The longest edge of all triangles that have the wedge, squared.</param>
    private int TargetOf(int wedge, int place, int to, out float size)
    {
        var target = -2;
        size = 0;
        for (var corner = _firstCorner[place]; corner >= 0; corner = _nextCorner[corner])
        {
            if (_corners[corner] != wedge)
                continue;
            int b = _corners[Next(corner)],
                c = _corners[Next(Next(corner))];
            var shared =
                _wedges.PlaceOf(b) == to ? b
                : _wedges.PlaceOf(c) == to ? c
                : -2;
            if (shared >= 0)
                target = target == -2 || target == shared ? shared : -1;
            Vector3 at = At(place),
                atB = At(_wedges.PlaceOf(b)),
                atC = At(_wedges.PlaceOf(c));
            size = MathF.Max(
                size,
                MathF.Max(Vector3.DistanceSquared(at, atB), MathF.Max(Vector3.DistanceSquared(at, atC), Vector3.DistanceSquared(atB, atC)))
            );
        }
        return Math.Max(target, -1);
    }

    /// <summary>For a wedge without a neighbour there: the most similar one, which has the same material if possible.</summary>
    private int MostSimilar(int wedge, int to)
    {
        ref readonly var v = ref _vertices[_wedges.VertexOf(wedge)];
        var (best, most) = (-1, float.MinValue);
        for (var other = _wedges.FirstIn(to); other >= 0; other = _wedges.After(other))
        {
            ref readonly var o = ref _vertices[_wedges.VertexOf(other)];
            var similar = Vector3.Dot(v.Normal, o.Normal) + (v.Slot == o.Slot ? 4 : 0);
            if (similar > most)
                (best, most) = (other, similar);
        }
        return best;
    }

    private bool Folds(int place, int to)
    {
        Vector3 from = At(place),
            target = At(to);
        for (var corner = _firstCorner[place]; corner >= 0; corner = _nextCorner[corner])
        {
            int b = PlaceIn(Next(corner)),
                c = PlaceIn(Next(Next(corner)));
            if (b == to || c == to)
                continue;
            Vector3 before = Vector3.Cross(At(b) - from, At(c) - from),
                after = Vector3.Cross(At(b) - target, At(c) - target);
            var dot = Vector3.Dot(before, after);
            if (dot <= 0 || dot * dot < .1f * before.LengthSquared() * after.LengthSquared())
                return true;
        }
        return false;
    }

    private void Pull(int place, int to)
    {
        // Which wedge becomes which must be known before the first triangle changes.
        for (var wedge = _wedges.FirstIn(place); wedge >= 0; wedge = _wedges.After(wedge))
            _becomes[wedge] = TargetOf(wedge, place, to, out _) is >= 0 and var target ? target : MostSimilar(wedge, to);
        for (int corner = _firstCorner[place], next; corner >= 0; corner = next)
        {
            next = _nextCorner[corner];
            if (PlaceIn(Next(corner)) == to || PlaceIn(Next(Next(corner))) == to)
            {
                Forget(corner / 3 * 3, place);
                continue;
            }
            _corners[corner] = _becomes[_corners[corner]];
            (_nextCorner[corner], _firstCorner[to]) = (_firstCorner[to], corner);
        }
        _firstCorner[place] = -1;
        _faces[to].Add(_faces[place]);
        _edges[to].Add(_edges[place]);
        _changes[to]++;
        for (var corner = _firstCorner[to]; corner >= 0; corner = _nextCorner[corner])
        {
            _changes[PlaceIn(Next(corner))]++;
            _changes[PlaceIn(Next(Next(corner)))]++;
        }
        for (var corner = _firstCorner[to]; corner >= 0; corner = _nextCorner[corner])
            Queue(PlaceIn(Next(corner)));
        Queue(to);
    }

    /// <summary>Takes a triangle out of the chains of its other corners.</summary>
    private void Forget(int triangle, int except)
    {
        for (var corner = triangle; corner < triangle + 3; corner++)
        {
            var place = PlaceIn(corner);
            if (place == except)
                continue;
            _changes[place]++;
            ref var link = ref _firstCorner[place];
            while (link != corner)
                link = ref _nextCorner[link];
            link = _nextCorner[corner];
        }
        _corners.AsSpan(triangle, 3).Fill(-1);
        TriangleCount--;
    }
}
