/*
 * Decides which car the garage shows and spawns it during loading. ResolveSelection collects the
 * player's records and passes them, with its lookups, to
 * ResolveOwnershipAwareGarageSpawnSelection, which makes the choice. BeginAhead and Run each
 * resolve the selection anew, so the first only announces an asset to the factory, and Run spawns
 * whatever is selected by then.
 */
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Driving;
using Movaria.Game.Livery;
using Movaria.Game.Loading;
using Movaria.Game.Saving;
using Movaria.Game.States;

namespace Movaria.Game.Garage;

/// <param name="VariationId">The car or body kit to show.</param>
/// <param name="SelectionKey">Which of the player's cars that is: an instance's id or a base car's.</param>
public readonly record struct GarageSpawnSelection(string VariationId, string SelectionKey);

/// <summary>Puts the selected car on the garage's stand. If that fails, the garage opens with an empty one.</summary>
internal sealed class LoadGarageCarStep : ILoadSceneStep
{
    /// <summary>
    /// In seconds. Reaching it ends only the waiting, not the spawning.
    /// </summary>
    private const float WaitLimit = 15;

    /// <summary>What the garage shows now, by the player's records.</summary>
    public static GarageSpawnSelection ResolveSelection() => ResolveSelection(ShouldRestrictInitialGarageSpawnToCars());

    public static GarageSpawnSelection ResolveSelection(bool restrictToCars)
    {
        var (saves, cars) = (PersistentDataManager.Instance, CarsManager.Instance);
        var context = OwnedCarInstanceResolver.Instance.ResolveSelectedCar();
        var selection = ResolveOwnershipAwareGarageSpawnSelection(
            context,
            cars.GetDefaultCarName(),
            restrictToCars,
            cars.GetGarageCars(),
            IsCarCategory,
            InventoryManager.Instance.HasCar,
            saves.GetDataHandler<TuningDataHandler>().GetSelectedBodyKit
        );
        // A custom copy, a body kit or a car put in by the restriction is returned as it is. The
        // fallback below sets both fields to one id, which would lose the key of a copy or of a
        // kit's base car.
        if (context.isCustomInstance || selection.VariationId != context.baseCarId)
            return selection;

        string shown = cars.GetGarageCarOrFallback(selection.VariationId);
        return new(shown, shown);
    }

    public static GarageSpawnSelection ResolveOwnershipAwareGarageSpawnSelection(
        SelectedCarContext? selectedContext,
        string defaultCarName,
        bool restrictToCars,
        IEnumerable<string> garageCarIds,
        Func<string, bool> isAllowedBaseCar,
        Func<string, bool> ownsBaseCar,
        Func<string, string> getSelectedBodyKit
    )
    {
        if (selectedContext is null)
            return new(defaultCarName, defaultCarName);

        // Only a known base car of the wrong kind is replaced. Without a base id the selection
        // takes the usual way below.
        if (
            restrictToCars
            && VehicleRequirementService.ResolveSelectedBaseCarId(selectedContext) is { Length: > 0 } chosen
            && !isAllowedBaseCar(chosen)
        )
        {
            // The first allowed car in the garage's order wins: of a, b and c, with b and c
            // allowed, a selected a gives b. If none is allowed, the default car is taken
            // unchecked.
            string car = garageCarIds.FirstOrDefault(isAllowedBaseCar, defaultCarName);
            // The key stays the base car's even when a kit is shown: an owned car C with kit K
            // gives (K, C), and one that isn't owned gives (C, C).
            return new(ownsBaseCar(car) && getSelectedBodyKit(car) is { Length: > 0 } kit ? kit : car, car);
        }

        // A car that is only looked at is shown plain.
        string? variation =
            selectedContext is { isCustomInstance: false, baseCarId: { Length: > 0 } plain } && !ownsBaseCar(plain)
                ? plain
                : selectedContext.GetFactoryVariationKey();
        // The instance's id goes before the base car's, so that a custom copy isn't taken for the
        // car it was made from.
        return new(
            variation ?? defaultCarName,
            CustomCarInstanceIdGenerator.FirstNonEmpty(selectedContext.instanceId, selectedContext.baseCarId) ?? defaultCarName
        );
    }

    /// <summary>
    /// Without a state manager there is no plan to match, so nothing is restricted.
    /// </summary>
    public static bool ShouldRestrictInitialGarageSpawnToCars() =>
        GameStateManager.InstanceOrNull?.Plan is { IsInModeSelection: true, VehicleType: VehicleType.Car };

    public static bool IsCarCategory(string vehicleId) => CarsManager.Instance.GetVehicleType(vehicleId) == VehicleType.Car;

    public void BeginAhead(LoadRun load)
    {
        if (CarsManager.Instance.GetVariation(ResolveSelection().VariationId) is { } car)
            load.Get<CarFactory>().Expect(car.Asset);
    }

    public async Task Run(LoadRun load)
    {
        if (GarageCarSpawner.InstanceOrNull is not { } spawner)
            return;

        // The task is watched and not awaited, so a spawn that fails or hangs doesn't stop the
        // loading: a failed task counts as completed too, and a hanging one runs into the limit. A
        // car without a livery target counts as dressed.
        var spawning = spawner.SpawnCar(ResolveSelection());
        spawning.Forget();
        // The loading screen doesn't open on a car whose livery is still being painted.
        if (
            !await Wait.Until(
                () => spawning.IsCompleted && spawner.ActiveCar.Alive?.Object.Get<LiveryTarget>() is not { IsDressed: false },
                WaitLimit,
                load.Cancel
            )
        )
            load.Log.Error($"The garage's car was not ready within {WaitLimit} s");
    }
}
