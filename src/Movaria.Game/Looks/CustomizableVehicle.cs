using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Looks.Paint;

namespace Movaria.Game.Looks;

/// <summary>Dresses a car in its saved look when it wakes, and again when it turns out to be another one of the player's cars.</summary>
public sealed class CustomizableVehicle(CarVariation variation)
    : BaseCustomizableVehicle(variation),
        IOwnedVehicleContextHandler,
        IVisualSavePolicyHandler
{
    private bool _isSetUp;
    private string? _presetId;

    public void DoLocalSetup()
    {
        (_isSetUp, _presetId) = (true, GetTuningPresetId());
        TuningController.SetCustomizableVehicle(this);
    }

    /// <summary>A look that is not the player's; nothing is saved.</summary>
    public void SetCarFromData(CarPartCollection parts, CarPaintData? paint, CarPlateData? plate)
    {
        InstallCarPartCollection(parts.GetCarParts());
        VehiclePaintController.Setup(paint);
        VehiclePlateController.Setup(plate);
    }

    public void OnOwnedVehicleInstanceContextAttached(OwnedVehicleInstanceContext context) => ReloadTuningForCurrentPersistenceContext();

    public void OnVisualSavePolicyContextAttached(VisualSavePolicyContext context) => ReloadTuningForCurrentPersistenceContext();

    protected override void OnCreated()
    {
        base.OnCreated();
        DoLocalSetup();
    }

    private void ReloadTuningForCurrentPersistenceContext()
    {
        if (_isSetUp && _presetId != GetTuningPresetId())
            DoLocalSetup();
    }
}
