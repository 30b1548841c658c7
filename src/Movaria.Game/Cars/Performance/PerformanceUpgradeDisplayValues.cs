using Movaria.Game.Core;

namespace Movaria.Game.Cars.Performance;

/// <summary>The figures that the player sees of a car.</summary>
public enum DisplayType
{
    Power,
    Torque,
    Weight,
}

/// <summary>How far one part moves each figure.</summary>
public readonly record struct PerformanceElementDisplayWeights(string ElementId, float PowerWeight, float TorqueWeight, float WeightWeight)
{
    public string GetName() =>
        string.IsNullOrEmpty(ElementId)
            ? $"ID Not Set [P:{PowerWeight} T:{TorqueWeight} W:{WeightWeight}]"
            : $"{ElementId} [P:{PowerWeight} T:{TorqueWeight} W:{WeightWeight}]";
}

/// <summary>How much of a figure's way from stock to full each part and each tier makes. The shares of one figure add up to 1.</summary>
public sealed class PerformanceUpgradeDisplayValues
{
    private const int NumberOfDisplayTypes = 3;

    private readonly WeightedList<string>[] _weights = [new(), new(), new(), new(), new(), new()];
    private readonly WeightedList<int> _tierWeights = new();
    private readonly Dictionary<string, PerformanceElementDisplayWeights>[] _cachedDisplayWeights =
    [
        [],
        [],
    ];

    /// <summary>The same table as the rigs': what is shown moves as what drives.</summary>
    public PerformanceUpgradeDisplayValues(PerformanceTable table)
        : this([.. table.EngineParts.Select(WeightsOf)], [.. table.ElectricParts.Select(WeightsOf)], table.TierWeights, table.CarWeightDecrease) { }

    public PerformanceUpgradeDisplayValues(
        IReadOnlyList<PerformanceElementDisplayWeights> combustion,
        IReadOnlyList<PerformanceElementDisplayWeights> electric,
        IReadOnlyList<float> tierWeights,
        float carWeightDecrease
    )
    {
        CarWeightDecrease = carWeightDecrease;
        for (int tier = 0; tier < tierWeights.Count; tier++)
            _tierWeights.AddEntry(tier + 1, tierWeights[tier]);
        foreach (var row in combustion)
            Add(row, electric: false);
        foreach (var row in electric)
            Add(row, electric: true);
    }

    public float CarWeightDecrease { get; }

    public static int GetNumberOfDisplayTypes() => NumberOfDisplayTypes;

    public static int GetIndex(DisplayType type, bool electric) => (int)type + (electric ? NumberOfDisplayTypes : 0);

    /// <summary>0 for a part without a row and a tier that there isn't.</summary>
    public float GetDisplayPercentage(string element, DisplayType type, int tier, bool isElectric) =>
        GetWeightedPercentage(_weights[GetIndex(type, isElectric)], element, tier);

    public float GetWeightedPercentage(WeightedList<string> elements, string element, int tier) =>
        elements.GetPercentage(element) * _tierWeights.GetPercentage(tier);

    public PerformanceElementDisplayWeights GetDisplayWeights(string elementId, bool electric) =>
        _cachedDisplayWeights[electric ? 1 : 0].GetValueOrDefault(elementId);

    private static PerformanceElementDisplayWeights WeightsOf(PartLine part) => new(part.Name, part.Power, part.Torque, part.Weight);

    private void Add(PerformanceElementDisplayWeights row, bool electric)
    {
        _cachedDisplayWeights[electric ? 1 : 0].Add(row.ElementId, row);
        _weights[GetIndex(DisplayType.Power, electric)].AddEntry(row.ElementId, row.PowerWeight);
        _weights[GetIndex(DisplayType.Torque, electric)].AddEntry(row.ElementId, row.TorqueWeight);
        _weights[GetIndex(DisplayType.Weight, electric)].AddEntry(row.ElementId, row.WeightWeight);
    }
}
