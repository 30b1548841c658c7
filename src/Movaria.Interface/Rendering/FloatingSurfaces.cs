/*
 * Each floating element keeps a texture of its own, which is painted again only when the element
 * is stale and is otherwise just drawn at its current place and opacity. IsStale tells whether
 * Repaint has work; Repaint paints into the surfaces and drops those of elements that have left
 * their layer; Draw then puts the surfaces on the screen. Draw creates none, so Repaint has to
 * come first for an element to appear.
 */
using Silk.NET.OpenGL;
using SkiaSharp;

namespace Movaria.Interface.Rendering;

/// <summary>The textures of all that floats, such as the nameplates over moving cars. In steady play each costs one quad.</summary>
internal sealed class FloatingSurfaces(GL gl, Func<SKSizeI, LayerSurface> create) : IDisposable
{
    /// <summary>
    /// The area is in pixels with y pointing down, so y is flipped for clip space. The texture's
    /// first row lands at the top of the area.
    /// </summary>
    private const string Vertex = """
        #version 410 core
        uniform vec4 area; uniform vec2 screen; uniform vec4 part;
        out vec2 at;
        void main() {
            vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1);
            at = corner * part.xy;
            vec2 pixel = area.xy + area.zw * corner;
            gl_Position = vec4(pixel.x / screen.x * 2.0 - 1.0, 1.0 - pixel.y / screen.y * 2.0, 0.0, 1.0);
        }
        """;
    /// <summary>
    /// All four channels are scaled by the opacity, as premultiplied colour requires.
    /// </summary>
    private const string Fragment = """
        #version 410 core
        in vec2 at; out vec4 color; uniform sampler2D source; uniform vec4 part;
        void main() { color = texture(source, at) * part.z; }
        """;

    /// <summary>Pixels. A name that grows by a letter needs no new texture.</summary>
    private const int Step = 64;

    private readonly GlProgram _program = new(gl, Vertex, Fragment);
    /// <summary>
    /// Owns the surfaces: whoever replaces or removes an entry must dispose of it.
    /// </summary>
    private readonly Dictionary<Element, LayerSurface> _surfaces = [];
    private readonly List<Element> _gone = [];

    /// <summary>Whether anything has to be painted again.</summary>
    public static bool IsStale(UiLayer layer)
    {
        // The same conditions as in Repaint. If they drifted apart, this could keep reporting work
        // that Repaint skips.
        for (var i = 0; i < layer.Floating.Count; i++)
            if (layer.Floating[i] is { IsStale: true, Bounds.IsEmpty: false } floating && floating.SeenOpacity() > Element.Unseen)
                return true;
        return false;
    }

    public void Repaint(UiLayer layer, Painter painter)
    {
        var scale = layer.Root.Scale;
        for (var i = 0; i < layer.Floating.Count; i++)
        {
            var floating = layer.Floating[i];
            // A skipped element stays stale, and so gets painted once it can be seen.
            if (!floating.IsStale || floating.Bounds.IsEmpty || floating.SeenOpacity() <= Element.Unseen)
                continue;
            // Cleared before painting, so that a mark set during the painting survives for the
            // next round.
            floating.IsStale = false;
            SurfaceFor(floating, scale).Paint(floating, painter, scale);
        }

        DropGone();
    }

    /// <summary>Expects the target and blending to be set.</summary>
    public void Draw(UiLayer layer, SKSizeI screen, bool onTop)
    {
        var scale = layer.Root.Scale;
        // Reorders the layer's own list, lowest depth first, so that greater depths are drawn
        // later and cover the others.
        SortByDepth(layer.Floating);
        for (var i = 0; i < layer.Floating.Count; i++)
        {
            var floating = layer.Floating[i];
            if (floating.IsOnTop != onTop || floating.SeenOpacity() is var opacity && opacity <= Element.Unseen)
                continue;
            if (!_surfaces.TryGetValue(floating, out var surface))
                continue;
            var extent = floating.Extent();
            var area = floating.ToLayer(extent);
            // On whole pixels letters stay sharp.
            area = SKRect.Create(MathF.Round(area.Left * scale) / scale, MathF.Round(area.Top * scale) / scale, area.Width, area.Height);
            _program.Use();
            gl.BindTexture(TextureTarget.Texture2D, surface.Texture);
            _program.Set("screen", screen.Width, screen.Height);
            _program.Set("area", area, scale);
            // Only the used corner of the rounded-up texture is shown: 130.2 pixels in a width of
            // 192 give a share of about 0.68.
            _program.Set("part", extent.Width * scale / surface.Width, extent.Height * scale / surface.Height, opacity, 0);
            gl.DrawArrays(PrimitiveType.TriangleStrip, 0, 4);
        }
    }

    public void Dispose()
    {
        foreach (var surface in _surfaces.Values)
            surface.Dispose();
        _program.Dispose();
    }

    private LayerSurface SurfaceFor(Element floating, float scale)
    {
        var extent = floating.Extent();
        var size = new SKSizeI(RoundUp(extent.Width * scale), RoundUp(extent.Height * scale));
        if (_surfaces.TryGetValue(floating, out var surface) && surface.Width == size.Width && surface.Height == size.Height)
            return surface;
        // Null if there was none yet. Otherwise the size has crossed a step, up or down, and the
        // old surface goes. The new one holds no picture until Repaint paints it right after.
        surface?.Dispose();
        return _surfaces[floating] = create(size);
    }

    private void DropGone()
    {
        foreach (var floating in _surfaces.Keys)
            if (floating.Layer is null)
                _gone.Add(floating);
        // The list is a field and is emptied afterwards, so its storage serves every call.
        foreach (var floating in _gone)
            if (_surfaces.Remove(floating, out var surface))
                surface.Dispose();
        _gone.Clear();
    }

    /// <summary>By insertion, because the order hardly changes from frame to frame.</summary>
    private static void SortByDepth(List<Element> floating)
    {
        // The strict comparison leaves elements of equal depth in their order, so they don't swap
        // places between frames. A list already in order costs one comparison per neighbouring
        // pair.
        for (var i = 1; i < floating.Count; i++)
        for (var at = i; at > 0 && floating[at].Depth < floating[at - 1].Depth; at--)
            (floating[at], floating[at - 1]) = (floating[at - 1], floating[at]);
    }

    /// <summary>
    /// Up to a whole pixel first, then to a multiple of the step: 130.2 becomes 131, then 192,
    /// while 128 stays 128.
    /// </summary>
    private static int RoundUp(float pixels) => ((int)MathF.Ceiling(pixels) + Step - 1) / Step * Step;
}
