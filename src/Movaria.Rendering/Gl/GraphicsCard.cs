using Silk.NET.OpenGL;

namespace Movaria.Rendering.Gl;

/// <summary>What must be left out where the processor draws in place of a graphics card.</summary>
public static class GraphicsCard
{
    private const TextureParameterName MaxAnisotropy = (TextureParameterName)0x84FE; // core only since GL 4.6, yet on every card as an extension

    private static readonly string[] SoftwareNames = ["llvmpipe", "softpipe", "SwiftShader", "Software", "Basic Render", "GDI Generic"];

    /// <summary>True without a real card: multisampling and anisotropic filtering are unusably slow there.</summary>
    public static bool IsMissing(GL gl)
    {
        var name = gl.GetStringS(StringName.Renderer);
        return SoftwareNames.Any(software => name.Contains(software, StringComparison.OrdinalIgnoreCase));
    }

    /// <summary>Samples a pixel that both colour and depth can have; the standard promises only one for textures.</summary>
    public static int MostSamples(GL gl) =>
        IsMissing(gl) ? 1 : Math.Max(1, Math.Min(gl.GetInteger(GetPName.MaxColorTextureSamples), gl.GetInteger(GetPName.MaxDepthTextureSamples)));

    /// <summary>Anisotropic filtering for the bound texture. In software a street seen edge-on would take minutes.</summary>
    public static void SharpenAtAnAngle(GL gl, TextureTarget target)
    {
        if (!IsMissing(gl))
            gl.TexParameter(target, MaxAnisotropy, 8f);
    }
}
