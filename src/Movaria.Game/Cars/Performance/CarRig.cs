using Movaria.Cars;
using Movaria.Cars.Design;

namespace Movaria.Game.Cars.Performance;

/// <summary>All that one car can be driven by, what has been bought for it, and what it can do with that.</summary>
public sealed class CarRig
{
    public CarRig(CarDesign design, PerformanceTable table)
    {
        CarId = design.Id;
        CanSwapEngine = design.Category is not ("truck" or "bus");
        var stock = new BaseCarValues(design.Data.Power, design.Data.Torque, design.Data.Weight);
        var own = new CarEngine(CarEngine.Default, stock, PartsOf(table.EngineParts)) { Owned = true, Equipped = true };
        CarEngine[] swaps = CanSwapEngine ? [.. table.Engines.Select(EngineOf)] : [];
        AvailableSetups =
        [
            new CombustionSetup(BodyParts(), [own, .. swaps.Where(engine => !engine.IsElectric)]),
            .. swaps.Any(engine => engine.IsElectric)
                ? [new ElectricSetup(BodyParts(), [.. swaps.Where(engine => engine.IsElectric)])]
                : (CarSetup[])[],
        ];
        InstalledCarSetup = AvailableSetups[0];
        OriginalCarValues = ApplyCarUpgrades();

        CarEngine EngineOf(SwapEngine engine) =>
            new(
                engine.Name,
                new BaseCarValues(DrivingFigures.PeakPower(engine.Engine), engine.Engine.Torque.Max(point => point[1]), stock.Weight + engine.Weight),
                PartsOf(engine.Engine.IsElectric ? table.ElectricParts : table.EngineParts)
            )
            {
                Spec = engine.Engine,
                ForcedInduction = engine.ForcedInduction,
            };

        EnginePart[] PartsOf(PartLine[] lines) => [.. lines.Select(line => new EnginePart(line.Name, TiersOf(line)))];

        CarPart[] BodyParts() => [.. table.CarParts.Select(line => new CarPart(line.Name, TiersOf(line)))];

        PerformanceCollection[] TiersOf(PartLine line) =>
            [
                .. table.TierWeights.Select(
                    (_, tier) =>
                    {
                        float share = table.TierWeights.Take(tier + 1).Sum() / table.TierWeights.Sum();
                        return new PerformanceCollection(
                            $"Tier_{tier + 1}_Title",
                            $"{line.Name.Replace("_Main_Title", "", StringComparison.Ordinal)}_Tier_{tier + 1}",
                            line.Power * share,
                            line.Weight * share,
                            line.Torque * share
                        );
                    }
                ),
            ];
    }

    public string CarId { get; }

    public IReadOnlyList<CarSetup> AvailableSetups { get; }

    public CarSetup InstalledCarSetup { get; private set; }

    public CarSetupType SelectedSetupType => InstalledCarSetup.SetupType;

    public CarEngine InstalledEngine => InstalledCarSetup.InstalledEngine;

    public EngineOption Installed => new(InstalledCarSetup, InstalledEngine);

    /// <summary>The parts of the installed engine, followed by those of the body.</summary>
    public IEnumerable<CarPart> InstalledParts => [.. InstalledEngine.EngineUpgrades, .. InstalledCarSetup.InstalledCarParts];

    /// <summary>Lorries and buses keep theirs.</summary>
    public bool CanSwapEngine { get; }

    /// <summary>As it left the factory.</summary>
    public BaseCarValues OriginalCarValues { get; }

    /// <summary>With all that is installed.</summary>
    public BaseCarValues CurrentCarValues { get; private set; }

    /// <summary>How many times stronger than built the installed engine is, for the physics.</summary>
    public float PowerFactor => CurrentCarValues.PowerInKW / InstalledEngine.BaseCarValues.PowerInKW;

    /// <summary>The horsepower that the game speaks of.</summary>
    public int ShownHorsePower => Installed.Figures().Power;

    public IEnumerable<EngineOption> Engines =>
        AvailableSetups.SelectMany(setup => setup.AvailableEngines.Select(engine => new EngineOption(setup, engine)));

    /// <summary>What the next tier of a part costs. The parts of the car's own engine are priced by the car, others by their engine.</summary>
    public string PriceIdOf(CarEngine engine, CarPart part, int boughtTiers) =>
        engine.IsDefault
            ? $"{CarId}_{CarEngine.Default}_{part.ObjectName}_Tier_{boughtTiers}"
            : $"{engine.Name}_{part.ObjectName}_Tier_{boughtTiers}";

    /// <summary>Whatever a record says, the car ends up with an engine that the player owns, and tiers that exist.</summary>
    public void ApplyData(SaveCarPerformanceContainer? record)
    {
        foreach (var setup in AvailableSetups)
        {
            if (record?.CarSetups?.Find(saved => saved?.SetupType == setup.SetupType) is { } known)
                setup.ApplyData(known);
        }

        if (record is null || !ChangeSetup(record.InstalledSetupType) || !InstalledEngine.Owned)
            InstalledCarSetup = AvailableSetups[0];
        foreach (var (_, engine) in Engines)
            engine.Equipped = engine == InstalledEngine;
    }

