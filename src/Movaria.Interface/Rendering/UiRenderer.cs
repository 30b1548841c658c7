using Silk.NET.OpenGL;
using SkiaSharp;

namespace Movaria.Interface.Rendering;

/// <summary>
/// Draws the interface over a finished 3D picture. Skia only runs for the parts that changed; each frame then
/// costs one textured quad per layer, one small quad per frosted panel, and a blur if there is any glass.
/// </summary>
public sealed class UiRenderer : IDisposable
{
    private const string GlassVertex = """
        #version 410 core
        uniform vec4 area; uniform vec2 screen; uniform vec4 shape;
        out vec2 pixel;
        void main() {
            vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1);
            float reach = abs(shape.y) * area.w * 0.5 + 1.0;
            pixel = area.xy + vec2(mix(-reach, area.z + reach, corner.x), mix(-1.0, area.w + 1.0, corner.y));
            gl_Position = vec4(pixel.x / screen.x * 2.0 - 1.0, 1.0 - pixel.y / screen.y * 2.0, 0.0, 1.0);
        }
        """;

    // shape: corner radius, lean, opacity.
    private const string GlassFragment = """
        #version 410 core
        in vec2 pixel; out vec4 color;
        uniform sampler2D source; uniform vec4 area; uniform vec4 clip; uniform vec4 shape; uniform vec4 tint; uniform vec2 screen;
        void main() {
            vec2 at = pixel - area.xy;
            at.x += shape.y * (at.y - area.w * 0.5);
            vec2 q = abs(at - area.zw * 0.5) - area.zw * 0.5 + shape.x;
            float distance = length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - shape.x;
            vec2 c = step(clip.xy, pixel) * step(pixel, clip.xy + clip.zw);
            float cover = clamp(0.5 - distance, 0.0, 1.0) * c.x * c.y * shape.z;
            vec3 seen = texture(source, vec2(pixel.x, screen.y - pixel.y) / screen).rgb;
            // Glass keeps colours lively, and a grain finer than one step hides banding.
            seen = mix(vec3(dot(seen, vec3(0.3, 0.59, 0.11))), seen, 1.35);
            seen += (fract(sin(dot(pixel, vec2(12.9898, 78.233))) * 43758.5453) - 0.5) / 160.0;
            color = vec4(mix(seen, tint.rgb, tint.a), 1.0) * cover;
        }
        """;

    // Neighbouring tiles must meet exactly, so this one adds no border for soft edges.
    private static readonly string LayerVertex = $$"""
        #version 410 core
        uniform vec4 areas[{{OccupiedTiles.MostRuns}}]; uniform vec2 screen;
        out vec2 pixel;
        void main() {
            vec4 area = areas[gl_InstanceID];
            pixel = area.xy + area.zw * vec2(gl_VertexID & 1, gl_VertexID >> 1);
            gl_Position = vec4(pixel.x / screen.x * 2.0 - 1.0, 1.0 - pixel.y / screen.y * 2.0, 0.0, 1.0);
        }
        """;
    private const string LayerFragment = """
        #version 410 core
        in vec2 pixel; out vec4 color; uniform sampler2D source; uniform vec2 screen;
        void main() { color = texture(source, pixel / screen); }
        """;

    private readonly GL _gl;
    private readonly GRGlInterface? _skiaGl;
    private readonly GRContext? _skia;
    private readonly Painter _painter = new();
    private readonly GlProgram _glassProgram,
        _layerProgram;
    private readonly BackdropBlur _blur;
    private readonly FloatingSurfaces _floating;
    private readonly uint _vertexArray;
    private readonly Dictionary<UiLayer, LayerSurface> _surfaces = [];
    private IEnumerator<bool>? _rehearsal;

