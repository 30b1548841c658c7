namespace Movaria.Game.Cars.Performance;

public enum CarSetupType
{
    Combustion,
    Electric,
}

/// <summary>A way to drive a car: the engines for it, the one that is installed, and the parts of the body.</summary>
public abstract class CarSetup(IReadOnlyList<CarPart> installedCarParts, IReadOnlyList<CarEngine> availableEngines)
{
    public abstract CarSetupType SetupType { get; }

    public IReadOnlyList<CarPart> InstalledCarParts => installedCarParts;

    public IReadOnlyList<CarEngine> AvailableEngines => availableEngines;

    public CarEngine InstalledEngine { get; private set; } = availableEngines[0];

    public IEnumerable<CarPart> AllParts => availableEngines.SelectMany(engine => engine.EngineUpgrades).Concat(installedCarParts);

    public void EquipNewEngine(CarEngine engine) => InstalledEngine = engine;

    public IReadOnlyList<(string Part, float Percent)> GetInstalledCarPartsPercent(int index) =>
        [.. installedCarParts.Select(part => (part.ObjectName, part.GetPercentModifier(index)))];

    public IReadOnlyList<(string Part, float Percent)> GetInstalledCarPartsMaxPercent() =>
        [.. installedCarParts.Select(part => (part.ObjectName, part.GetMaxPercentModifier()))];

    public IReadOnlyList<(string Part, float Percent)> GetInstalledCarPartsMaxTorque() =>
        [.. installedCarParts.Select(part => (part.ObjectName, part.GetMaxTorqueModifier()))];

    /// <summary>By names: what the record doesn't know stays as it is, and what the car doesn't know is left out.</summary>
    public void ApplyData(SaveCarSetup data)
    {
        ApplyTiers(installedCarParts, data.CarParts?.Select(saved => (saved?.Name, saved?.CurrentTierIndex ?? 0)), name => $"Part {name} not found!");
        foreach (var engine in availableEngines)
        {
            if (data.Engines?.Find(saved => saved?.Name == engine.Name) is not { } known)
                continue;
            engine.ApplyData(known);
            if (engine.Equipped)
                InstalledEngine = engine;
        }
    }

    internal static void ApplyTiers(IEnumerable<CarPart> parts, IEnumerable<(string? Name, int Tier)>? saved, Func<string, string> warning)
    {
        var tiers = (saved ?? []).ToList();
        foreach (var part in parts)
        {
            int known = tiers.FindIndex(entry => entry.Name == part.MainCategory);
            if (known >= 0)
                part.SetTier(tiers[known].Tier);
            else
                GameHost.Current.Log.Warning(warning(part.MainCategory));
        }
    }
}

public sealed class CombustionSetup(IReadOnlyList<CarPart> installedCarParts, IReadOnlyList<CarEngine> availableEngines)
    : CarSetup(installedCarParts, availableEngines)
{
    public override CarSetupType SetupType => CarSetupType.Combustion;

    public void SwapEngine(string engineName) => EquipNewEngine(AvailableEngines.First(engine => engine.Name == engineName));
}

public sealed class ElectricSetup(IReadOnlyList<CarPart> installedCarParts, IReadOnlyList<CarEngine> availableEngines)
    : CarSetup(installedCarParts, availableEngines)
{
    public override CarSetupType SetupType => CarSetupType.Electric;
}
