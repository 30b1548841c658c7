/*
 * Tries on, selects and buys body kits within the flow of BaseTuningState. A selected variation is
 * shown on the car at once, and _kept holds the one to return to on exit. Once the base class has
 * kept and saved a kit, OnKept has the stand renew the car.
 */
using Movaria.Game.Audio;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Saving;

namespace Movaria.Game.Looks.Customize.States;

/// <summary>A kit is tried on the car that stands there; the one that is kept is spawned anew.</summary>
public sealed class BodyKitState(TuningStateContext context) : BaseTuningState(context, AnchorNames.BODY_KITS_ANCHOR)
{
    /// <summary>
    /// Begins as what the car wears when the state is created; only Keep changes it.
    /// </summary>
    private CarVariation _kept = context.Vehicle.Variation;

    protected override AudioElementID Sound => AudioElementID.UI_Buy;

    /// <summary>
    /// Anything that is not a kit counts as owned. A kit may be recorded as a car or as a part of
    /// its base car.
    /// </summary>
    public static bool IsOwned(string variation) =>
        !CarsManager.IsBodyKit(variation)
        || InventoryManager.Instance.HasCar(variation)
        || InventoryManager.Instance.HasCarPart(CarsManager.GetCarIdFromBodyKit(variation), variation);

    public override void OnStateEnter() => Subscribe(Topics.Customization.CAR_VARIATION_SELECTED, OnVariationSelected);

    public override void OnStateExit()
    {
        base.OnStateExit();
        Vehicle.Alive?.ShowVariation(_kept);
    }

    protected override bool CanKeep() => base.CanKeep() && LockedBodykitRules.CanBuyBodyKit(OwnedCarInstanceResolver.Instance.ResolveSelectedCar());

    protected override void OnBuySuccess(string itemId)
    {
        base.OnBuySuccess(itemId);
        InventoryManager.Instance.AddCarToInventory(itemId);
    }

    protected override void Keep(string itemId)
    {
        // The kit is already on the car from trying it on, so leaving the state now puts this one
        // back.
        _kept = Vehicle.Variation;
        PersistentDataManager.Instance.GetDataHandler<TuningDataHandler>().SetSelectedBodyKit(Vehicle.VehicleId, itemId);
    }

    /// <summary>Changing into a kit that one has is no event: nothing sounds, and nothing counts it.</summary>
    protected override void AnnounceSelection(string itemId) { }

    protected override void OnKept(string itemId)
    {
        Publish(Topics.Customization.CAR_HAS_BODY_KIT, CarsManager.IsBodyKit(itemId));
        Renew().Forget();
    }

    private async Task Renew()
    {
        // Waiting here lets listeners hear of the engine only after the renewal; without a stand
        // the message goes out directly.
        if (GameHost.Current.World.Find<ICarStand>() is { } stand)
            await stand.Renew();
        Publish(Topics.Performance.ENGINE_REFRESHED);
    }

    private void OnVariationSelected(string variation)
    {
        // The variation must be known to CarsManager. It is shown before the offer, because Keep
        // later reads it from the vehicle.
        Vehicle.ShowVariation(CarsManager.Instance.GetVariation(variation)!);
        if (CarsManager.Instance.IsVariationSelected(variation))
            OfferNothing();
        else
            Offer(variation, IsOwned(variation));
    }
}
