using Movaria.Sound.Effects;

namespace Movaria.Sound.Mixing;

/// <summary>What snapshots and code can change on a group while the game runs.</summary>
public enum MixParameter
{
    /// <summary>dB.</summary>
    Volume,

    /// <summary>Cutoff in Hz; 20000 is open.</summary>
    LowPass,

    /// <summary>Level of the group's room in dB; -80 turns it off.</summary>
    Reverb,

    /// <summary>Threshold in dB; 0 turns the compressor off.</summary>
    Compressor,
}

public static class MixParameters
{
    public const int Count = 4;

    public static float Neutral(MixParameter parameter) =>
        parameter switch
        {
            MixParameter.LowPass => SweepFilter.OpenLowPass,
            MixParameter.Reverb => Decibels.Silence,
            _ => 0f,
        };

    /// <summary>Levels blend in dB, frequencies in octaves: both sound even to the ear.</summary>
    public static float Blend(MixParameter parameter, float from, float to, float amount) =>
        parameter is MixParameter.LowPass ? from * MathF.Pow(to / from, amount) : from + (to - from) * amount;
}
