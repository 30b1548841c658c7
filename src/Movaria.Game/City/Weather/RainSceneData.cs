using Movaria.Game.Audio;

namespace Movaria.Game.City.Weather;

/// <summary>What the rain sounds like.</summary>
public sealed record RainSceneData
{
    public const string Address = "lighting/rain";

    /// <summary>One of them is drawn for a level.</summary>
    public IReadOnlyList<AudioElementID> RainSounds { get; init; } = [];
}
