using Movaria.Rendering.Gl;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Materials.Painting;

/// <summary>Paints all patterns on every core and keeps them in two texture arrays: colour + mask, and normal + roughness + occlusion.</summary>
internal sealed unsafe class TextureForge : IDisposable
{
    /// <summary>Texels from edge to edge of a pattern.</summary>
    public const int Size = 512;

    private const int NoiseSize = 256;

    /// <summary>After the last pattern come the smaller copies and the disk.</summary>
    private const float MostUnfinished = 0.95f;

    /// <summary>Raise it when a pattern is painted in another way: the old pictures are kept on disk.</summary>
    private const int Version = 33;

    private readonly GL _gl;
    private readonly GraphicsCard _card;
    private readonly Pattern[] _patterns = Enum.GetValues<Pattern>();
    private Lazy<Stream>? _pixels;
    private readonly IEnumerator<float> _upload;
    private readonly Lock _uploading = new();
    private volatile int _painted;
    private bool _hasColours;

    public uint Albedo { get; }
    public uint Surface { get; }
    public uint Noise { get; }

    public TextureForge(GL gl, GraphicsCard card, Keep keep)
    {
        (_gl, _card) = (gl, card);
        (Albedo, Surface, Noise) = (gl.GenTexture(), gl.GenTexture(), gl.GenTexture());
        var isBlind = BlindGl.Is(gl);
        _pixels = new(() => isBlind ? Stream.Null : keep("surfaces", $"{Version} {Size} {string.Join(' ', _patterns)}", () => Paint(_patterns)));
        _upload = (isBlind ? [] : UploadAll()).GetEnumerator();
    }

    /// <summary>How much of the painting is done, and how many bytes it gives. What is on the disk already is done as soon as it is found.</summary>
    public (float Share, long Bytes) Painted =>
        (
            _pixels is not { IsValueCreated: false } ? 1 : _painted / (float)_patterns.Length * MostUnfinished,
            (2L * MipChain.Length(Size, _patterns.Length) + NoiseSize * NoiseSize) * sizeof(uint)
        );

    public void Fetch() => _ = _pixels?.Value;

    /// <summary>Goes on where the upload stands, a layer at a time, and tells the share that is done.</summary>
    /// <param name="withRelief">The plain look needs none: until somebody asks for it, all surfaces are flat.</param>
    public IEnumerable<float> Upload(bool withRelief)
    {
        while (GoesOn(withRelief))
            yield return _upload.Current;
    }

    public void Finish(bool withRelief)
    {
        lock (_uploading)
            while (GoesOn(withRelief)) { }
    }

    /// <summary>What shaders read from the noise picture.</summary>
    public static float RedNoise(Vector2 uv) => Stretch(TileNoise.Fbm(uv.X, uv.Y, 4, 6, 1));

    public static float GreenNoise(Vector2 uv) => Stretch(TileNoise.Fbm(uv.X, uv.Y, 5, 6, 50));

    public void Dispose()
    {
        lock (_uploading)
            _upload.Dispose();
        if (_pixels is { IsValueCreated: true })
            _pixels.Value.Dispose();
        _gl.DeleteTexture(Albedo);
        _gl.DeleteTexture(Surface);
        _gl.DeleteTexture(Noise);
    }

    private bool GoesOn(bool withRelief) => (withRelief || !_hasColours) && _upload.MoveNext();

    /// <summary>All colour layers, the noise, then all surface layers; the layers with their smaller copies.</summary>
    private NativeStream Paint(Pattern[] patterns)
    {
        var layers = MipChain.Length(Size, patterns.Length);
        var surfaces = layers + NoiseSize * NoiseSize;
        var length = surfaces + layers;
        var painted = new NativeStream(length * sizeof(uint));
        var pixels = (uint*)painted.PositionPointer;
        Span<uint> From(int first) => new(pixels + first, length - first);
        var texels = new Texel[Size * Size];
        foreach (var pattern in patterns)
        {
            PaintLayer(pattern, texels, pixels + (int)pattern * Size * Size, surfaces);
            _painted++;
        }
        Parallel.For(0, 2, i => MipChain.Fill(From(i * surfaces), Size, patterns.Length, isColour: i == 0));
        foreach (var pattern in PlantPatterns.Foliage)
            KeepDense(From(0), patterns.Length, (int)pattern);
        Parallel.For(0, NoiseSize, y => PaintNoise(y, From(layers + y * NoiseSize)));
        return painted;
    }

