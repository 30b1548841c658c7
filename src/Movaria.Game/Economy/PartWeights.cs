namespace Movaria.Game.Economy;

/// <summary>How the price of a car or of an engine is shared out over its parts and their tiers.</summary>
public sealed record PartWeights(WeightedPart[] WeightedParts, WeightedPart[] WeightedElectricParts, WeightedPart[] WeightedTiers)
{
    public const string Address = "economy/part-weights";
}

public sealed record WeightedPart(string Name, int Value)
{
    internal static IEnumerable<(string Name, float Share)> SharesOf(IReadOnlyList<WeightedPart> parts) =>
        parts.Select(part => (part.Name, part.Value / (float)parts.Sum(other => other.Value)));
}
