using Movaria.Rendering.Gl;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Lighting;

/// <summary>A cube map of the incoming light, whose faces can be rendered to.</summary>
internal sealed unsafe class LightCube : IDisposable
{
    public const int Faces = 6;

    /// <summary>Half the room of four half floats, and fine enough for what is only seen mirrored.</summary>
    public const InternalFormat Format = InternalFormat.R11fG11fB10f;

    private static readonly (Vector3 Right, Vector3 Up, Vector3 Ahead)[] Axes =
    [
        (-Vector3.UnitZ, -Vector3.UnitY, Vector3.UnitX),
        (Vector3.UnitZ, -Vector3.UnitY, -Vector3.UnitX),
        (Vector3.UnitX, Vector3.UnitZ, Vector3.UnitY),
        (Vector3.UnitX, -Vector3.UnitZ, -Vector3.UnitY),
        (Vector3.UnitX, -Vector3.UnitY, Vector3.UnitZ),
        (-Vector3.UnitX, -Vector3.UnitY, -Vector3.UnitZ),
    ];

    private readonly GL _gl;
    private readonly uint _texture;

    /// <summary>Contexts share textures, but no framebuffers: it is made by the one that draws.</summary>
    private uint _framebuffer;

    public LightCube(GL gl, int size, int levels = 1)
    {
        const TextureTarget cube = TextureTarget.TextureCubeMap;
        (_gl, Size, Levels, _texture) = (gl, size, levels, gl.GenTexture());
        Bind(Units.Scratch);
        for (var level = 0; level < levels; level++)
        for (var face = 0; face < Faces; face++)
        {
            var side = (uint)size >> level;
            gl.TexImage2D(TargetOf(face), level, Format, side, side, 0, PixelFormat.Rgb, PixelType.Float, null);
        }
        gl.TexParameter(cube, TextureParameterName.TextureMinFilter, (int)(levels > 1 ? GLEnum.LinearMipmapLinear : GLEnum.Linear));
        gl.TexParameter(cube, TextureParameterName.TextureMaxLevel, levels - 1);
    }

    public int Size { get; }
    public int Levels { get; }

    /// <summary>From a face's own axes to those of the world.</summary>
    public static Matrix4x4 TurnOf(int face)
    {
        var (x, y, z) = Axes[face];
        return new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1);
    }

    /// <summary>Of all faces and levels together.</summary>
    public int ByteCount => Enumerable.Range(0, Levels).Sum(ByteCountOf) * Faces;

    /// <summary>What is drawn next goes there.</summary>
    public void Begin(int face, int level = 0)
    {
        if (_framebuffer == 0)
            _framebuffer = _gl.GenFramebuffer();
        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, _framebuffer);
        _gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TargetOf(face), _texture, level);
        _gl.Viewport(0, 0, (uint)Size >> level, (uint)Size >> level);
    }

    public void Bind(int unit) => _gl.Bind(TextureTarget.TextureCubeMap, unit, _texture);

    /// <summary>Fills the smaller levels from the first.</summary>
    public void Shrink()
    {
        Bind(Units.Scratch);
        _gl.GenerateMipmap(TextureTarget.TextureCubeMap);
    }

    /// <summary>Reads all of it back from the GPU.</summary>
    public void Read(Span<byte> pixels)
    {
        Bind(Units.Scratch);
        for (var level = 0; level < Levels; level++)
        for (var face = 0; face < Faces; face++)
        {
            _gl.GetTexImage(TargetOf(face), level, PixelFormat.Rgb, PixelType.UnsignedInt10f11f11fRev, pixels[..ByteCountOf(level)]);
            pixels = pixels[ByteCountOf(level)..];
        }
    }

    /// <summary>Takes back what <see cref="Read"/> gave.</summary>
    public void Write(ReadOnlySpan<byte> pixels)
    {
        Bind(Units.Scratch);
        for (var level = 0; level < Levels; level++)
        for (var face = 0; face < Faces; face++)
        {
            var side = (uint)Size >> level;
            _gl.TexSubImage2D(
                TargetOf(face),
                level,
                0,
                0,
                side,
                side,
                PixelFormat.Rgb,
                PixelType.UnsignedInt10f11f11fRev,
                pixels[..ByteCountOf(level)]
            );
            pixels = pixels[ByteCountOf(level)..];
        }
    }

    public void Dispose()
    {
        _gl.DeleteTexture(_texture);
        _gl.DeleteFramebuffer(_framebuffer);
    }

    private int ByteCountOf(int level) => (Size >> level) * (Size >> level) * sizeof(uint);

    private static TextureTarget TargetOf(int face) => TextureTarget.TextureCubeMapPositiveX + face;
}
