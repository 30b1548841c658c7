using Movaria.Rendering.Gl;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Lighting;

/// <summary>
/// Lamps that stand still, as they are seen beyond the <see cref="LightGrid"/>: their pools of light are drawn once on one
/// picture from above. Blurred, it also is the light that the streets throw back.
/// </summary>
internal sealed class FarLamps(GL gl, ShaderLibrary shaders) : IDisposable
{
    private const int Size = 640;

    private readonly ShaderProgram _program = shaders.Add("pools.vert", "pools.frag").WithSamplers(Units.Samplers);
    private RenderTarget? _pools;
    private bool _isDrawn;

    public LampTable Lamps { get; } = new(gl);
    public Vector2 Corner { get; private set; }

    /// <summary>From metres to UVs; 0 without lamps.</summary>
    public float Scale { get; private set; }
    public uint? Pools => _pools?.Colour;

    public void Set(IReadOnlyList<LocalLight> lamps)
    {
        Lamps.Clear();
        (_isDrawn, Scale) = (false, 0);
        if (lamps.Count == 0)
        {
            _pools?.Dispose();
            _pools = null;
            return;
        }

        Vector3 low = Vector3.PositiveInfinity,
            high = Vector3.NegativeInfinity;
        foreach (var lamp in lamps.OrderBy(lamp => lamp.Halo == 0))
        {
            Lamps.Add(lamp);
            // With a dark rim, which is what lies beyond the picture.
            var room = new Vector3(lamp.Range * 2);
            (low, high) = (Vector3.Min(low, lamp.Position - room), Vector3.Max(high, lamp.Position + room));
        }
        (Corner, Scale) = (new Vector2(low.X, low.Z), 1 / MathF.Max(high.X - low.X, high.Z - low.Z));
    }

    /// <summary>Needs the frame block and a vertex array.</summary>
    public void Update()
    {
        if (_isDrawn || Lamps.Count == 0)
            return;

        _isDrawn = true;
        _pools ??= new RenderTarget(gl, Size, Size, InternalFormat.R11fG11fB10f, mipmaps: true);
        _pools.Begin();
        Lamps.Upload();
        Lamps.Bind();
        gl.Clear(ClearBufferMask.ColorBufferBit);
        gl.Disable(EnableCap.CullFace);
        gl.Enable(EnableCap.Blend);
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.One);
        _program.Use();
        gl.DrawArrays(PrimitiveType.Triangles, 0, (uint)(6 * Lamps.Count));
        gl.Bind(TextureTarget.Texture2D, Units.Pools, _pools.Colour);
        gl.GenerateMipmap(TextureTarget.Texture2D);
    }

    public void Dispose()
    {
        Lamps.Dispose();
        _pools?.Dispose();
    }
}
