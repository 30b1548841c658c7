using Movaria.Rendering.Gl;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Scene;

/// <summary>Joint matrices of everything that bends, three rows a joint, in one table for the GPU.</summary>
internal sealed class JointPalette(GL gl) : IDisposable
{
    private readonly TextureBuffer<Vector4> _buffer = new(gl, SizedInternalFormat.Rgba32f);
    private readonly Dictionary<int, Stack<int>> _free = [];
    private Vector4[] _rows = new Vector4[4096];
    private int _used;
    private bool _changed = true;

    public int Allocate(int count)
    {
        if (_free.TryGetValue(count, out var places) && places.TryPop(out var place))
            return place;
        while (_used + count > _rows.Length)
            Array.Resize(ref _rows, _rows.Length * 2);
        _used += count;
        return _used - count;
    }

    public void Release(int first, int count)
    {
        if (!_free.TryGetValue(count, out var places))
            _free[count] = places = new Stack<int>();
        places.Push(first);
    }

    /// <summary>The rows of one object. Different objects may be written from different threads.</summary>
    public Span<Vector4> Rows(int first, int count)
    {
        _changed = true;
        return _rows.AsSpan(first, count);
    }

    public void Bind(int unit)
    {
        if (_changed)
            _buffer.Upload(_rows.AsSpan(0, _used));
        _changed = false;
        _buffer.Bind(unit);
    }

    public void Dispose() => _buffer.Dispose();
}
