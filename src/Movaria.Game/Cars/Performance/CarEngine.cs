using Movaria.Physics.Vehicles.Specs;

namespace Movaria.Game.Cars.Performance;

public enum ForcedInductionSystem
{
    Supercharger,
    Turbocharger,
    NotApplicable,
}

/// <summary>An engine that a car has or can get, with the parts that have been bought for it.</summary>
public sealed class CarEngine(string name, BaseCarValues baseCarValues, IReadOnlyList<EnginePart> engineUpgrades)
{
    public const string Default = "Default";

    /// <summary>
    /// The engine's id in the records. For all but the car's own engine it is also the id of its price and its sound, and
    /// the key of its name.
    /// </summary>
    public string Name => name;

    /// <summary>The key of what the garage says about it.</summary>
    public string Description => name + "_Text";

    /// <summary>It came with the car, and is never sold.</summary>
    public bool IsDefault => name == Default;

    public bool Owned { get; set; }

    public bool Equipped { get; set; }

    /// <summary>Null for the one that the car was built with.</summary>
    public EngineSpec? Spec { get; init; }

    public bool IsElectric => Spec?.IsElectric == true;

    public ForcedInductionSystem ForcedInduction { get; init; } = ForcedInductionSystem.NotApplicable;

    public IReadOnlyList<EnginePart> EngineUpgrades => engineUpgrades;

    /// <summary>The car with this engine, before any part is bought.</summary>
    public BaseCarValues BaseCarValues => baseCarValues;

    /// <summary>With all parts.</summary>
    public BaseCarValues Current { get; internal set; }

    /// <summary>Every part has its last tier.</summary>
    public bool IsFullyUpgraded => engineUpgrades.All(part => part.IsMaxedOut);

    public IReadOnlyList<(string Part, float Percent)> GetInstalledEnginePartsPercent(int index) =>
        [.. engineUpgrades.Select(part => (part.ObjectName, part.GetPercentModifier(index)))];

    public IReadOnlyList<(string Part, float Percent)> GetMaxInstalledEnginePartsPercent() =>
        [.. engineUpgrades.Select(part => (part.ObjectName, part.GetMaxPercentModifier()))];

    public IReadOnlyList<(string Part, float Percent)> GetMaxInstalledEnginePartsTorque() =>
        [.. engineUpgrades.Select(part => (part.ObjectName, part.GetMaxTorqueModifier()))];

    public void ApplyData(SaveEngine data)
    {
        // The car's own engine can't get lost, and none runs that nobody has paid for.
        Owned = data.Owned || IsDefault;
        Equipped = data.Equipped && Owned;
        Current = new BaseCarValues(data.EnginePowerKW, data.EngineTorque, data.EngineWeight);
        CarSetup.ApplyTiers(engineUpgrades, data.EngineUpgrades?.Select(saved => (saved?.UpgradeName, saved?.CurrentTierIndex ?? 0)), part =>
            $"Engine part {part} was not found!"
        );
    }
}
