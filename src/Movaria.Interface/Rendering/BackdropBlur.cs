/*
 * Capture shrinks a framebuffer into a chain of four textures, then climbs back up the same chain,
 * so that the blurred result replaces the sharp half-size copy in the first one. Resize builds the
 * chain on the first call and whenever the size changes; Release deletes it. After the initial
 * blit, each step is a Pass that draws one quad from one level into its neighbour. Capture leaves
 * its own framebuffer, viewport, texture and program bound, so a caller must set its own again
 * before drawing.
 */
using Silk.NET.OpenGL;

namespace Movaria.Interface.Rendering;

/// <summary>
/// A soft copy of what has been drawn so far, for frosted glass: the picture is halved four times and
/// blown up again, each step with a wide filter. Costs about a third of a full-screen pass.
/// </summary>
internal sealed class BackdropBlur(GL gl) : IDisposable
{
    private const int Levels = 4;

    /// <summary>
    /// Needs no vertex buffer: the IDs 0 to 3 give the corners (0,0), (1,0), (0,1) and (1,1), the
    /// order in which a triangle strip covers the whole target.
    /// </summary>
    private const string Vertex = """
        #version 410 core
        out vec2 uv;
        void main() { uv = vec2(gl_VertexID & 1, gl_VertexID >> 1) ; gl_Position = vec4(uv * 2.0 - 1.0, 0.0, 1.0); }
        """;
    /// <summary>
    /// The centre weighs 4 and the four diagonal neighbours 1 each; dividing by their sum, 8, keeps
    /// the brightness unchanged.
    /// </summary>
    private const string Down = """
        #version 410 core
        in vec2 uv; out vec4 color; uniform sampler2D source; uniform vec2 texel;
        void main() {
            vec3 sum = texture(source, uv).rgb * 4.0;
            sum += texture(source, uv + texel * vec2(-1, -1)).rgb + texture(source, uv + texel * vec2(1, -1)).rgb;
            sum += texture(source, uv + texel * vec2(-1, 1)).rgb + texture(source, uv + texel * vec2(1, 1)).rgb;
            color = vec4(sum / 8.0, 1.0);
        }
        """;
    /// <summary>
    /// Four samples two texels out weigh 1 each and four diagonal ones weigh 2 each, hence the
    /// division by 12.
    /// </summary>
    private const string Up = """
        #version 410 core
        in vec2 uv; out vec4 color; uniform sampler2D source; uniform vec2 texel;
        void main() {
            vec3 sum = texture(source, uv + texel * vec2(-2, 0)).rgb + texture(source, uv + texel * vec2(2, 0)).rgb;
            sum += texture(source, uv + texel * vec2(0, -2)).rgb + texture(source, uv + texel * vec2(0, 2)).rgb;
            sum += 2.0 * (texture(source, uv + texel * vec2(-1, -1)).rgb + texture(source, uv + texel * vec2(1, -1)).rgb);
            sum += 2.0 * (texture(source, uv + texel * vec2(-1, 1)).rgb + texture(source, uv + texel * vec2(1, 1)).rgb);
            color = vec4(sum / 12.0, 1.0);
        }
        """;

    private readonly GlProgram _down = new(gl, Vertex, Down),
        _up = new(gl, Vertex, Up);
    private readonly uint[] _textures = new uint[Levels],
        _framebuffers = new uint[Levels];
    private readonly (int Width, int Height)[] _sizes = new (int, int)[Levels];
    private int _width,
        _height;

    /// <summary>The finished picture, at half size, first row at the bottom.</summary>
    public uint Texture => _textures[0];

    /// <summary>Copies and blurs the colour of a framebuffer. Expects a bound vertex array and no blending.</summary>
    public void Capture(uint framebuffer, int fullWidth, int fullHeight)
    {
        if (fullWidth != _width || fullHeight != _height)
            Resize(fullWidth, fullHeight);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, framebuffer);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, _framebuffers[0]);
        // The blit does the first halving itself, without a shader; linear filtering blends
        // neighbouring pixels on the way.
        gl.BlitFramebuffer(
            0,
            0,
            _width,
            _height,
            0,
            0,
            _sizes[0].Width,
            _sizes[0].Height,
            ClearBufferMask.ColorBufferBit,
            BlitFramebufferFilter.Linear
        );
        // Fills levels 1, 2 and 3, each from the larger one before it.
        for (var i = 1; i < Levels; i++)
            Pass(_down, i - 1, i);
        // Goes 3 to 2, 2 to 1 and 1 to 0. Each target's shrunken copy may be overwritten, because
        // the way down has already used it.
        for (var i = Levels - 1; i > 0; i--)
            Pass(_up, i, i - 1);
    }

    public void Dispose()
    {
        Release();
        _down.Dispose();
        _up.Dispose();
    }

    /// <summary>
    /// The two levels must differ: OpenGL leaves the result undefined when a texture is read while
    /// it is being drawn to.
    /// </summary>
    private void Pass(GlProgram program, int from, int to)
    {
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, _framebuffers[to]);
        gl.Viewport(0, 0, (uint)_sizes[to].Width, (uint)_sizes[to].Height);
        gl.BindTexture(TextureTarget.Texture2D, _textures[from]);
        program.Use();
        // Offsets count in texels of the level being read, not of the one being written.
        program.Set("texel", 1f / _sizes[from].Width, 1f / _sizes[from].Height);
        gl.DrawArrays(PrimitiveType.TriangleStrip, 0, 4);
    }

    private unsafe void Resize(int fullWidth, int fullHeight)
    {
        // Must come before the new size is stored, because Release takes a width of 0 to mean that
        // nothing exists yet.
        Release();
        (_width, _height) = (fullWidth, fullHeight);
        for (var i = 0; i < Levels; i++)
        {
            // 1920 x 1080 gives 960 x 540, 480 x 270, 240 x 135 and 120 x 67. The minimum of 1
            // keeps tiny windows valid: a width of 10 would otherwise end at 0.
            _sizes[i] = (Math.Max(1, _width >> (i + 1)), Math.Max(1, _height >> (i + 1)));
            _textures[i] = gl.GenTexture();
            gl.BindTexture(TextureTarget.Texture2D, _textures[i]);
            gl.TexImage2D(
                TextureTarget.Texture2D,
                0,
                InternalFormat.Rgba8,
                (uint)_sizes[i].Width,
                (uint)_sizes[i].Height,
                0,
                PixelFormat.Rgba,
                PixelType.UnsignedByte,
                null
            );
            // The default minifying filter expects mipmaps, and without them the texture would
            // count as incomplete.
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.Linear);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Linear);
            // The filters reach past the border; with the default repeat, colours from the
            // opposite edge would bleed in.
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)TextureWrapMode.ClampToEdge);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)TextureWrapMode.ClampToEdge);
            _framebuffers[i] = gl.GenFramebuffer();
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, _framebuffers[i]);
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, _textures[i], 0);
        }
    }

    private void Release()
    {
        if (_width == 0)
            return;
        for (var i = 0; i < Levels; i++)
        {
            gl.DeleteFramebuffer(_framebuffers[i]);
            gl.DeleteTexture(_textures[i]);
        }
    }
}
