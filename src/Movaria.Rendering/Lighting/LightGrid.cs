using System.Runtime.InteropServices;
using Movaria.Rendering.Gl;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Lighting;

/// <summary>
/// Hundreds of lamps for a forward renderer without compute shaders: a flat grid over the ground around the camera
/// lists the lights that reach each cell. A city is flat, so this beats clusters along the view, and mirrors can share it.
/// </summary>
internal sealed class LightGrid(GL gl) : IDisposable
{
    private const int Side = 96,
        MostInCell = 14;
    private const float CellSize = 8;

    private readonly TextureBuffer<Vector4> _lights = new(gl, SizedInternalFormat.Rgba32f);
    private readonly TextureBuffer<uint> _cells = new(gl, SizedInternalFormat.R32ui);
    private readonly List<Vector4> _lightData = [];
    private readonly byte[] _counts = new byte[Side * Side];
    private readonly uint[] _slots = new uint[Side * Side * MostInCell];
    private readonly List<uint> _packed = [];

    public HashSet<LocalLight> All { get; } = [];
    public Vector4 Area { get; private set; }
    public int Lit { get; private set; }

    public void Build(Vector3 eye, Vector3 forward)
    {
        const float half = Side * CellSize / 2;
        var centre = eye + new Vector3(forward.X, 0, forward.Z) * half * .7f;
        float originX = MathF.Floor((centre.X - half) / CellSize) * CellSize,
            originZ = MathF.Floor((centre.Z - half) / CellSize) * CellSize;
        Area = new Vector4(originX, originZ, CellSize, Side);
        _lightData.Clear();
        Array.Clear(_counts);
        foreach (var light in All)
        {
            if (!light.On || light.Colour == Vector3.Zero)
                continue;
            // A spot only reaches what lies in front of it, so its sphere can be shifted and shrunk.
            var spot = light.ConeAngle < 170;
            var reach = spot ? light.Range * .62f : light.Range;
            var middle = spot ? light.Position + light.Direction * light.Range * .5f : light.Position;
            int x0 = (int)((middle.X - reach - originX) / CellSize),
                x1 = (int)((middle.X + reach - originX) / CellSize);
            int z0 = (int)((middle.Z - reach - originZ) / CellSize),
                z1 = (int)((middle.Z + reach - originZ) / CellSize);
            if (x1 < 0 || z1 < 0 || x0 >= Side || z0 >= Side)
                continue;
            var index = (uint)(_lightData.Count / 3);
            var cosine = light.ConeAngle >= 360 ? -2 : MathF.Cos(light.ConeAngle * MathF.PI / 360);
            _lightData.Add(new Vector4(light.Position, light.Range));
            _lightData.Add(new Vector4(light.Colour, cosine));
            _lightData.Add(new Vector4(light.Direction, light.ConeAngle >= 360 ? -1.5f : cosine + (1 - cosine) * light.Softness));
            for (var z = Math.Max(z0, 0); z <= Math.Min(z1, Side - 1); z++)
            for (var x = Math.Max(x0, 0); x <= Math.Min(x1, Side - 1); x++)
            {
                var cell = z * Side + x;
                float dx = originX + (x + .5f) * CellSize - middle.X,
                    dz = originZ + (z + .5f) * CellSize - middle.Z,
                    far = reach + CellSize * .71f;
                if (_counts[cell] < MostInCell && dx * dx + dz * dz < far * far)
                    _slots[cell * MostInCell + _counts[cell]++] = index;
            }
        }
        Lit = _lightData.Count / 3;
        Pack();
        _lights.Upload(CollectionsMarshal.AsSpan(_lightData));
        _cells.Upload(CollectionsMarshal.AsSpan(_packed));
    }

    public void Bind(int lightUnit, int cellUnit)
    {
        _lights.Bind(lightUnit);
        _cells.Bind(cellUnit);
    }

    public void Dispose()
    {
        _lights.Dispose();
        _cells.Dispose();
    }

    private void Pack()
    {
        _packed.Clear();
        var first = (uint)(Side * Side);
        foreach (var count in _counts)
        {
            _packed.Add(first << 8 | count);
            first += count;
        }
        for (var cell = 0; cell < _counts.Length; cell++)
        for (var i = 0; i < _counts[cell]; i++)
            _packed.Add(_slots[cell * MostInCell + i]);
    }
}
