namespace Movaria.Game.Cars.Performance;

/// <summary>Turns an engine and the tiers of its parts into the figures that the player sees, and into what the next tier would add.</summary>
public sealed class PerformanceDisplayValuesHandler(PerformanceUpgradeDisplayValues displayValuesConfiguration)
{
    private UpgradeDisplayValues _upgradeDisplayValues;
    private CarEngine? _currentEngine;

    public UpgradeDisplayValues DisplayValues => _upgradeDisplayValues;

    public void OnEngineChanged(CarEngine engine)
    {
        _currentEngine = engine;
        var stock = engine.BaseCarValues;
        _upgradeDisplayValues = new UpgradeDisplayValues(
            new UpgradableStat(engine.MaxDisplayHorsePower * 0.5f, engine.MaxDisplayHorsePower, 0),
            new UpgradableStat(stock.Torque, 2 * stock.Torque, 0),
            new UpgradableStat(stock.Weight, stock.Weight - displayValuesConfiguration.CarWeightDecrease, 0)
        );
        foreach (var part in engine.EngineUpgrades)
        {
            for (int tier = 1; tier <= part.CurrentTierIndex; tier++)
                OnEnginePartUpgrade(part.MainCategory, tier);
        }
    }

    /// <summary>One newly bought tier.</summary>
    public void OnEnginePartUpgrade(string partName, int newTier)
    {
        if (GetPart(partName) is null)
            return;

        var (power, torque, weight) = _upgradeDisplayValues;
        _upgradeDisplayValues = new UpgradeDisplayValues(
            power with
            {
                Progress = power.Progress + Share(partName, DisplayType.Power, newTier),
            },
            torque with
            {
                Progress = torque.Progress + Share(partName, DisplayType.Torque, newTier),
            },
            weight with
            {
                Progress = weight.Progress + Share(partName, DisplayType.Weight, newTier),
            }
        );
    }

    public float GetAddedPowerForTier(string partName, int tier) =>
        GetAddedValueForTier(_upgradeDisplayValues.Power, partName, DisplayType.Power, tier);

    public float GetAddedTorqueForTier(string partName, int tier) =>
        GetAddedValueForTier(_upgradeDisplayValues.Torque, partName, DisplayType.Torque, tier);

    public float GetAddedWeightForTier(string partName, int tier) =>
        GetAddedValueForTier(_upgradeDisplayValues.Weight, partName, DisplayType.Weight, tier);

    public CarPart? GetPart(string name) => _currentEngine?.EngineUpgrades.FirstOrDefault(part => part.MainCategory == name);

    /// <summary>As the player will see it: in whole numbers.</summary>
    private float GetAddedValueForTier(UpgradableStat stat, string partName, DisplayType type, int tier) =>
        GetPart(partName) is null
            ? 0
            : MathF.Truncate(stat.EvaluateAt(stat.Progress + Share(partName, type, tier))) - MathF.Truncate(stat.CurrentValue);

    private float Share(string partName, DisplayType type, int tier) =>
        displayValuesConfiguration.GetDisplayPercentage(partName, type, tier, _currentEngine!.IsElectric);
}

public readonly record struct UpgradeDisplayValues(UpgradableStat Power, UpgradableStat Torque, UpgradableStat Weight);

/// <param name="Progress">0 stock, 1 with all tiers of all parts.</param>
public readonly record struct UpgradableStat(float Start, float Max, float Progress)
{
    public float CurrentValue => EvaluateAt(Progress);

    /// <summary>As the player reads it, the same everywhere.</summary>
    public int Shown => (int)CurrentValue;

    public float Difference => Max - Start;

    public float EvaluateAt(float progress) => Start + (Max - Start) * progress;
}
