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

        var keys = vehicleContext as ICarSaveKeys ?? new SelectedCarContext { baseCarId = baseCarId };
        var factory =
            vehicleContext?.Object.Get<BaseCustomizableVehicle>() is not null && !string.IsNullOrWhiteSpace(baseCarId)
                ? looks.GetFactoryTuningData(baseCarId)
                : null;
        var ids = CustomizationPrices.Extract(
            baseCarId,
            factoryVariationId: baseCarId,
            vehicleContext?.VariationId,
            looks.GetTuningPreset(keys.GetTuningKey()),
            factory,
            // This record belongs to the catalogue's car. A copy of it has one of its own.
            vehicleContext is { IsCustomInstance: true }
                ? null
                : saves.GetDataHandler<TuningDataHandler>().GetSelectedBodyKit(baseCarId ?? ""),
            keys.GetLiveryProjectId() is { } project && liveries.TryLoadJson(project, out string? livery) ? livery : null,
            saves.GetData<CarsPerformanceData>().Data.GetValueOrDefault(keys.GetPerformanceKey() ?? ""),
            log,
            factory is null ? null : factoryLiveries.Find(baseCarId!)
        );
        string comparison = $"Factory comparison {(factory is null ? "unavailable" : "available")}";
        return [Skipped("TuningKey", keys.GetTuningKey() ?? "<none>", comparison), .. ids.Select(candidate => PriceOf(candidate, economyManager))];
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
