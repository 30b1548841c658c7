using Silk.NET.OpenGL;

namespace Movaria.Rendering.Gl;

/// <summary>What a renderer may ask of the graphics card, and what must be left out where the processor draws in its place.</summary>
/// <param name="isThere">Without one, multisampling and anisotropic filtering are unusably slow.</param>
public sealed class GraphicsCard(GL gl, bool isThere)
{
    private const TextureParameterName MaxAnisotropy = (TextureParameterName)0x84FE; // core only since GL 4.6, yet on every card as an extension

    private static readonly string[] SoftwareNames = ["llvmpipe", "softpipe", "SwiftShader", "Software", "Basic Render", "GDI Generic"];

    public bool IsThere => isThere;

    /// <summary>Samples a pixel that both colour and depth can have; the standard promises only one for textures.</summary>
    public int MostSamples { get; private set; } =
        isThere ? Math.Max(1, Math.Min(gl.GetInteger(GetPName.MaxColorTextureSamples), gl.GetInteger(GetPName.MaxDepthTextureSamples))) : 1;

    public static bool IsMissing(GL gl)
    {
        var name = gl.GetStringS(StringName.Renderer);
        return SoftwareNames.Any(software => name.Contains(software, StringComparison.OrdinalIgnoreCase));
    }

    /// <summary>Some drivers promise samples for textures, and then refuse to draw into them.</summary>
    public void GiveUpSamples() => MostSamples = 1;

    /// <summary>Anisotropic filtering for the bound texture. In software a street seen edge-on would take minutes.</summary>
    internal void SharpenAtAnAngle(TextureTarget target)
    {
        if (isThere)
            gl.TexParameter(target, MaxAnisotropy, 8f);
    }
}
