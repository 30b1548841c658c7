using System.Text;
using System.Text.RegularExpressions;
using Movaria.Rendering;
using Movaria.Rendering.Gl;

namespace Movaria.World.Tests;

public sealed partial class ShaderLimitsTests
{
    /// <summary>macOS lets a shader read no more, and refuses the whole program otherwise. Lights, cells and tables may share one.</summary>
    private const int MostSamplers = 16;

    [Fact]
    public void NoFragmentShaderReadsMoreTexturesThanEverySystemAllows()
    {
        var shaders = typeof(Renderer)
            .Assembly.GetManifestResourceNames()
            .Where(name => name.EndsWith(".frag.glsl", StringComparison.Ordinal))
            .ToList();
        Assert.Contains("lit.frag.glsl", shaders);
        Assert.All(shaders, shader =>
        {
            var source = new StringBuilder();
            ShaderProgram.Append(source, shader);
            Assert.InRange(Samplers().Matches(source.ToString()).Sum(line => line.Value.Count(letter => letter == ',') + 1), 0, MostSamplers);
        });
    }

    [GeneratedRegex(@"^uniform \w*(sampler)\w* [^;]+;", RegexOptions.Multiline)]
    private static partial Regex Samplers();
}
