using Movaria.Rendering.Gl;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Scene;

/// <summary>Joint matrices of everything that bends, three rows a joint, in one table for the GPU.</summary>
internal sealed class JointPalette(GL gl) : IDisposable
{
    private readonly GpuTable _table = new(gl);
    private readonly Blocks _blocks = new();

    public int Allocate(int rows) => _blocks.Take(rows);

    public void Release(int first, int rows) => _blocks.GiveBack(first, rows);

    public Span<Vector4> Rows(int first, int count) => _table.Write(first, count);

    public void Bind(int unit) => _table.Bind(unit);

    public void Dispose() => _table.Dispose();
}
