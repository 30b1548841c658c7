using Movaria.Game.Progress;
using Movaria.Game.Saving;

namespace Movaria.Game.Cars.Ownership;

/// <summary>Reads from the records which car the player has selected.</summary>
public sealed class OwnedCarInstanceResolver(PersistentDataManager saves)
{
    public SelectedCarContext ResolveSelectedCar()
    {
        var progress = saves.GetDataHandler<ProgressDataHandler>().Data;
        if (saves.GetDataHandler<OwnedCarInstancesDataHandler>().TryGet(progress.selectedCarInstanceId, out var instance))
        {
            return new SelectedCarContext
            {
                baseCarId = instance.baseCarId,
                variationId = instance.lockedVariationId,
                instanceId = instance.instanceId,
                liveryProjectId = instance.liveryProjectId,
                isCustomInstance = true,
                bodyKitLocked = instance.bodyKitLocked,
            }.WithKeys();
        }

        // The copy may have been sold since it was selected.
        progress.selectedCarInstanceId = null;
        string car = progress.selectedCarName;
        string bodyKit = saves.GetDataHandler<TuningDataHandler>().GetSelectedBodyKit(car);
        return new SelectedCarContext { baseCarId = car, variationId = bodyKit.Length > 0 ? bodyKit : car }.WithKeys();
    }
}
