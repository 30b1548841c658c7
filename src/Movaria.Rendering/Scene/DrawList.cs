using Movaria.Rendering.Gl;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;

namespace Movaria.Rendering.Scene;

/// <param name="First">Where its objects begin in <see cref="Culler.Visible"/>.</param>
internal readonly record struct DrawCall(VertexSource Vertices, IndexRange Triangles, int First, int Copies, GpuTexture[]? Pictures);

/// <summary>The draw calls of one view, pass by pass. Reused from frame to frame without allocating.</summary>
/// <param name="separatesFar">Whether <see cref="Far"/> is used; else those are among the other opaque ones.</param>
internal sealed class DrawList(bool separatesFar = false)
{
    /// <summary>Metres: what is larger hides much, even from afar.</summary>
    private const float LargestFar = 10;

    /// <summary>So many vertices out of view are cheaper than another call.</summary>
    private const int LargestGap = 1500;

    /// <summary>Metres by which a form is off that is drawn only from a hundred metres away.</summary>
    private const float ErrorFromAfar = .06f;

    /// <summary>The same for a level of detail.</summary>
    private const int LevelFromAfar = 2;

    private readonly List<DrawCall>[] _passes = [new(2048), new(512), new(512), new(64), new(512), new(512)];

    public List<DrawCall> this[DrawPass pass] => _passes[(int)pass];

    /// <summary>Opaque ones of which a copy is changing its level of detail, or vanishing.</summary>
    public List<DrawCall> Dissolving { get; } = new(512);

    /// <summary>Small opaque things far away: hardly any pixel of theirs is drawn in vain, so they skip the pass that only finds the depth.</summary>
    public List<DrawCall> Far { get; } = new(512);

    /// <summary>How many objects the view sees; one that changes its level of detail counts twice.</summary>
    public int Objects { get; private set; }

    public void Clear()
    {
        Objects = 0;
        foreach (var calls in _passes)
            calls.Clear();
        Dissolving.Clear();
        Far.Clear();
    }

    /// <param name="first">Where its copies begin in <see cref="Culler.Visible"/>; the whole ones come before those that dissolve.</param>
    public void Add(in Batch batch, int form, int first, int whole, int dissolving)
    {
        Objects += whole + dissolving;
        ref readonly var ranges = ref batch.Mesh.Forms[form];
        for (var pass = 0; pass < PassRanges.Count; pass++)
        {
            if (ranges[pass].Count == 0)
                continue;
            var call = new DrawCall(batch.Mesh.Vertices, ranges[pass], first, whole + dissolving, batch.Pictures);
            if (pass != (int)DrawPass.Opaque)
            {
                _passes[pass].Add(call);
                continue;
            }
            if (separatesFar && whole > 0 && IsFar(batch, form))
            {
                Far.Add(call with { Copies = whole });
                if (dissolving > 0)
                    Dissolving.Add(call with { First = first + whole, Copies = dissolving });
            }
            else
                (dissolving > 0 ? Dissolving : _passes[pass]).Add(call);
        }
    }

    /// <summary>A large mesh of which only some squares are in view.</summary>
    /// <param name="visible">For each of its squares.</param>
    public void AddCells(in Batch batch, int form, int first, bool dissolves, ReadOnlySpan<bool> visible)
    {
        Objects++;
        for (var pass = 0; pass < PassRanges.Count; pass++)
        {
            var calls = dissolves && pass == (int)DrawPass.Opaque ? Dissolving : _passes[pass];
            IndexRange run = default;
            for (var i = 0; i < visible.Length; i++)
            {
                var range = batch.Mesh.Cells[i].Forms[form][pass];
                if (!visible[i] || range.Count == 0)
                    continue;
                if (run.Count > 0 && range.First - run.End > LargestGap)
                {
                    calls.Add(new DrawCall(batch.Mesh.Vertices, run, first, 1, batch.Pictures));
                    run = default;
                }
                run = run.With(range);
            }
            if (run.Count > 0)
                calls.Add(new DrawCall(batch.Mesh.Vertices, run, first, 1, batch.Pictures));
        }
    }

    private static bool IsFar(in Batch batch, int form) =>
        batch.Model.Radius < LargestFar
        && batch.Pictures is null // with them a software driver would compile the shader once more, in the middle of a drive
        && (batch.Errors[form] * batch.Model.Radius > ErrorFromAfar || Array.IndexOf(batch.Model.Levels, batch.Mesh) >= LevelFromAfar);
}
