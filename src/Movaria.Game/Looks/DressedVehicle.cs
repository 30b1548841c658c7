using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;

namespace Movaria.Game.Looks;

/// <summary>The looks of a car that isn't the player's: it wears what it is told, and nothing is loaded or saved.</summary>
public sealed class DressedVehicle(CarVariation variation) : BaseCustomizableVehicle(variation)
{
    /// <summary>What it wears from its first frame on; without one, the factory's look.</summary>
    public TuningData? FirstLook { get; set; }

    public override string? GetTuningPresetId() => null;

    protected override void OnCreated()
    {
        base.OnCreated();
        ApplyTuningData(FirstLook ?? TuningController.GetFactoryTuningData(VehicleId));
    }
}
