namespace Movaria.Rendering.Meshes;

/// <summary>A square of a large mesh. Its triangles lie together, so that those out of view can be left out.</summary>
/// <param name="Forms">What each form has to draw in each pass, finest first.</param>
internal sealed record MeshCell(PassRanges[] Forms)
{
    private Vector3 _low = new(float.MaxValue),
        _high = new(float.MinValue);

    public Vector3 Centre => (_low + _high) / 2;

    /// <summary>Half the box around it.</summary>
    public Vector3 Half => (_high - _low) / 2;

    public void Include(MeshPart part) => (_low, _high) = (Vector3.Min(_low, part.Low), Vector3.Max(_high, part.High));
}
