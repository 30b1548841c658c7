namespace Movaria.Rendering.Meshes;

/// <summary>
/// Which vertices of a mesh lie in one place, and which of those also look alike. The latter are one wedge: where a
/// smooth surface passes through a place it has one, at a hard edge or where two materials meet there are several.
/// </summary>
internal sealed class Wedges
{
    private const float Alike = .97f;

    private readonly int[] _wedgeOf,
        _vertexOf,
        _placeOf,
        _nextInPlace,
        _firstOf;
    private readonly Vector3[] _positions;
    private int _count;

    /// <param name="scratch">Lends the memory.</param>
    public Wedges(Scratch scratch, PackedVertex[] vertices, int[] indices)
    {
        var n = vertices.Length;
        (_wedgeOf, _vertexOf, _placeOf) = (scratch.Take<int>(n), scratch.Take<int>(n), scratch.Take<int>(n));
        (_nextInPlace, _firstOf, _positions) = (scratch.Take<int>(n), scratch.Take<int>(n), scratch.Take<Vector3>(n));
        _wedgeOf.AsSpan().Fill(-1);
        var size = BitOperations.RoundUpToPowerOf2((uint)n * 2 + 1);
        var places = scratch.Take<int>((int)size).AsSpan(0, (int)size);
        foreach (var index in indices)
        {
            if (_wedgeOf[index] < 0)
                _wedgeOf[index] = Find(vertices, index, FindPlace(vertices[index].Position, places));
        }
    }

    public int PlaceCount { get; private set; }

    public int Of(int vertex) => _wedgeOf[vertex];

    public int PlaceOf(int wedge) => _placeOf[wedge];

    public int VertexOf(int wedge) => _vertexOf[wedge];

    public Vector3 PositionOf(int place) => _positions[place];

    /// <summary>The wedges in a place: begin with this one, then go on with <see cref="After"/> until it is below 0.</summary>
    public int FirstIn(int place) => _firstOf[place];

    public int After(int wedge) => _nextInPlace[wedge];

    private int FindPlace(Vector3 position, Span<int> places)
    {
        // Neighbouring surfaces work out their common corners each for itself.
        var (x, y, z) = ((int)MathF.Round(position.X * 4000), (int)MathF.Round(position.Y * 4000), (int)MathF.Round(position.Z * 4000));
        var slot = (uint)(x * 73856093 ^ y * 19349663 ^ z * 83492791) * 2654435769u >> BitOperations.LeadingZeroCount((uint)places.Length - 1);
        for (; places[(int)slot] != 0; slot = slot + 1 & (uint)places.Length - 1)
        {
            if (Vector3.DistanceSquared(_positions[places[(int)slot] - 1], position) < 1e-7f)
                return places[(int)slot] - 1;
        }
        places[(int)slot] = ++PlaceCount;
        (_positions[PlaceCount - 1], _firstOf[PlaceCount - 1]) = (position, -1);
        return PlaceCount - 1;
    }

    private int Find(PackedVertex[] vertices, int vertex, int place)
    {
        ref readonly var v = ref vertices[vertex];
        for (var wedge = _firstOf[place]; wedge >= 0; wedge = _nextInPlace[wedge])
        {
            ref readonly var other = ref vertices[_vertexOf[wedge]];
            if (
                v.Slot == other.Slot
                && v.Colour == other.Colour
                && Vector2.DistanceSquared(v.Uv, other.Uv) < 4e-6f
                && Vector3.Dot(v.Normal, other.Normal) > Alike
            )
                return wedge;
        }
        (_vertexOf[_count], _placeOf[_count], _nextInPlace[_count], _firstOf[place]) = (vertex, place, _firstOf[place], _count);
        return _count++;
    }
}
