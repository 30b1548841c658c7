/*
 * Turns the payload of a sold car into a new custom instance among the player's own. Import checks
 * the payload, reads its JSON records through SoldCarReader, compares the outcome with what the
 * buyer was shown, and only then hands it to CustomCarInstanceImporter. Until then the records lie
 * under a temporary key in the same dictionaries that hold the player's cars, and leave them again
 * before Import returns. After a successful Import the caller goes on with either Keep or Undo for
 * the new instance.
 */
using Movaria.Cars.Design;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Livery;
using Movaria.Game.Looks;
using Movaria.Game.Multiplayer.CarSales.Ownership;
using Movaria.Game.Saving;
using static Movaria.Game.Cars.Ownership.CustomCarInstanceIdGenerator;

namespace Movaria.Game.Multiplayer.CarSales.Payload;

/// <summary>
/// Makes a bought car one of the player's own. It changes the records in memory and marks them; the caller takes the money, calls
/// <see cref="Keep"/> and has both written together, or calls <see cref="Undo"/>.
/// </summary>
internal sealed class MultiplayerVehiclePurchaseImportAdapter(
    PersistentDataManager saves,
    CarsDatabase catalogue,
    LiveryPersistence liveries,
    SoldCarReader reader,
    VehicleTuningController looks
)
{
    /// <summary>
    /// ValidatePayload compares for equality, so a lower number is refused just like a higher one.
    /// The payload's own default for schemaVersion has to match it.
    /// </summary>
    public const int SupportedSchemaVersion = 1;

    private const string Source = "MultiplayerPurchase";

    /// <param name="shown">The figures that the buyer has seen. He isn't given less.</param>
    /// <param name="offer">Tells what the car looked like.</param>
    public CustomCarInstanceImportResult Import(
        MultiplayerVehiclePurchasePayload? payload,
        CarSaleListingStatsSnapshot shown = default,
        SaleOffer? offer = null
    )
    {
        // This stands before everything else because the code below leans on it: both uses of the
        // variation and of the payload skip their null checks.
        if (ValidatePayload(payload) is { } fault)
            return CustomCarInstanceImportResult.Failed(fault);

        var (tuning, performance) = (saves.GetData<CarsTuningData>(), saves.GetData<CarsPerformanceData>());
        // Two keys are in play: id is what the finished car is called, staged is where its records
        // wait. The fresh Guid in staged keeps them apart from those of other cars and of another
        // import of the same transaction.
        string id = NewInstanceId(Source, payload!.baseCarId),
            staged = $"mp-purchase-staging-{Sanitize(FirstNonEmpty(payload.transactionId, "tx"))}-{Guid.NewGuid():N}";
        try
        {
            // ValidatePayload has made sure that this variation belongs to baseCarId, so car is
            // the design of that very car, and the variation adds the body kit, if any.
            var variation = catalogue.FindVariation(payload.lockedVariationId)!;
            var car = variation.Design;
            // The figures are worked out anew by putting the sent upgrades on a rig of this car.
            // Empty performanceJson gives the factory rig, so leaving the upgrades out fails here
            // if the buyer was shown better figures.
            if (shown.IsValid && CarSaleListingDisplayStatsResolver.Resolve(reader.Rig(payload.performanceJson, car)).IsWorseThan(shown))
                return CustomCarInstanceImportResult.Failed("The car is worse than the one on offer.");
            if (payload.visualTuningJson is { Length: > 0 } look)
                tuning.Data[staged] = reader.Look(look, id, car);
            // A payload without a look is judged as a car with factory parts, so it passes only if
            // the offer showed the same.
            var delivered = looks.Wearing(variation, tuning.Data.GetValueOrDefault(staged) ?? FactoryCarParts.GetData(car));
            // A null look or livery in the offer skips its own check. The livery is compared as
            // raw text, before the reader rewrites it, so even a different order of members in the
            // JSON is refused.
            if ((offer?.Look is { } seen && !AreAlike(seen, delivered)) || (offer?.Livery is { } worn && worn != payload.liveryJson))
                return CustomCarInstanceImportResult.Failed("The car doesn't look like the one on offer.");
            if (payload.performanceJson is { Length: > 0 } upgrades)
                performance.Data[staged] = reader.Upgrades(upgrades, id, car);
            if (payload.suspensionJson is { Length: > 0 } suspension)
                tuning.SuspensionStates[staged] = SoldCarReader.Suspension(suspension);
            // If there is no livery, or the reader makes nothing of it, this is null and the
            // snapshot names no source project.
            string? livery = payload.liveryJson is { Length: > 0 } drawn ? reader.Livery(drawn) : null;
            var result = CustomCarInstanceImporter.Import(
                new CustomCarInstanceImportRequest
                {
                    source = Source,
                    requestedInstanceId = id,
                    requestedLiveryProjectId = NewLiveryProjectId(id),
                    acquiredAt = payload.offeredAtUnixSeconds,
                },
                new CustomCarInstanceSnapshot
                {
                    baseCarId = payload.baseCarId,
                    lockedVariationId = payload.lockedVariationId,
                    // A name that somebody has typed would need the filter of the chat.
                    displayName = payload.baseCarId,
                    sourceTuningKey = staged,
                    sourcePerformanceKey = staged,
                    sourceSuspensionKey = staged,
                    sourceLiveryProjectId = livery is null ? null : staged,
                },
                saves.GetData<OwnedCarInstancesData>(),
                tuning,
                performance,
                (_, project) => liveries.SaveJson(project, livery!)
            );
            // Leaves before the records are marked as changed; the finally below still clears the
            // staged ones.
            if (!result.success)
                return result;

            saves.SaveData<OwnedCarInstancesData>();
            saves.SaveData<CarsTuningData>();
            saves.SaveData<CarsPerformanceData>();
            return result;
        }
        // Whatever another game has sent: the seller must hear that nothing was bought.
        catch (Exception exception)
        {
            return CustomCarInstanceImportResult.Failed($"Failed to import multiplayer purchase payload: {exception.Message}");
        }
        finally
        {
            // Runs on success, refusal and exception alike. Removing a key that was never staged
            // does nothing, so it needn't know how far the import came. On success the records are
            // already marked, but the caller writes them later, without these entries.
            tuning.Data.Remove(staged);
            tuning.SuspensionStates.Remove(staged);
            performance.Data.Remove(staged);
        }
    }

    /// <summary>The car stays, with all that is on it.</summary>
    public void Keep(OwnedCarInstanceData bought) => looks.KeepPartsOf(bought);

    /// <summary>The car could not be put into play: it never came.</summary>
    public void Undo(OwnedCarInstanceData bought)
    {
        // Takes the same way out as a sold copy, so looks, parts and upgrades go too. It throws if
        // the instance is no longer in the records, as on a second call.
        var car = new MultiplayerCarSaleVehicleIdentity(MultiplayerCarSaleVehicleKind.CustomInstance, bought.baseCarId, bought.instanceId);
        foreach (string project in MultiplayerCarSaleInventoryMutation.RemoveSoldVehicle(car, bought.liveryProjectId, saves))
            liveries.DeleteSave(project);
    }

    /// <returns>The first thing that is wrong, or null.</returns>
    public string? ValidatePayload(MultiplayerVehiclePurchasePayload? payload) =>
        payload is null ? "Missing multiplayer purchase payload."
        : payload.schemaVersion != SupportedSchemaVersion ? $"Unsupported multiplayer purchase payload schema '{payload.schemaVersion}'."
        : string.IsNullOrWhiteSpace(payload.transactionId) ? "Purchase payload transactionId is required."
        : string.IsNullOrEmpty(payload.baseCarId) ? "Purchase payload baseCarId is required."
        : string.IsNullOrEmpty(payload.lockedVariationId) ? "Purchase payload lockedVariationId is required."
        : catalogue.FindEntry(payload.baseCarId)?.CarName != payload.baseCarId ? $"Invalid base car '{payload.baseCarId}'."
        : catalogue.FindVariation(payload.lockedVariationId)?.Design.Id != payload.baseCarId ? $"Invalid variation '{payload.lockedVariationId}'."
        : null;

    /// <summary>
    /// The carbon parts count as a set: hood and wing equal wing and hood. The last comparison then
    /// borrows one side's list for both, so that only the other members of Parts can differ. Of the
    /// colours, just the first is compared.
    /// </summary>
    private static bool AreAlike(CarDesign one, CarDesign other) =>
        one.Id == other.Id
        && one.Colours[0] == other.Colours[0]
        && one.Parts.InCarbon.ToHashSet().SetEquals(other.Parts.InCarbon)
        && one.Parts == other.Parts with { InCarbon = one.Parts.InCarbon };
}
