using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Livery;
using Movaria.Game.Looks;
using Movaria.Game.Saving;
using static Movaria.Game.Garage.Resale.MultiplayerCarSalePriceCandidate;

namespace Movaria.Game.Garage.Resale;

/// <summary>
/// Lists what the player has put into one of his cars beyond its price: parts, paint, kit, plate, livery and upgrades.
/// What the car had from the factory is named as well, but has no price. It only reads.
/// </summary>
public sealed class MultiplayerCarSaleCustomizationPriceCollector(
    PersistentDataManager saves,
    VehicleTuningController looks,
    LiveryPersistence liveries,
    FactoryLiveries factoryLiveries,
    Log log
)
{
    /// <param name="vehicleContext">The car as it stands there. Without it nothing can be compared with the factory's look.</param>
    public MultiplayerCarSalePriceCandidate[] CollectPriceCandidates(
        string? baseCarId,
        OwnedVehicleInstanceContext? vehicleContext,
        GameEconomyManager? economyManager
    )
    {
        if (economyManager is null)
            return [];

        string? key = ResolveTuningLookupKey(baseCarId, vehicleContext);
        var factory =
            vehicleContext?.Object.Get<BaseCustomizableVehicle>() is not null && !string.IsNullOrWhiteSpace(baseCarId)
                ? looks.GetFactoryTuningData(baseCarId)
                : null;
        var ids = CustomizationPrices.Extract(
            baseCarId,
            factoryVariationId: baseCarId,
            vehicleContext?.VariationId,
            looks.GetTuningPreset(key),
            factory,
            // This record belongs to the catalogue's car. A copy of it has one of its own.
            vehicleContext is { IsCustomInstance: true }
                ? null
                : saves.GetDataHandler<TuningDataHandler>().GetSelectedBodyKit(baseCarId ?? ""),
            LiveryOf(vehicleContext),
            saves.GetData<CarsPerformanceData>().Data.GetValueOrDefault(PerformancePersistenceKeyResolver.Resolve(baseCarId, vehicleContext) ?? ""),
            log,
            factory is null ? null : factoryLiveries.Find(baseCarId!)
        );
        string comparison = $"Factory comparison {(factory is null ? "unavailable" : "available")}";
        return [Skipped("TuningKey", key ?? "<none>", comparison), .. ids.Select(candidate => PriceOf(candidate, economyManager))];
    }

    private static string? ResolveTuningLookupKey(string? baseCarId, OwnedVehicleInstanceContext? vehicleContext) =>
        VisualTuningPersistenceKeyResolver.Resolve(
            string.IsNullOrWhiteSpace(baseCarId) ? null : VisualTuningPersistenceKeyResolver.PresetIdOf(baseCarId),
            vehicleContext
        );

    /// <summary>A car of the catalogue keeps its livery under an id that only the car itself knows.</summary>
    private string? LiveryOf(OwnedVehicleInstanceContext? vehicleContext)
    {
        string? project = CustomCarInstanceIdGenerator.FirstNonEmpty(
            vehicleContext?.GetLiveryProjectId(),
            vehicleContext?.Object.Get<LiveryTarget>()?.GetResolvedPersistentProjectId()
        );
        return project is not null && liveries.TryLoadJson(project, out string? json) ? json : null;
    }

    private static MultiplayerCarSalePriceCandidate PriceOf(in MultiplayerCarSalePriceCandidate candidate, GameEconomyManager economy)
    {
        if (!candidate.HasPriceData)
            return candidate;
        if (string.IsNullOrWhiteSpace(candidate.Id))
            return Skipped(candidate.Source, "<empty>", "Empty price id");

        var price = economy.GetPriceData(candidate.Id);
        return Priced(candidate.Source, candidate.Id, price.CurrencyType, price.Price);
    }
}
