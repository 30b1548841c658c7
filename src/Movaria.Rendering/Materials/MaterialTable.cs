using Movaria.Rendering.Gl;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Materials;

/// <summary>
/// All material properties in one GPU table, five texels a slot. A model owns a block of slots;
/// an object with overrides gets a block of its own, and still shares draw calls with the others.
/// </summary>
internal sealed class MaterialTable(GL gl) : IDisposable
{
    private const int Texels = 5,
        PageTexels = 64 * Texels;

    private readonly TextureBuffer<Vector4> _buffer = new(gl, SizedInternalFormat.Rgba32f);
    private readonly Dictionary<int, Stack<int>> _free = [];
    private Vector4[] _data = new Vector4[16 * PageTexels];
    private int _used;
    private readonly HashSet<int> _dirtyPages = [];

    public int Allocate(int slots)
    {
        if (_free.TryGetValue(slots, out var blocks) && blocks.Count > 0)
            return blocks.Pop();
        var first = _used;
        _used += slots;
        while (_used * Texels > _data.Length)
            Array.Resize(ref _data, _data.Length * 2);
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
        _data[at + 4] = new Vector4(m.Flakes, m.RoomLight, m.PaneReflection, m.LitWindows);
        _dirtyPages.Add(at / PageTexels);
    }

    /// <summary>Changes only the light a slot gives off.</summary>
    public void WriteGlow(int slot, Vector3 emission)
    {
        var at = slot * Texels + 2;
        _data[at] = new Vector4(emission, _data[at].W);
        _dirtyPages.Add(at / PageTexels);
    }

    public void WriteOpacity(int slot, float opacity)
    {
        var at = slot * Texels;
        _data[at].W = opacity;
        _dirtyPages.Add(at / PageTexels);
    }

    public void Bind(int unit)
    {
        // By pages: an indicator here and a traffic light there must not send all that lies between them.
        if (!_buffer.Holds(_data.Length))
            _buffer.Upload(_data);
        else
            foreach (var page in _dirtyPages)
                _buffer.UploadRange(_data, page * PageTexels, PageTexels);
        _dirtyPages.Clear();
        _buffer.Bind(unit);
    }

    public void Dispose() => _buffer.Dispose();
}
