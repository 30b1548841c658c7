using Silk.NET.OpenGL;

namespace Movaria.Rendering.Gl;

/// <summary>A picture made by the game: a livery, a number plate, a screen. Rows run from V = 0 upwards.</summary>
public sealed unsafe class GpuTexture : IDisposable
{
    private readonly GL _gl;
    private readonly bool _owned;

    internal uint Id { get; }
    public int Width { get; }
    public int Height { get; }

    internal GpuTexture(GL gl, int width, int height, ReadOnlySpan<byte> rgba)
    {
        (_gl, Width, Height, _owned) = (gl, width, height, true);
        Id = gl.GenTexture();
        Update(rgba);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)GLEnum.LinearMipmapLinear);
        GraphicsCard.SharpenAtAnAngle(gl, TextureTarget.Texture2D);
    }

    /// <summary>Wraps a camera's picture, which the view goes on owning.</summary>
    internal GpuTexture(GL gl, uint id, int width, int height) => (_gl, Id, Width, Height) = (gl, id, width, height);

    public void Update(ReadOnlySpan<byte> rgba)
    {
        _gl.BindTexture(TextureTarget.Texture2D, Id);
        fixed (byte* p = rgba)
            _gl.TexImage2D(
                TextureTarget.Texture2D,
                0,
                InternalFormat.Srgb8Alpha8,
                (uint)Width,
                (uint)Height,
                0,
                PixelFormat.Rgba,
                PixelType.UnsignedByte,
                p
            );
        _gl.GenerateMipmap(TextureTarget.Texture2D);
    }

    public void Dispose()
    {
        if (_owned)
            _gl.DeleteTexture(Id);
    }
}