    /// <param name="getProcAddress">Finds OpenGL functions, as SDL_GL_GetProcAddress does.</param>
    public UiRenderer(GL gl, Func<string, nint> getProcAddress)
    {
        _gl = gl;
        // An X11 context hands out a trap for every name it does not know, and Skia would call these.
        _skiaGl = GRGlInterface.CreateOpenGl(name => name.StartsWith("egl", StringComparison.Ordinal) ? 0 : getProcAddress(name));
        _skia = GRContext.CreateGl(_skiaGl);
        _glassProgram = new GlProgram(gl, GlassVertex, GlassFragment);
        _layerProgram = new GlProgram(gl, LayerVertex, LayerFragment);
        _blur = new BackdropBlur(gl);
        _floating = new FloatingSurfaces(gl, NewSurface);
        _vertexArray = gl.GenVertexArray();
    }

    /// <summary>Pixels Skia repainted in the last frame; 0 while nothing changes.</summary>
    public long RepaintedPixels { get; private set; }

    /// <summary>True until the first idle frames have been used up by the <see cref="Rehearsal"/>.</summary>
    public bool IsRehearsing { get; private set; } = true;

    /// <summary>Leaves the framebuffer bound, the viewport on the whole of it, and all other state at its defaults.</summary>
    public void Render(UiRoot root, uint framebuffer)
    {
        // Whatever drew or uploaded before may have left anything behind.
        GlDefaults.Restore(_gl);
        // The frames before the first picture are not idle: the player waits for it.
        if (!Repaint(root) && IsRehearsing && _surfaces.Count > 0)
            IsRehearsing = (_rehearsal ??= Rehearse(root, framebuffer)).MoveNext();
        _gl.BindVertexArray(_vertexArray);
        for (var i = 0; i < root.Layers.Count; i++)
            if (!root.Layers[i].IsEmpty && _surfaces.TryGetValue(root.Layers[i], out var surface))
                Compose(root, root.Layers[i], surface, framebuffer);
        GlDefaults.Restore(_gl);
        Target(framebuffer, root.PixelSize);
    }

    public void Dispose()
    {
        _rehearsal?.Dispose();
        foreach (var surface in _surfaces.Values)
            surface.Dispose();
        _blur.Dispose();
        _floating.Dispose();
        _glassProgram.Dispose();
        _layerProgram.Dispose();
        _gl.DeleteVertexArray(_vertexArray);
        _skia?.Dispose();
        _skiaGl?.Dispose();
    }

    /// <summary>Does one thing that a screen would otherwise do on its first opening, and waits for the next idle frame.</summary>
    private IEnumerator<bool> Rehearse(UiRoot root, uint framebuffer)
    {
        _gl.BindVertexArray(_vertexArray);
        _blur.Capture(framebuffer, root.PixelSize.Width, root.PixelSize.Height);
        yield return true;

        _gl.BindVertexArray(_vertexArray);
        UseGlass(root, framebuffer);
        DrawPane(new Panel(), SKRect.Create(2, 2), SKRect.Empty, 0, 1);
        yield return true;

        using var scrap = NewSurface(new SKSizeI(Rehearsal.Size, Rehearsal.Size));
        foreach (var step in Rehearsal.Steps())
        {
            _skia?.ResetContext();
            _painter.Canvas = scrap.Canvas;
            step(_painter);
            FinishPainting();
            yield return true;
        }
    }

    /// <returns>False if nothing has changed.</returns>
    private bool Repaint(UiRoot root)
    {
        RepaintedPixels = 0;
        var skiaAwake = false;
        for (var i = 0; i < root.Layers.Count; i++)
        {
            var layer = root.Layers[i];
            var isDirty = layer.Dirty.Count > 0 && (!layer.IsEmpty || _surfaces.ContainsKey(layer));
            var isFloatingStale = FloatingSurfaces.IsStale(layer);
            if (!isDirty && !isFloatingStale)
                continue;
            if (!skiaAwake)
            {
                _skia?.ResetContext();
                skiaAwake = true;
            }
            if (isFloatingStale)
                _floating.Repaint(layer, _painter);
            if (!isDirty)
                continue;
            RepaintedPixels += SurfaceFor(layer, root.PixelSize).Paint(layer, _painter);
            layer.UpdateTiles();
        }
        if (skiaAwake)
            FinishPainting();
        return skiaAwake;
    }

    private void FinishPainting()
    {
        _skia?.Flush();
        GlDefaults.Restore(_gl);
    }

