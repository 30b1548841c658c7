using Movaria.Cars.Design;
using Movaria.Game.Saving;

namespace Movaria.Game.Cars.Performance;

/// <summary>Makes the rigs of all cars, also of those that don't stand anywhere.</summary>
public sealed class CarRigs(Assets assets, CarDesigns designs, PersistentDataManager saves, Log log)
{
    private (float Power, float Torque)? _strongest;

    public PerformanceTable Table => assets.Get<PerformanceTable>(PerformanceTable.Address);

    private (float Power, float Torque) Strongest => _strongest ??= FindStrongest();

    public float GetMaxHorsePower() => CarsDatabase.ToHorsePower(Strongest.Power);

    public float GetMaxTorque() => Strongest.Torque;

    /// <summary>For authors, who have changed a car or a part: looks anew for the most that any car can reach.</summary>
    public void SetMaxStatsInGame()
    {
        _strongest = FindStrongest();
        log.Info($"Max Horse Power In Game {GetMaxHorsePower()}");
        log.Info($"Max Torque In Game {GetMaxTorque()}");
    }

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

    private (float Power, float Torque) FindStrongest()
    {
        var rigs = designs.All.Select(Build).ToList();
        return (rigs.Max(rig => rig.GetLocalMaxHorsePower()), rigs.Max(rig => rig.GetLocalMaxTorque()));
    }
}
