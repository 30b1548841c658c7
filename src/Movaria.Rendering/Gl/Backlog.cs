using Silk.NET.OpenGL;

namespace Movaria.Rendering.Gl;

/// <summary>
/// A driver that draws on the processor keeps every triangle that still waits, which comes to 100 MB and more in a street. So it is
/// waited for before it gets too far behind.
/// </summary>
internal sealed class Backlog(GL gl, GraphicsCard card) : IDisposable
{
    private const int TrianglesAtOnce = 60_000;
    private const ulong Second = 1_000_000_000;

    private nint _before;
    private int _triangles;

    public void Add(int triangles)
    {
        _triangles += triangles;
        if (card.IsThere || _triangles < TrianglesAtOnce)
            return;

        _triangles = 0;
        // For the last but one: the driver always has something to do meanwhile.
        Wait();
        _before = gl.FenceSync(SyncCondition.SyncGpuCommandsComplete, SyncBehaviorFlags.None);
        gl.Flush();
    }

    public void Dispose() => Forget();

    private void Wait()
    {
        if (_before != 0)
            gl.ClientWaitSync(_before, SyncObjectMask.Bit, Second);
        Forget();
    }

    private void Forget()
    {
        if (_before != 0)
            gl.DeleteSync(_before);
        _before = 0;
    }
}
