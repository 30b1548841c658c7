using System.Runtime.InteropServices;
using Movaria.Rendering.Materials;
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
        : this(gl, card, width, height, levels: 1) => Update(rgba);

    internal GpuTexture(GL gl, GraphicsCard card, PackedPicture picture)
        : this(gl, card, picture.Size, picture.Size, levels: BitOperations.Log2((uint)picture.Size) + 1)
    {
        var texels = MemoryMarshal.AsBytes(picture.Texels.AsSpan());
        for (int level = 0, size = Width; size > 0; level++, size /= 2)
        {
            int bytes = size * size * sizeof(uint);
            Update(level, texels[..bytes], 0, 0, size, size);
            texels = texels[bytes..];
        }
    }

    private GpuTexture(GL gl, GraphicsCard card, int width, int height, int levels)
    {
        (_gl, Width, Height, _owned) = (gl, width, height, true);
        Id = gl.GenTexture();
        gl.Bind(TextureTarget.Texture2D, Units.Scratch, Id);
        // In one call, where the driver knows it: otherwise nobody else can draw until it has made the room.
        if (levels > 1 && gl.IsExtensionPresent("GL_ARB_texture_storage"))
            gl.TexStorage2D(TextureTarget.Texture2D, (uint)levels, SizedInternalFormat.Srgb8Alpha8, (uint)width, (uint)height);
        else
            for (int level = 0; level < levels; level++)
                gl.TexImage2D(
                    TextureTarget.Texture2D,
                    level,
                    InternalFormat.Srgb8Alpha8,
                    (uint)Math.Max(width >> level, 1),
                    (uint)Math.Max(height >> level, 1),
                    0,
                    PixelFormat.Rgba,
                    PixelType.UnsignedByte,
                    null
                );

        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)GLEnum.LinearMipmapLinear);
        card.SharpenAtAnAngle(TextureTarget.Texture2D);
    }

    /// <summary>A square for pixels in the order BGRA. It is still empty, and so are its smaller copies.</summary>
    internal GpuTexture(GL gl, GraphicsCard card, int size)
        : this(gl, card, size, size, levels: BitOperations.Log2((uint)size) + 1)
    {
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureSwizzleR, (int)GLEnum.Blue);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureSwizzleB, (int)GLEnum.Red);
    }

    /// <summary>Wraps a camera's picture, which the view goes on owning.</summary>
    internal GpuTexture(GL gl, uint id, int width, int height) => (_gl, Id, Width, Height) = (gl, id, width, height);

    public void Update(ReadOnlySpan<byte> rgba) => Update(rgba, 0, 0, Width, Height);

    /// <summary>Sends only a rectangle, of which the first row is the lowest V.</summary>
    /// <param name="rgba">The whole picture all the same.</param>
    public void Update(ReadOnlySpan<byte> rgba, int x, int y, int width, int height)
    {
        Update(0, rgba, x, y, width, height);
        _gl.GenerateMipmap(TextureTarget.Texture2D);
    }

    /// <summary>The same for a texture whose smaller copies the caller makes, and sends in the same way.</summary>
    /// <param name="level">0 is the picture itself; each further one has half the width and height.</param>
    public void Update(int level, ReadOnlySpan<byte> rgba, int x, int y, int width, int height)
    {
        int across = Math.Max(Width >> level, 1),
            down = Math.Max(Height >> level, 1);
        ArgumentOutOfRangeException.ThrowIfNotEqual(rgba.Length, across * down * 4);
        if (x < 0 || y < 0 || width <= 0 || height <= 0 || x + width > across || y + height > down)
            throw new ArgumentException($"{width} x {height} at {x}, {y} lies outside a picture of {across} x {down}");

        _gl.Bind(TextureTarget.Texture2D, Units.Scratch, Id);
        _gl.PixelStore(PixelStoreParameter.UnpackRowLength, across);
        fixed (byte* first = &rgba[(y * across + x) * 4])
            _gl.TexSubImage2D(TextureTarget.Texture2D, level, x, y, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, first);
        _gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
    }

    public void Dispose()
    {
        if (_owned)
            _gl.DeleteTexture(Id);
    }
}
