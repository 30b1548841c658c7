using Movaria.Rendering.Materials;
using Movaria.Rendering.Materials.Painting;

namespace Movaria.World.Tests;

public sealed class TextureTests
{
    /// <summary>Pictures of single things, which never stand side by side with themselves, or only one way.</summary>
    private static readonly Pattern[] Single =
    [
        .. PlantPatterns.Foliage,
        Pattern.Signs,
        Pattern.RoundSigns,
        Pattern.FrenchSigns,
        Pattern.RoadWear,
        Pattern.Hair,
    ];

    /// <summary>At a seam far more changes from one texel to the next than anywhere within; a ledge of a front may lie there.</summary>
    [Fact]
    public void No_surface_shows_a_seam_where_its_picture_repeats()
    {
        var seams = new List<string>();
        foreach (var pattern in Enum.GetValues<Pattern>().Except(Single))
        foreach (bool isUpright in (bool[])[false, true])
        {
            const int Size = 256;
            float Step(int line) => Enumerable.Range(0, Size).Average(i => Vector3.Distance(At(line, i).Colour, At((line + 1) % Size, i).Colour));
            Texel At(int line, int i)
            {
                float a = (line + 0.5f) / Size,
                    b = (i + 0.5f) / Size;
                return isUpright ? Patterns.Paint(pattern, a, b) : Patterns.Paint(pattern, b, a);
            }

            float within = Enumerable.Range(0, Size - 1).Max(Step),
                seam = Step(Size - 1);
            if (seam > within * 1.15f)
                seams.Add($"{pattern} {(isUpright ? "from left to right" : "from top to bottom")}: {seam:0.000}, within {within:0.000}");
        }

        Assert.True(seams.Count == 0, string.Join('\n', seams));
    }
}
