using Movaria.Rendering.Gl;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;

namespace Movaria.Rendering.Scene;

/// <param name="First">Where its objects begin in <see cref="Culler.Visible"/>.</param>
internal readonly record struct DrawCall(VertexSource Vertices, IndexRange Triangles, int First, int Copies, GpuTexture[]? Pictures);

/// <summary>The draw calls of one view, pass by pass. Reused from frame to frame without allocating.</summary>
internal sealed class DrawList
{
    private readonly List<DrawCall>[] _passes = [new(2048), new(512), new(512), new(512)];

    public List<DrawCall> this[DrawPass pass] => _passes[(int)pass];

    /// <summary>Opaque ones of which a copy is changing its level of detail, or vanishing.</summary>
    public List<DrawCall> Dissolving { get; } = new(512);

    /// <summary>How many objects the view sees; one that changes its level of detail counts twice.</summary>
    public int Objects { get; private set; }

    public void Clear()
    {
        Objects = 0;
        foreach (var calls in _passes)
            calls.Clear();
        Dissolving.Clear();
    }

    public void Add(in Batch batch, int form, int first, int copies, bool dissolves)
    {
        Objects += copies;
        ref readonly var ranges = ref batch.Mesh.Forms[form];
        for (var pass = 0; pass < PassRanges.Count; pass++)
        {
            if (ranges[pass].Count > 0)
                (dissolves && pass == (int)DrawPass.Opaque ? Dissolving : _passes[pass]).Add(
                    new DrawCall(batch.Mesh.Vertices, ranges[pass], first, copies, batch.Pictures)
                );
        }
    }
}
