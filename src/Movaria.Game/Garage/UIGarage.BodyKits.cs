using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Looks;

namespace Movaria.Game.Garage;

// Trying body kits on the browsed car.
public sealed partial class UIGarage
{
    public bool EquipedBodyKit => CarsManager.IsBodyKit(CurrentVehicleId);

    /// <summary>The stock car and its kits; of a custom copy with a locked kit only that one.</summary>
    private IReadOnlyList<CarVariation> VisibleVariations =>
        Catalogue.GetCarVariations(CurrentCar) is not { BodyKits.Count: > 0 } variations ? []
        : _currentGarageEntry.bodyKitLocked ? [Catalogue.GetVariation(CurrentVehicleId)!]
        : [variations.Stock, .. variations.BodyKits];

    /// <param name="variationId">The id of one of the browsed car's kits, or its own for the stock body.</param>
    public void SwitchToBodyKit(string variationId)
    {
        if (_currentGarageEntry.bodyKitLocked || variationId == CurrentVehicleId)
            return;
        if (!_currentGarageEntry.isCustomInstance && CarPurchase.IsOwned(variationId))
            _saves.GetDataHandler<TuningDataHandler>().SetSelectedBodyKit(CurrentCar, variationId);
        Show(variationId);
        ShowSelection();
    }

    /// <summary>A car that the player doesn't own always comes in its stock form.</summary>
    private string ResolveSpawnVariation(GarageCarEntry entry)
    {
        string? variation =
            entry.isCustomInstance || Inventory.HasCar(entry.baseCarId)
                ? _ownedCars.Resolve(entry.baseCarId, entry.instanceId).GetFactoryVariationKey()
                : null;
        return Catalogue.GetVariation(variation)?.CarName ?? entry.baseCarId;
    }

    /// <summary>The player's car keeps its look. A kit that has only been tried on was never selected, and just comes off.</summary>
    private void KeepLook()
    {
        // While another car is on its way, the one that stands here may wear a look that the records no longer have.
        if (OwnsCurrentVehicle && !Spawner.IsBusy)
            Spawner.ActiveCar.Alive?.Get<BaseCustomizableVehicle>()?.SaveCurrentTuningAsDefault(ignoreOwnedCarParts: true);
    }
}