    /// <summary>A mean of leaves and gaps falls below the half from which on a leaf is drawn: from afar trees would go bald.</summary>
    private static void KeepDense(Span<uint> chain, int layers, int layer)
    {
        for (int size = Size, level = 0; size > 1; size /= 2, level++)
        {
            foreach (ref var texel in chain.Slice(layer * size * size, size * size))
                texel = texel & 0xFFFFFF | Byte((texel >> 24) / 255f * (1 + .2f * level)) << 24;
            chain = chain[(layers * size * size)..];
        }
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

    /// <param name="layer">Where the colours of this layer go.</param>
    /// <param name="toSurface">Distance from a colour to the surface values of the same texel.</param>
    private static void PaintLayer(Pattern pattern, Texel[] texels, uint* layer, int toSurface)
    {
        Parallel.For(0, Size, y =>
        {
            for (var x = 0; x < Size; x++)
                texels[y * Size + x] = Patterns.Paint(pattern, (x + .5f) / Size, (y + .5f) / Size);
        });
        Parallel.For(0, Size, y =>
        {
            uint* albedo = layer + y * Size,
                surface = albedo + toSurface;
            for (var x = 0; x < Size; x++)
            {
                ref var t = ref texels[y * Size + x];
                var slopeX = (texels[y * Size + (x + 1) % Size].Height - texels[y * Size + (x + Size - 1) % Size].Height) * Size * .5f;
                var slopeY = (texels[(y + 1) % Size * Size + x].Height - texels[(y + Size - 1) % Size * Size + x].Height) * Size * .5f;
                var normal = Vector3.Normalize(new Vector3(-slopeX, -slopeY, 1));
                albedo[x] = Pack(t.Colour.X, t.Colour.Y, t.Colour.Z, t.Mask);
                surface[x] = Pack(normal.X * .5f + .5f, normal.Y * .5f + .5f, t.Roughness, t.Occlusion);
            }
        });
    }

    private static uint Pack(float r, float g, float b, float a) => Byte(r) | Byte(g) << 8 | Byte(b) << 16 | Byte(a) << 24;

    private static uint Byte(float value) => (uint)(Math.Clamp(value, 0, 1) * 255 + .5f);

    // Through small buffers: all at once they would take a hundred megabytes beside the driver's.
    private IEnumerable<float> UploadAll()
    {
        using var pixels = _pixels!.Value;
        _pixels = null;
        MakeRoom(Surface, InternalFormat.Rgba8, 1, 1);
        _gl.TexSubImage3D<byte>(TextureTarget.Texture2DArray, 0, 0, 0, 0, 1, 1, 1, PixelFormat.Rgba, PixelType.UnsignedByte, [128, 128, 128, 255]);
        foreach (var share in UploadLayers(pixels, Albedo, InternalFormat.Srgb8Alpha8))
            yield return share;
        UploadNoise(pixels);
        _hasColours = true;
        yield return pixels.Position / (float)pixels.Length;
        foreach (var share in UploadLayers(pixels, Surface, InternalFormat.Rgba8))
            yield return share;
    }

    private IEnumerable<float> UploadLayers(Stream pixels, uint texture, InternalFormat format)
    {
        var buffer = new byte[Size * Size * sizeof(uint)];
        MakeRoom(texture, format, Size, (uint)_patterns.Length);
        for (var level = 0; Size >> level > 0; level++)
        for (var layer = 0; layer < _patterns.Length; layer++)
        {
            yield return pixels.Position / (float)pixels.Length;
            var size = (uint)Size >> level;
            pixels.ReadExactly(buffer, 0, (int)(size * size) * sizeof(uint));
            _gl.BindTexture(TextureTarget.Texture2DArray, texture);
            _gl.TexSubImage3D<byte>(
                TextureTarget.Texture2DArray,
                level,
                0,
                0,
                layer,
                size,
                size,
                1,
                PixelFormat.Rgba,
                PixelType.UnsignedByte,
                buffer
            );
        }
    }

    private void UploadNoise(Stream pixels)
    {
        var buffer = new byte[NoiseSize * NoiseSize * sizeof(uint)];
        pixels.ReadExactly(buffer);
        _gl.BindTexture(TextureTarget.Texture2D, Noise);
        _gl.TexImage2D<byte>(
            TextureTarget.Texture2D,
            0,
            InternalFormat.Rgba8,
            NoiseSize,
            NoiseSize,
            0,
            PixelFormat.Rgba,
            PixelType.UnsignedByte,
            buffer
        );
        _gl.GenerateMipmap(TextureTarget.Texture2D);
        _gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)GLEnum.LinearMipmapLinear);
    }

    private void MakeRoom(uint texture, InternalFormat format, uint largest, uint layers)
    {
        _gl.BindTexture(TextureTarget.Texture2DArray, texture);
        // Said first, so that the driver makes room for all levels at once.
        _gl.TexParameter(TextureTarget.Texture2DArray, TextureParameterName.TextureMinFilter, (int)GLEnum.LinearMipmapLinear);
        // In one call, where the driver knows it: otherwise the main thread can't draw until another has made this room.
        if (largest > 1 && _gl.IsExtensionPresent("GL_ARB_texture_storage"))
            _gl.TexStorage3D(
                TextureTarget.Texture2DArray,
                (uint)BitOperations.Log2(largest) + 1,
                (SizedInternalFormat)format,
                largest,
                largest,
                layers
            );
        else
            for (var (level, size) = (0, largest); size > 0; level++, size /= 2)
                _gl.TexImage3D(TextureTarget.Texture2DArray, level, format, size, size, layers, 0, PixelFormat.Rgba, PixelType.UnsignedByte, null);
        _card.SharpenAtAnAngle(TextureTarget.Texture2DArray);
    }
}
