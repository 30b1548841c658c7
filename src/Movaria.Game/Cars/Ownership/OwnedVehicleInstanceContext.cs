using Movaria.Game.Driving;

namespace Movaria.Game.Cars.Ownership;

/// <summary>A part of a car whose saves depend on which car it is.</summary>
public interface IOwnedVehicleContextHandler : IComponent
{
    void OnOwnedVehicleInstanceContextAttached(OwnedVehicleInstanceContext context);
}

/// <summary>Marks a spawned car with its identity and the keys of its saves.</summary>
public sealed class OwnedVehicleInstanceContext : Component, ICarSaveKeys
{
    private SelectedCarContext _car = new();

    public string? InstanceId => _car.instanceId;
    public string? BaseCarId => _car.baseCarId;
    public string? VariationId => _car.variationId;
    public bool IsCustomInstance => _car.isCustomInstance;
    public bool BodyKitLocked => _car.bodyKitLocked;

    /// <summary>Attach it while the car is furnished, before it wakes: its looks are then set up only once.</summary>
    public static OwnedVehicleInstanceContext? AttachOrUpdate(SceneObject? vehicleRoot, SelectedCarContext? selectedContext)
    {
        if (vehicleRoot.Alive is not { } root || selectedContext is null)
            return null;

        var context = root.Get<OwnedVehicleInstanceContext>() ?? root.Add(new OwnedVehicleInstanceContext());
        context._car = selectedContext.WithKeys();
        root.Broadcast<IOwnedVehicleContextHandler>(part => part.OnOwnedVehicleInstanceContextAttached(context));
        return context;
    }

    /// <summary>The keys of any car, by one of its parts. A car that carries no identity has those of the catalogue's.</summary>
    public static ICarSaveKeys KeysOf(SceneObject part)
    {
        if (part.GetInParents<OwnedVehicleInstanceContext>() is { } context)
            return context;

        var looks = part.GetInParents<CarLooks>();
        return new SelectedCarContext { baseCarId = looks?.VehicleId, variationId = looks?.VariationId };
    }

    public string? GetTuningKey() => _car.GetTuningKey();

    public string? GetPerformanceKey() => _car.GetPerformanceKey();

    public string? GetSuspensionKey() => _car.GetSuspensionKey();

    public string? GetLiveryProjectId() => _car.GetLiveryProjectId();

    public string? GetFactoryVariationKey() => _car.GetFactoryVariationKey();

    public string? GetPartsKey() => _car.GetPartsKey();
}
