using Movaria.Cars.Design;
using Movaria.Game.Saving;

namespace Movaria.Game.Cars.Performance;

/// <summary>Makes the rigs of all cars, also of those that don't stand anywhere.</summary>
public sealed class CarRigs(Assets assets, CarDesigns designs, PersistentDataManager saves)
{
    private readonly Lazy<(float Power, float Torque)> _strongest = new(() =>
    {
        var table = assets.Get<PerformanceTable>(PerformanceTable.Address);
        var rigs = designs.All.Select(design => new CarRig(design, table)).ToList();
        return (rigs.Max(rig => rig.GetLocalMaxHorsePower()), rigs.Max(rig => rig.GetLocalMaxTorque()));
    });

    public PerformanceTable Table => assets.Get<PerformanceTable>(PerformanceTable.Address);

    public float GetMaxHorsePower() => CarsDatabase.ToHorsePower(_strongest.Value.Power);

    public float GetMaxTorque() => _strongest.Value.Torque;

    public CarRig Build(CarDesign design) => new(design, Table);

    /// <summary>With all that the player has bought and installed.</summary>
    /// <param name="key">Under which it is saved: the id of the car or of a copy.</param>
    public CarRig BuildSaved(CarDesign design, string? key)
    {
        var rig = Build(design);
        if (saves.GetData<CarsPerformanceData>().Data.TryGetValue(key ?? design.Id, out var saved))
            rig.ApplyData(saved.PerformanceSaveData?.CarPerformanceContainer);
        rig.ApplyCarUpgrades();
        return rig;
    }

    /// <summary>For a car that stands nowhere yet; a live one hears <see cref="Topics.Customization.UPGRADE_CAR_TO_MAX"/>.</summary>
    public void UpgradeToMax(CarDesign design)
    {
        var rig = BuildSaved(design, design.Id);
        rig.UpgradeEngineToMax();
        rig.ApplyCarUpgrades();
        saves.GetDataHandler<PerformanceDataHandler>().SaveData(design.Id, new PerformanceData(design.Id) { PerformanceSaveData = rig.ToRecord() });
    }
}