    /// <summary>False if the car has no such setup; it then keeps its own.</summary>
    public bool ChangeSetup(CarSetupType carSetup)
    {
        if (AvailableSetups.FirstOrDefault(setup => setup.SetupType == carSetup) is not { } wanted)
        {
            GameHost.Current.Log.Info("The selected setup is not loaded");
            return false;
        }

        InstalledCarSetup = wanted;
        return true;
    }

    /// <summary>Takes out the one that was in, whatever its kind.</summary>
    public void Equip(CarEngine engine)
    {
        InstalledCarSetup = AvailableSetups.First(setup => setup.AvailableEngines.Contains(engine));
        InstalledCarSetup.EquipNewEngine(engine);
        foreach (var (_, other) in Engines)
            other.Equipped = other == engine;
    }

    public void UpgradeEngineToMax()
    {
        foreach (var part in InstalledEngine.EngineUpgrades.Where(part => !part.IsMaxedOut))
            part.Upgrade(part.MaxTier - part.CurrentTierIndex);
    }

    /// <summary>What <see cref="ApplyData"/> takes.</summary>
    public CarPerformanceSaveData ToRecord()
    {
        var record = new CarPerformanceSaveData(AvailableSetups);
        record.CarPerformanceContainer.InstalledSetupType = SelectedSetupType;
        return record;
    }

    /// <summary>Computes anew what the car can do.</summary>
    public BaseCarValues ApplyCarUpgrades()
    {
        foreach (var (_, engine) in Engines.Where(pair => pair.Engine.Current.PowerInKW == 0))
            engine.Current = engine.BaseCarValues;

        return InstalledEngine.Current = CurrentCarValues = Installed.Values();
    }

    /// <summary>Per cent of its stock power that the installed engine's parts add once this one has its next tier.</summary>
    public float GetNextPowerUpgradePercent(CarPart carPart) => NextPercent(carPart, tier => tier.PowerPercentModifier);

    public float GetNextTorqueUpgradePercent(CarPart carPart) => NextPercent(carPart, tier => tier.TorqueModifier);

    /// <summary>Takes a value from the range a1 to a2 to the same place between b1 and b2, or as far beyond.</summary>
    public static float Remap(float s, float a1, float a2, float b1, float b2) => (s - a1) * (b2 - b1) / (a2 - a1) + b1;

    /// <summary>What the car could have with all parts, in kW.</summary>
    public float GetLocalMaxHorsePower() => Raised(CurrentCarValues.PowerInKW, part => part.GetMaxPercentModifier());

    public float GetLocalMaxTorque() => Raised(CurrentCarValues.Torque, part => part.GetMaxTorqueModifier());

    private float NextPercent(CarPart carPart, Func<PerformanceCollection, float> modifier) =>
        InstalledEngine.EngineUpgrades.Sum(part =>
            part == carPart ? modifier(part.DataCollection[part.CurrentTierIndex])
            : part.Tier is { } tier ? modifier(tier)
            : 0
        );

    private float Raised(float value, Func<CarPart, float> percent) =>
        value + value * Engines.Max(pair => pair.Engine.EngineUpgrades.Sum(percent) + pair.Setup.InstalledCarParts.Sum(percent)) / 100;
}

/// <summary>An engine with the setup that it belongs to.</summary>
public readonly record struct EngineOption(CarSetup Setup, CarEngine Engine)
{
    /// <summary>What the car has with this engine, and with all parts that have been bought for it and for the body.</summary>
    /// <param name="next">A part that counts as if its next tier had been bought.</param>
    public BaseCarValues Values(CarPart? next = null)
    {
        var stock = Engine.BaseCarValues;
        var values = stock;
        foreach (var part in Engine.EngineUpgrades.Concat(Setup.InstalledCarParts))
        {
            if ((part == next ? part.NextTier : part.Tier) is { } tier)
                values = new BaseCarValues(
                    values.PowerInKW + tier.PowerPercentModifier * stock.PowerInKW / 100,
                    values.Torque + tier.TorqueModifier * stock.Torque / 100,
                    values.Weight - tier.WeightModifier
                );
        }

        return values;
    }

    /// <inheritdoc cref="Values"/>
    public CarFigures Figures(CarPart? next = null) => CarFigures.Of(Values(next));

    /// <summary>The most that it can ever have: power and torque with all parts, and the weight without any.</summary>
    public CarFigures MostFigures()
    {
        var (stock, parts) = (Engine.BaseCarValues, Engine.EngineUpgrades.Concat(Setup.InstalledCarParts).ToList());
        return CarFigures.Of(
            stock with
            {
                PowerInKW = stock.PowerInKW * (1 + parts.Sum(part => part.GetMaxPercentModifier()) / 100),
                Torque = stock.Torque * (1 + parts.Sum(part => part.GetMaxTorqueModifier()) / 100),
            }
        );
    }
}
