using Movaria.Rendering;

namespace Movaria.Game.Options.Quality;

/// <summary>What one of the player's quality options means to the renderer.</summary>
/// <param name="MostLines">The world is never drawn higher than this.</param>
internal sealed record QualityLevel(int MostLines, PictureOptions Options)
{
    private static readonly QualityLevel[] Full =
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

    /// <summary>The same choices in the plain look, where each pixel is dear. The street is drawn at these lines; a hall gets a third more.</summary>
    private static readonly QualityLevel[] Plain =
    [
        new(432, new() { IsPlain = true, DetailBias = 3.5f }),
        new(540, new() { IsPlain = true, DetailBias = 3 }),
        new(720, new() { IsPlain = true, DetailBias = 2 }),
        new(1080, new() { IsPlain = true, DetailBias = 1.35f }),
    ];

    /// <summary>Seven other players' cars are drawn as well, so the same choice leaves out more of what is small.</summary>
    private const float CoarserInSession = 1.25f;

    /// <summary>An unknown option counts as the second.</summary>
    public static QualityLevel Of(int option, bool isPlain, bool multiplayer)
    {
        var level = (isPlain ? Plain : Full)[(uint)option < Full.Length ? option : 1];
        return multiplayer ? level with { Options = level.Options with { DetailBias = level.Options.DetailBias * CoarserInSession } } : level;
    }
}
