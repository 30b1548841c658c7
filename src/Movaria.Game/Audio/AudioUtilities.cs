using Movaria.Sound;

namespace Movaria.Game.Audio;

/// <summary>The curve of the volume sliders. It is steeper than a plain gain, so that half the way sounds half as loud.</summary>
public static class AudioUtilities
{
    public const float VOLUME_MULTIPLIER = 30;

    private const float Loudest = 20;

    public static float PercentageToDecibels(float percentage) =>
        percentage > 0 ? Math.Clamp(VOLUME_MULTIPLIER * MathF.Log10(percentage), Decibels.Silence, Loudest) : Decibels.Silence;

    public static float DecibelsToPercentage(float volume) => MathF.Pow(10, volume / VOLUME_MULTIPLIER);
}