    private LayerSurface SurfaceFor(UiLayer layer, SKSizeI size)
    {
        if (_surfaces.TryGetValue(layer, out var surface) && surface.Width == size.Width && surface.Height == size.Height)
            return surface;
        surface?.Dispose();
        layer.Dirty.Add(layer.Content.Bounds);
        return _surfaces[layer] = NewSurface(size);
    }

    private LayerSurface NewSurface(SKSizeI size)
    {
        LayerSurface surface = _skia is null
            ? new RasterLayerSurface(_gl, size.Width, size.Height)
            : new GpuLayerSurface(_gl, _skia, size.Width, size.Height);
        // The new texture was bound behind Skia's back.
        _skia?.ResetContext();
        return surface;
    }

    private void Compose(UiRoot root, UiLayer layer, LayerSurface surface, uint framebuffer)
    {
        DrawGlass(root, layer, framebuffer);
        Target(framebuffer, root.PixelSize);
        Blend();
        _floating.Draw(layer, root.PixelSize, onTop: false);
        DrawTiles(layer, surface);
        _floating.Draw(layer, root.PixelSize, onTop: true);
    }

    private void DrawTiles(UiLayer layer, LayerSurface surface)
    {
        Span<Vector4> areas = stackalloc Vector4[OccupiedTiles.MostRuns];
        var count = 0;
        for (var from = 0; layer.Tiles.TryNextRun(from, out var start, out var length); from = start + length)
        {
            int column = start % OccupiedTiles.Columns,
                row = start / OccupiedTiles.Columns;
            int left = column * surface.Width / OccupiedTiles.Columns,
                right = (column + length) * surface.Width / OccupiedTiles.Columns;
            int top = row * surface.Height / OccupiedTiles.Rows,
                bottom = (row + 1) * surface.Height / OccupiedTiles.Rows;
            areas[count++] = new Vector4(left, top, right - left, bottom - top);
        }

        if (count == 0)
            return;
        _gl.BindTexture(TextureTarget.Texture2D, surface.Texture);
        _layerProgram.Use();
        _layerProgram.Set("screen", surface.Width, surface.Height);
        _layerProgram.Set("areas", areas[..count]);
        _gl.DrawArraysInstanced(PrimitiveType.TriangleStrip, 0, 4, (uint)count);
    }

    private void DrawGlass(UiRoot root, UiLayer layer, uint framebuffer)
    {
        var blurred = false;
        foreach (var glass in layer.Glass)
        {
            if (!glass.TryGetPane(out var area, out var clip, out var opacity))
                continue;
            if (!blurred)
            {
                blurred = true;
                _gl.Disable(EnableCap.Blend);
                _blur.Capture(framebuffer, root.PixelSize.Width, root.PixelSize.Height);
                UseGlass(root, framebuffer);
            }
            DrawPane(glass, area, clip, opacity, root.Scale);
        }
    }

    private void UseGlass(UiRoot root, uint framebuffer)
    {
        Target(framebuffer, root.PixelSize);
        Blend();
        _gl.BindTexture(TextureTarget.Texture2D, _blur.Texture);
        _glassProgram.Use();
        _glassProgram.Set("screen", root.PixelSize.Width, root.PixelSize.Height);
    }

    private void DrawPane(Panel glass, SKRect area, SKRect clip, float opacity, float scale)
    {
        SKColorF tint = glass.Tint ?? Palette.Glass;
        _glassProgram.Set("area", area, scale);
        _glassProgram.Set("clip", clip, scale);
        _glassProgram.Set("shape", glass.Radius * scale, glass.Lean, opacity, 0);
        _glassProgram.Set("tint", tint.Red, tint.Green, tint.Blue, tint.Alpha);
        _gl.DrawArrays(PrimitiveType.TriangleStrip, 0, 4);
    }

    private void Blend()
    {
        _gl.Enable(EnableCap.Blend);
        _gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
    }

    private void Target(uint framebuffer, SKSizeI size)
    {
        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        _gl.Viewport(0, 0, (uint)size.Width, (uint)size.Height);
    }
}
