using Silk.NET.OpenGL;

namespace Movaria.Rendering.Gl;

/// <summary>A texture created by the game: a livery, a number plate, a screen. Rows run from V = 0 upwards.</summary>
public sealed unsafe class GpuTexture : IDisposable
{
    private readonly GL _gl;
    private readonly bool _owned;

    internal uint Id { get; }
    public int Width { get; }
    public int Height { get; }

    internal GpuTexture(GL gl, GraphicsCard card, int width, int height, ReadOnlySpan<byte> rgba)
    {
        (_gl, Width, Height, _owned) = (gl, width, height, true);
        Id = gl.GenTexture();
        gl.Bind(TextureTarget.Texture2D, Units.Scratch, Id);
        gl.TexImage2D(
            TextureTarget.Texture2D,
            0,
            InternalFormat.Srgb8Alpha8,
            (uint)width,
            (uint)height,
            0,
            PixelFormat.Rgba,
            PixelType.UnsignedByte,
            null
        );
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)GLEnum.LinearMipmapLinear);
        card.SharpenAtAnAngle(TextureTarget.Texture2D);
        Update(rgba);
    }

    /// <summary>Wraps a camera's picture, which the view goes on owning.</summary>
    internal GpuTexture(GL gl, uint id, int width, int height) => (_gl, Id, Width, Height) = (gl, id, width, height);

    public void Update(ReadOnlySpan<byte> rgba) => Update(rgba, 0, 0, Width, Height);

    /// <summary>Sends only a rectangle, of which the first row is the lowest V.</summary>
    /// <param name="rgba">The whole picture all the same.</param>
    public void Update(ReadOnlySpan<byte> rgba, int x, int y, int width, int height)
    {
        ArgumentOutOfRangeException.ThrowIfNotEqual(rgba.Length, Width * Height * 4);
        if (x < 0 || y < 0 || width <= 0 || height <= 0 || x + width > Width || y + height > Height)
            throw new ArgumentException($"{width} x {height} at {x}, {y} lies outside a picture of {Width} x {Height}");

        _gl.Bind(TextureTarget.Texture2D, Units.Scratch, Id);
        _gl.PixelStore(PixelStoreParameter.UnpackRowLength, Width);
        fixed (byte* first = &rgba[(y * Width + x) * 4])
            _gl.TexSubImage2D(TextureTarget.Texture2D, 0, x, y, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, first);
        _gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
        _gl.GenerateMipmap(TextureTarget.Texture2D);
    }

    public void Dispose()
    {
        if (_owned)
            _gl.DeleteTexture(Id);
    }
}
