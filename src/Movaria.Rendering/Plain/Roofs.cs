using Movaria.Rendering.Gl;
using Movaria.Rendering.Lighting;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Plain;

/// <summary>A picture from above of where tunnels are, and how high their roofs: there is no sky below. The lamps that hang there tell.</summary>
internal sealed class Roofs(GL gl) : IDisposable
{
    private const int Size = 512;

    /// <summary>Metres from the eye at which tunnels begin to matter.</summary>
    private const float Reach = 250;

    private const float None = -1000;

    /// <summary>Of the roof around each lamp: its radius as a share of the lamp's range, and metres above the lamp.</summary>
    private const float Width = .7f,
        Thickness = 1.5f;

    private readonly List<LocalLight> _lamps = [];
    private uint _texture;

    /// <summary>The corner, and the factor from metres to UVs.</summary>
    public Vector4 Map { get; private set; }

    public bool Any => _lamps.Count > 0;

    /// <summary>Whether a tunnel is so near that its darkness shows.</summary>
    public bool AreNear(Vector3 eye)
    {
        foreach (var lamp in _lamps)
            if (Vector3.DistanceSquared(lamp.Position, eye) < Reach * Reach)
                return true;
        return false;
    }

    public bool AreOver(Vector3 place)
    {
        foreach (var lamp in _lamps)
            if (
                place.Y < lamp.Position.Y + Thickness
                && new Vector2(lamp.Position.X - place.X, lamp.Position.Z - place.Z).Length() < lamp.Range * Width
            )
                return true;
        return false;
    }

    public void Update(HashSet<LocalLight> lights)
    {
        if (Knows(lights))
            return;

        _lamps.Clear();
        foreach (var light in lights)
            if (light.IsUnderRoof)
                _lamps.Add(light);
        if (_lamps.Count > 0)
            Draw();
    }

    public void Bind(int unit) => gl.Bind(TextureTarget.Texture2D, unit, _texture);

    public void Dispose() => gl.DeleteTexture(_texture);

    /// <summary>Lamps come and go with a city. Those that stay keep their order in the set.</summary>
    private bool Knows(HashSet<LocalLight> lights)
    {
        var known = 0;
        foreach (var light in lights)
            if (light.IsUnderRoof && (known == _lamps.Count || _lamps[known++] != light))
                return false;
        return known == _lamps.Count;
    }

    private void Draw()
    {
        Vector3 low = new(float.MaxValue),
            high = new(float.MinValue);
        foreach (var lamp in _lamps)
            (low, high) = (Vector3.Min(low, lamp.Position - new Vector3(lamp.Range)), Vector3.Max(high, lamp.Position + new Vector3(lamp.Range)));
        var scale = 1 / MathF.Max(high.X - low.X, high.Z - low.Z);
        Map = new Vector4(low.X, low.Z, scale, 0);

        var heights = new float[Size * Size];
        heights.AsSpan().Fill(None);
        foreach (var lamp in _lamps)
        {
            var (x, y, radius) = (
                (lamp.Position.X - low.X) * scale * Size,
                (lamp.Position.Z - low.Z) * scale * Size,
                lamp.Range * Width * scale * Size
            );
            for (var row = Math.Max((int)(y - radius), 0); row < Math.Min(y + radius, Size); row++)
            for (var column = Math.Max((int)(x - radius), 0); column < Math.Min(x + radius, Size); column++)
                if ((column - x) * (column - x) + (row - y) * (row - y) < radius * radius)
                    heights[row * Size + column] = MathF.Max(heights[row * Size + column], lamp.Position.Y + Thickness);
        }

        gl.Bind(TextureTarget.Texture2D, Units.Scratch, _texture == 0 ? _texture = gl.GenTexture() : _texture);
        gl.TexImage2D<float>(TextureTarget.Texture2D, 0, InternalFormat.R32f, Size, Size, 0, PixelFormat.Red, PixelType.Float, heights);
        foreach (var filter in (TextureParameterName[])[TextureParameterName.TextureMinFilter, TextureParameterName.TextureMagFilter])
            gl.TexParameter(TextureTarget.Texture2D, filter, (int)GLEnum.Nearest);
        foreach (var wrap in (TextureParameterName[])[TextureParameterName.TextureWrapS, TextureParameterName.TextureWrapT])
            gl.TexParameter(TextureTarget.Texture2D, wrap, (int)GLEnum.ClampToEdge);
    }
}
