using System.Diagnostics.CodeAnalysis;
using Movaria.Game.Cars.Ownership;

namespace Movaria.Game.Looks.Parts;

/// <summary>A place on a car that holds one part. It is never empty: where a part is taken off, the stock part comes back.</summary>
public sealed class TuningAnchor(BaseCustomizableVehicle vehicle, PartKind kind, Messenger messenger, Log log)
{
    private CarPartDefinition _carPartDef = new CarPartData(kind, null).Data;

    public string Id => kind.AnchorId;

    public CarPartData DefaultPart { get; } = new(kind, null);

    public CarPartData Part { get; private set; } = new(kind, null);

    /// <summary>The anchor's own copy, which is what gets saved.</summary>
    public CarPartDefinition GetInstalledPart() => _carPartDef;

    public bool CanInstallPart([NotNullWhen(true)] CarPartData? part) => part?.AnchorId == Id;

    /// <summary>The part is on the car when this returns true; after false nothing has changed.</summary>
    public bool InstallPart(CarPartDefinition definition, CarPartRespository repository)
    {
        var part = repository.GetPartById(definition.Id);
        if (!CanInstallPart(part))
        {
            log.Warning("Cannot equip part: anchor mismatch");
            return false;
        }

        Replace(part, definition);
        return true;
    }

    public void UninstallPart()
    {
        if (Part.IsStock)
            return;

        log.Info($"Anchor '{Id}': uninstalling part {Part.Id}");
        Replace(DefaultPart, DefaultPart.Data);
        messenger.Publish(Topics.Customization.DEFAULT_CAR_PART_INSTALLED, DefaultPart.Id);
    }

    private void Replace(CarPartData part, CarPartDefinition definition)
    {
        messenger.Publish(Topics.Customization.CAR_PART_UNINSTALLED, Part.Id);
        (Part, _carPartDef) = (part, new CarPartDefinition(definition));
        vehicle.ShowParts();
        messenger.Publish(Topics.Customization.CAR_PART_INSTALLED, (vehicle, Id, definition));
    }
}
