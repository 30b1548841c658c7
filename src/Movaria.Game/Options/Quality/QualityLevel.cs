using Movaria.Rendering;

namespace Movaria.Game.Options.Quality;

/// <summary>What one of the player's quality options means to the renderer.</summary>
/// <param name="MostLines">The world is never drawn higher than this.</param>
internal sealed record QualityLevel(int MostLines, PictureOptions Options)
{
    private static readonly QualityLevel[] All =
    [
        new(
            720,
            new()
            {
                Samples = 1,
                ShadowMaps = 1,
                Reflections = false,
                DetailBias = 2,
            }
        ),
        new(
            1080,
            new()
            {
                Samples = 2,
                ShadowMaps = 2,
                DetailBias = 1.35f,
            }
        ),
        new(1440, new()),
        new(2160, new() { DetailBias = 0.75f }),
    ];

    /// <summary>An unknown option counts as the second.</summary>
    public static QualityLevel Of(int option) => All[(uint)option < All.Length ? option : 1];

    /// <summary>The same choice where the processor has to draw: each pixel is dear there.</summary>
    public QualityLevel WithoutGraphicsCard() =>
        this with
        {
            MostLines = MostLines / 2,
            Options = All[0].Options with { DetailBias = Options.DetailBias * 1.5f, Occlusion = false },
        };
}
