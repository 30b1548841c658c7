/*
 * Turns a saved car record into the price ids of what was bought for it. Extract takes the setups
 * of the installed type and yields, for each, the tiers of its car parts, then each installed
 * engine's own id followed by the tiers of that engine's upgrades. Engine and part names pass
 * through the two Normalize methods first, so that different spellings lead to one id. Extract is
 * lazy: the record is read while the caller enumerates, and an id that occurs twice is yielded
 * twice.
 */
using System.Globalization;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Performance;

namespace Movaria.Game.Garage.Resale;

/// <summary>
/// Finds from a car's saved record under which ids its engine and the tiers of its parts were bought. Older records spell
/// some names in other ways.
/// </summary>
public static class PerformancePrices
{
    private const string EnginePrefix = "ENGINE_",
        TitleEnding = "_Main_Title";

    internal static IEnumerable<string> Extract(string? baseCarId, PerformanceData? performanceData)
    {
        var record = performanceData?.PerformanceSaveData?.CarPerformanceContainer;
        // Without a record the list is empty, so the filter never runs and record! is never
        // reached as null.
        foreach (var setup in (record?.CarSetups ?? []).Where(setup => setup?.SetupType == record!.InstalledSetupType))
        {
            string installed = string.IsNullOrWhiteSpace(setup.InstalledEngineName) ? CarEngine.Default : setup.InstalledEngineName;
            foreach (
                string id in (setup.CarParts ?? []).SelectMany(part =>
                    BuildPurchasedTierIds(baseCarId, installed, part?.Name, part?.CurrentTierIndex ?? 0)
                )
            )
                yield return id;
            foreach (var engine in (setup.Engines ?? []).Where(engine => IsInstalledEngine(engine, installed)))
            {
                // The car's own engine gives null here and so no id, yet the tiers of its upgrades
                // are still yielded below.
                if (ResolveEnginePurchasePriceId(engine.Name) is { } bought)
                    yield return bought;
                foreach (
                    string id in (engine.EngineUpgrades ?? []).SelectMany(part =>
                        BuildPurchasedTierIds(baseCarId, engine.Name, part?.UpgradeName, part?.CurrentTierIndex ?? 0)
                    )
                )
                    yield return id;
            }
        }
    }

    /// <summary>All tiers up to the one that the part has now. Those of the car's own engine are priced by the car.</summary>
    public static IEnumerable<string> BuildPurchasedTierIds(string? baseCarId, string? engineName, string? partName, int currentTierIndex)
    {
        // The range starts at 0 and leaves out the current index itself: index 2 gives Tier_0 and
        // Tier_1, while 0 or less gives nothing. Tiers of the car's own engine start with the
        // car's id, those of a bought engine only with the engine's name.
        string engine = NormalizePerformanceEnginePriceName(engineName);
        string owner = engine == CarEngine.Default ? $"{baseCarId}_{engine}" : engine;
        return NormalizePerformancePartPriceName(partName) is { } part
            ? Enumerable
                .Range(0, Math.Max(0, currentTierIndex))
                .Select(tier => string.Create(CultureInfo.InvariantCulture, $"{owner}_{part}_Tier_{tier}"))
            : [];
    }

    /// <summary>Null for the car's own engine, which nobody buys.</summary>
    public static string? ResolveEnginePurchasePriceId(string? name) =>
        NormalizePerformanceEnginePriceName(name) is var normalized && normalized != CarEngine.Default ? normalized : null;

    /// <summary>
    /// Blank names count as the car's own engine. Otherwise underscores go and the prefix gets one
    /// spelling, while the rest keeps its casing: " engine_V8_Turbo " becomes "EngineV8Turbo".
    /// </summary>
    internal static string NormalizePerformanceEnginePriceName(string? name)
    {
        string trimmed = name?.Trim() ?? "";
        return trimmed == "" || Is(trimmed, CarEngine.Default) ? CarEngine.Default
            : Is(trimmed, "Electric_Engine") || Is(trimmed, "ElectricalEngine") ? "ElectricEngine"
            : trimmed.StartsWith(EnginePrefix, StringComparison.OrdinalIgnoreCase)
                ? "Engine" + trimmed[EnginePrefix.Length..].Replace("_", "", StringComparison.Ordinal)
            : trimmed.Replace("_", "", StringComparison.Ordinal);
    }

    private static string? NormalizePerformancePartPriceName(string? name)
    {
        if (string.IsNullOrWhiteSpace(name))
            return null;

        string trimmed = name.Trim();
        // The ending has to go before the comparison below, so that "Pistons_Main_Title" is cut to
        // "Pistons" and then becomes "Engine".
        if (trimmed.EndsWith(TitleEnding, StringComparison.OrdinalIgnoreCase))
            trimmed = trimmed[..^TitleEnding.Length];
        return Is(trimmed, "PISTONS") || Is(trimmed, "ElectricalEngine") ? "Engine" : trimmed;
    }

    /// <summary>
    /// An owned engine counts if it is marked as equipped or if its normalized name is that of the
    /// installed one. When the car's own engine is installed, the second test can't succeed and
    /// only the mark decides.
    /// </summary>
    private static bool IsInstalledEngine(SaveEngine? engine, string installedEngineName) =>
        engine is { Owned: true }
        && !string.IsNullOrWhiteSpace(engine.Name)
        && (
            engine.Equipped
            || (ResolveEnginePurchasePriceId(installedEngineName) is { } installed && installed == NormalizePerformanceEnginePriceName(engine.Name))
        );

    private static bool Is(string name, string other) => name.Equals(other, StringComparison.OrdinalIgnoreCase);
}
