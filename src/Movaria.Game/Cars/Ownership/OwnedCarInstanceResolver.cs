using Movaria.Game.Progress;
using Movaria.Game.Saving;

namespace Movaria.Game.Cars.Ownership;

/// <summary>Tells which car the player has selected, and for each of his cars under which keys its saves are kept. It only reads.</summary>
public sealed class OwnedCarInstanceResolver(PersistentDataManager saves)
{
    public static OwnedCarInstanceResolver Instance => GameHost.Current.Get<OwnedCarInstanceResolver>();

    public SelectedCarContext ResolveSelectedCar()
    {
        var progress = saves.GetDataHandler<ProgressDataHandler>();
        return Resolve(progress.GetSelectedCarName(), progress.GetSelectedCarInstanceId());
    }

    /// <param name="instanceId">That of a copy. If it has been sold since, the catalogue's car is meant.</param>
    public SelectedCarContext Resolve(string carId, string? instanceId)
    {
        if (saves.GetDataHandler<OwnedCarInstancesDataHandler>().TryGet(instanceId, out var instance))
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

        string bodyKit = saves.GetDataHandler<TuningDataHandler>().GetSelectedBodyKit(carId);
        return new SelectedCarContext { baseCarId = carId, variationId = bodyKit.Length > 0 ? bodyKit : carId }.WithKeys();
    }
}
