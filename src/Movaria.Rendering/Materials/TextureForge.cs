using System.Runtime.InteropServices;
using Movaria.Rendering.Gl;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Materials;

/// <summary>Paints all patterns on every core and keeps them in two texture arrays: colour + mask, and normal + roughness + occlusion.</summary>
internal sealed unsafe class TextureForge : IDisposable
{
    private const int Size = 512,
        NoiseSize = 256;

    /// <summary>Raise it when a pattern is painted in another way: the old pictures are kept on disk.</summary>
    private const int Version = 2;

    private readonly GL _gl;

    public uint Albedo { get; }
    public uint Surface { get; }
    public uint Noise { get; }

    public TextureForge(GL gl, Func<byte[]> surfaces)
    {
        _gl = gl;
        if (BlindGl.Is(gl))
            return;
        var patterns = Enum.GetValues<Pattern>();
        var layers = MipChain.Length(Size, patterns.Length);
        var pixels = MemoryMarshal.Cast<byte, uint>(surfaces().AsSpan());
        Albedo = UploadArray(pixels[..layers], patterns.Length, InternalFormat.Srgb8Alpha8);
        Surface = UploadArray(pixels[layers..], patterns.Length, InternalFormat.Rgba8);
        Noise = UploadNoise(pixels[(2 * layers)..]);
    }

    public static byte[] Fetch(Keep keep)
    {
        var patterns = Enum.GetValues<Pattern>();
        return keep("surfaces", $"{Version} {Size} {string.Join(' ', patterns)}", () => Paint(patterns));
    }

    /// <summary>What shaders read from the noise picture.</summary>
    public static float RedNoise(Vector2 uv) => Stretch(TileNoise.Fbm(uv.X, uv.Y, 4, 6, 1));

    public static float GreenNoise(Vector2 uv) => Stretch(TileNoise.Fbm(uv.X, uv.Y, 5, 6, 50));

    public void Dispose()
    {
        _gl.DeleteTexture(Albedo);
        _gl.DeleteTexture(Surface);
        _gl.DeleteTexture(Noise);
    }

    /// <summary>All colour layers, then all surface layers, both with their smaller copies, then the noise.</summary>
    private static byte[] Paint(Pattern[] patterns)
    {
        var layers = MipChain.Length(Size, patterns.Length);
        var bytes = new byte[(2 * layers + NoiseSize * NoiseSize) * sizeof(uint)];
        Span<uint> From(int first) => MemoryMarshal.Cast<byte, uint>(bytes.AsSpan())[first..];
        Parallel.ForEach(patterns, pattern => PaintLayer(pattern, From(0), From(layers)));
        Parallel.For(0, 2, i => MipChain.Fill(From(i * layers), Size, patterns.Length, isColour: i == 0));
        Parallel.For(0, NoiseSize, y => PaintNoise(y, From(2 * layers + y * NoiseSize)));
        return bytes;
    }

    private static float Stretch(float noise) => (noise - .5f) * 1.5f + .5f;

    private static void PaintNoise(int y, Span<uint> row)
    {
        for (var x = 0; x < NoiseSize; x++)
        {
            float u = (x + .5f) / NoiseSize,
                v = (y + .5f) / NoiseSize;
            row[x] = Pack(RedNoise(new(u, v)), GreenNoise(new(u, v)), Stretch(TileNoise.Fbm(u, v, 7, 5, 90)), TileNoise.Cells(u, v, 16).Near);
        }
    }

    private static void PaintLayer(Pattern pattern, Span<uint> albedo, Span<uint> surface)
    {
        var texels = new Texel[Size * Size];
        Parallel.For(0, Size, y =>
        {
            for (var x = 0; x < Size; x++)
                texels[y * Size + x] = Patterns.Paint(pattern, (x + .5f) / Size, (y + .5f) / Size);
        });
        var first = (int)pattern * Size * Size;
        for (var y = 0; y < Size; y++)
        for (var x = 0; x < Size; x++)
        {
            ref var t = ref texels[y * Size + x];
            var slopeX = (texels[y * Size + (x + 1) % Size].Height - texels[y * Size + (x + Size - 1) % Size].Height) * Size * .5f;
            var slopeY = (texels[(y + 1) % Size * Size + x].Height - texels[(y + Size - 1) % Size * Size + x].Height) * Size * .5f;
            var normal = Vector3.Normalize(new Vector3(-slopeX, -slopeY, 1));
            albedo[first + y * Size + x] = Pack(t.Colour.X, t.Colour.Y, t.Colour.Z, t.Mask);
            surface[first + y * Size + x] = Pack(normal.X * .5f + .5f, normal.Y * .5f + .5f, t.Roughness, t.Occlusion);
        }
    }

    private static uint Pack(float r, float g, float b, float a) => Byte(r) | Byte(g) << 8 | Byte(b) << 16 | Byte(a) << 24;

    private static uint Byte(float value) => (uint)(Math.Clamp(value, 0, 1) * 255 + .5f);

    private uint UploadArray(ReadOnlySpan<uint> pixels, int layers, InternalFormat format)
    {
        var texture = _gl.GenTexture();
        _gl.BindTexture(TextureTarget.Texture2DArray, texture);
        // Said first, so that the driver makes room for all levels at once.
        _gl.TexParameter(TextureTarget.Texture2DArray, TextureParameterName.TextureMinFilter, (int)GLEnum.LinearMipmapLinear);
        for (int level = 0, size = Size; size > 0; level++, size /= 2)
        {
            fixed (uint* p = pixels)
                _gl.TexImage3D(
                    TextureTarget.Texture2DArray,
                    level,
                    format,
                    (uint)size,
                    (uint)size,
                    (uint)layers,
                    0,
                    PixelFormat.Rgba,
                    PixelType.UnsignedByte,
                    p
                );
            pixels = pixels[(layers * size * size)..];
        }

        GraphicsCard.SharpenAtAnAngle(_gl, TextureTarget.Texture2DArray);
        return texture;
    }

    private uint UploadNoise(ReadOnlySpan<uint> pixels)
    {
        var texture = _gl.GenTexture();
        _gl.BindTexture(TextureTarget.Texture2D, texture);
        fixed (uint* p = pixels)
            _gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, NoiseSize, NoiseSize, 0, PixelFormat.Rgba, PixelType.UnsignedByte, p);
        _gl.GenerateMipmap(TextureTarget.Texture2D);
        _gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)GLEnum.LinearMipmapLinear);
        return texture;
    }
}
