namespace Movaria.Game.Progress.Experience;

/// <summary>How long the levels of a <see cref="ProgressionSystem"/> are.</summary>
public interface IExperienceFormula
{
    /// <summary>0 or less: levels have no end.</summary>
    int MaxLevel { get; }

    /// <summary>The experience needed to finish a level.</summary>
    int GetXpForLevel(int level);
}

/// <summary>Each level of a <see cref="ProgressionSystem"/> takes longer than the one before.</summary>
public sealed record PolynomialExperienceFormula(
    int BaseXP = 100,
    float GrowthFactor = 50,
    float Exponent = 1.6f,
    float Offset = 0,
    int MinPerLevel = 1,
    int MaxLevel = 0
) : IExperienceFormula
{
    public int GetXpForLevel(int level)
    {
        level = Math.Max(1, level);
        if (MaxLevel > 0 && level >= MaxLevel)
            return 0;

        float steps = MathF.Max(0, Offset + level - 1);
        return Math.Max(MinPerLevel, (int)MathF.Round(GrowthFactor * MathF.Pow(steps, Exponent) + BaseXP));
    }
}
