using Movaria.Cars.Design;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Looks.Parts;
using Movaria.Game.Saving;

namespace Movaria.Game.Looks;

/// <summary>
/// Changes and saves the looks of the player's car. Presets are read from the saved record each time, by the key
/// under which they are stored: there is no cache that a sale or an import could leave behind.
/// </summary>
public sealed class VehicleTuningController(
    CarPartRespository repository,
    PersistentDataManager saves,
    OwnedCarInstanceResolver ownedCars,
    CarsDatabase catalogue,
    Log log
)
{
    private BaseCustomizableVehicle? _currentVehicle;

    public CarPartRespository Repository => repository;

    /// <summary>The car that was set up last, as long as it exists.</summary>
    public BaseCustomizableVehicle? CurrentVehicle => _currentVehicle.Alive;

    /// <summary>Dresses it in its preset. A car of the player's that has none yet gets the factory's look as its first.</summary>
    public void SetCustomizableVehicle(BaseCustomizableVehicle vehicle)
    {
        _currentVehicle = vehicle;
        vehicle.ApplyTuningData(GetSavedTuningData(vehicle));
        if (!HasTuningPresetSaved() && InventoryManager.InstanceOrNull?.HasCar(vehicle.VehicleId) == true)
            SaveCurrentTuningAsDefault(ignoreOwnedCarParts: true);
    }

    /// <summary>A look that is only lent, as for a test drive; nothing is saved.</summary>
    public void SetupAltTuning(BaseCustomizableVehicle vehicle, CarPartCollection collection, CarPaintData? paint)
    {
        _currentVehicle = vehicle;
        vehicle.InstallCarPartCollection(collection.GetCarParts());
        vehicle.VehiclePaintController.Setup(paint);
    }

    public CarPartData? InstallPart(string partId)
    {
        var part = repository.GetPartById(partId);
        if (part is null)
            log.Warning($"Part of id {partId} couldn't be found in the car part repository");
        else
            CurrentVehicle?.InstallPart(part.Data);
        return part;
    }

    public void UninstallPart(string partId) => CurrentVehicle?.UninstallPart(partId);

    public TuningData? GetTuningPreset(string? presetId) =>
        saves.GetDataHandler<TuningDataHandler>().GetCarsTuningData().Data.GetValueOrDefault(presetId ?? "");

    public bool HasTuningPresetSaved() => GetTuningPreset(CurrentVehicle?.GetTuningPresetId()) is not null;

    public TuningData GetFactoryTuningData(string vehicleId) =>
        catalogue.FindVariation(vehicleId) is { } car ? FactoryCarParts.GetData(car.Design) : new TuningData(vehicleId);

    /// <summary>Its preset, or else the factory's look.</summary>
    public TuningData GetSavedTuningData(BaseCustomizableVehicle vehicle) =>
        GetTuningPreset(vehicle.GetTuningPresetId()) ?? GetFactoryTuningData(vehicle.VehicleId);

    /// <summary>What a car is built with to wear a look. Parts that it doesn't accept are left out.</summary>
    public PartChoice PartsOf(CarVariation car, TuningData look)
    {
        var wanted = look.CarPartCollection.GetCarParts();
        CarPartDefinition? DefinitionOf(PartKind kind) =>
            wanted.Find(part => repository.GetPartById(part.Id) is { } known && known.AnchorId == kind.AnchorId && known.Suits(car.Design));

        var parts = PartKind.All.Select(kind => repository.GetPartById(DefinitionOf(kind)?.Id) ?? new CarPartData(kind, null));
        var rims = DefinitionOf(PartKind.All[0]) ?? new CarPartData(PartKind.All[0], null).Data;
        return BaseCustomizableVehicle.Mount(parts, car.Kit?.Parts ?? car.Design.Parts, rims);
    }

    /// <summary>One of the player's cars as he has made it, for a picture.</summary>
    public CarDesign AsSaved(SelectedCarContext car) =>
        AsSaved(catalogue.FindVariation(car.GetFactoryVariationKey()) ?? catalogue.FindVariation(car.baseCarId)!, car.GetTuningKey()!);

    /// <summary>The design with the kit, parts and colours that the player has saved for it, for a picture.</summary>
    public CarDesign AsSaved(CarVariation car, string presetId) => Wearing(car, GetTuningPreset(presetId) ?? new TuningData(presetId));

    /// <summary>The design with the parts and colours of a look, for a picture. Parts that the car doesn't accept are left out.</summary>
    public CarDesign Wearing(CarVariation car, TuningData look)
    {
        var (parts, paint) = (car.Kit?.Parts ?? car.Design.Parts, car.Design.Colours[0]);
        foreach (var part in look.CarPartCollection.GetCarParts())
        {
            if (repository.GetPartById(part.Id) is { } known && known.Suits(car.Design))
                parts = known.MountedOn(parts);
        }

        string? HexOf(string anchor) =>
            look.PaintData.CarPartsColors.Find(surface => surface.AnchorName == anchor).ColorProperties is [var color, ..]
                ? color.Value.ToHex()
                : null;
        paint = paint with
        {
            Hex = HexOf(AnchorNames.PAINT_BODY_ANCHOR) ?? paint.Hex,
            Second = HexOf(AnchorNames.PAINT_SECOND_ANCHOR) ?? paint.Second,
        };
        return car.Design with { Parts = parts, Colours = [paint] };
    }

    /// <summary>What a car came with is the player's as well, also while it wears a kit.</summary>
    public bool IsOwned(BaseCustomizableVehicle vehicle, CarPartData part) =>
        part.IsAmong(vehicle.Variation.Design.Parts) || InventoryManager.Instance.HasCarPart(vehicle.PartsKey, part.Id);

    /// <summary>For a new copy of a car, which has its look already: what is on it is the player's.</summary>
    public void KeepPartsOf(OwnedCarInstanceData copy)
    {
        var car = ownedCars.Resolve(copy.baseCarId, copy.instanceId);
        var look = GetTuningPreset(car.GetTuningKey());
        var parts = (look?.CarPartCollection.GetCarParts() ?? []).Select(part => part.Id);
        InventoryManager.Instance.AddPartsOfCopy(car, parts.Where(id => repository.GetPartById(id) is { IsStock: false }));
    }

    public List<string> GetNotOwnedCarPartsFromVehicle(BaseCustomizableVehicle vehicle) =>
        [.. vehicle.MappedAnchors.Values.Where(anchor => !IsOwned(vehicle, anchor.Part)).Select(anchor => anchor.Part.Id)];

    /// <summary>Stores parts, paint and plate as they are shown, or nothing at all. It doesn't flush.</summary>
    public bool SaveCurrentTuningAsDefault(bool ignoreOwnedCarParts)
    {
        if (CurrentVehicle is { } vehicle)
            return SaveTuningOf(vehicle, ignoreOwnedCarParts);

        log.Warning("Current vehicle is not defined");
        return false;
    }

    /// <summary>Takes every preview off the car.</summary>
    public void RevertToSavedTuningData()
    {
        if (CurrentVehicle is { } vehicle)
            vehicle.ApplyTuningData(GetSavedTuningData(vehicle));
    }

    public void RevertToSavedPaint()
    {
        if (CurrentVehicle is { } vehicle)
            vehicle.VehiclePaintController.Setup(GetSavedTuningData(vehicle).PaintData);
    }

    internal bool SaveTuningOf(BaseCustomizableVehicle vehicle, bool ignoreOwnedCarParts)
    {
        if (vehicle.GetTuningPresetId() is not { } presetId || (!ignoreOwnedCarParts && GetNotOwnedCarPartsFromVehicle(vehicle).Count > 0))
            return false;

        return saves.GetDataHandler<TuningDataHandler>().SaveData(presetId, vehicle.Record(presetId));
    }
}
