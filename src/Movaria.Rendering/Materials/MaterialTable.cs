using Movaria.Rendering.Gl;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Materials;

/// <summary>
/// All material properties in one GPU table, five texels a slot. A model owns a block of slots;
/// an object with overrides gets a block of its own, and still shares draw calls with the others.
/// </summary>
internal sealed class MaterialTable(GL gl) : IDisposable
{
    private const int Texels = 5;

    private readonly TextureBuffer<Vector4> _buffer = new(gl, SizedInternalFormat.Rgba32f);
    private readonly Dictionary<int, Stack<int>> _free = [];
    private Vector4[] _data = new Vector4[4096];
    private int _used;
    private int _dirtyFirst = int.MaxValue,
        _dirtyEnd;

    public int Allocate(int slots)
    {
        if (_free.TryGetValue(slots, out var blocks) && blocks.Count > 0)
            return blocks.Pop();
        var first = _used;
        _used += slots;
        if (_used * Texels > _data.Length)
            Array.Resize(ref _data, Math.Max(_data.Length * 2, _used * Texels));
        return first;
    }

    public void Release(int first, int slots)
    {
        if (!_free.TryGetValue(slots, out var blocks))
            _free[slots] = blocks = new Stack<int>();
        blocks.Push(first);
    }

    public void Write(int slot, Material m, int customTexture = -1)
    {
        var at = slot * Texels;
        _data[at] = new Vector4(m.Albedo, m.Opacity);
        _data[at + 1] = new Vector4(m.Roughness, m.Metalness, m.ClearCoat, m.UvScale);
        _data[at + 2] = new Vector4(m.Emission, m.Bumpiness);
        _data[at + 3] = new Vector4(m.Pattern is { } p ? (int)p : -1, (int)m.Kind, customTexture, m.NightOnly ? 1 : 0);
        _data[at + 4] = new Vector4(m.Flakes, m.RoomLight, m.PaneReflection, 0);
        _dirtyFirst = Math.Min(_dirtyFirst, at);
        _dirtyEnd = Math.Max(_dirtyEnd, at + Texels);
    }

    /// <summary>Changes only the light a slot gives off.</summary>
    public void WriteGlow(int slot, Vector3 emission)
    {
        var at = slot * Texels + 2;
        _data[at] = new Vector4(emission, _data[at].W);
        _dirtyFirst = Math.Min(_dirtyFirst, at);
        _dirtyEnd = Math.Max(_dirtyEnd, at + 1);
    }

    public void Bind(int unit)
    {
        if (_dirtyEnd > 0)
        {
            if (_buffer.Holds(_used * Texels))
                _buffer.UploadRange(_data, _dirtyFirst, _dirtyEnd - _dirtyFirst);
            else
                _buffer.Upload(_data);
            (_dirtyFirst, _dirtyEnd) = (int.MaxValue, 0);
        }
        _buffer.Bind(unit);
    }

    public void Dispose() => _buffer.Dispose();
}
