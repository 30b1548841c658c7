namespace Movaria.Game.Startup;

public enum Comparer
{
    LessThan,
    LessThanOrEqualTo,
    EqualTo,
    GreaterThanOrEqualTo,
    GreaterThan,
}

public readonly record struct MinimumRequirement(bool ShouldCheck, Comparer Comparer, float Value)
{
    public bool IsMetBy(float actual) =>
        !ShouldCheck
        || Comparer switch
        {
            Comparer.LessThan => actual < Value,
            Comparer.LessThanOrEqualTo => actual <= Value,
            Comparer.EqualTo => actual == Value,
            Comparer.GreaterThanOrEqualTo => actual >= Value,
            Comparer.GreaterThan => actual > Value,
            _ => false,
        };
}

/// <param name="RAM">In megabytes.</param>
public readonly record struct QualityLevelRequirement(int QualityLevel, MinimumRequirement RAM, MinimumRequirement CPUCores);

/// <summary>Which quality suits which machine. One table serves all desktop systems.</summary>
public sealed record AutoQualitySelectionConfiguration(QualityLevelRequirement[] QualityLevelRequirements, int DefaultQualityLevel)
{
    public const string Address = "auto-quality";

    /// <summary>Of several entries that the machine meets, the last counts.</summary>
    /// <param name="megabytes">0 if unknown; memory is then not asked for.</param>
    public int GetQualityLevel(float megabytes, int processors) =>
        QualityLevelRequirements
            .Where(level => (megabytes <= 0 || level.RAM.IsMetBy(megabytes)) && level.CPUCores.IsMetBy(processors))
            .Select(level => level.QualityLevel)
            .LastOrDefault(DefaultQualityLevel);
}
