using System.ComponentModel.DataAnnotations;

namespace Movaria.Game.Cars.Performance;

/// <summary>What has been bought and installed on one car.</summary>
public sealed class CarPerformanceSaveData
{
    public SaveCarPerformanceContainer CarPerformanceContainer = new();

    public CarPerformanceSaveData() { }

    public CarPerformanceSaveData(IEnumerable<CarSetup> setups) => CarPerformanceContainer.CarSetups = [.. setups.Select(GetCarSetupSaveData)];

    public static SaveCarSetup GetCarSetupSaveData(CarSetup setup) =>
        new()
        {
            SetupType = setup.SetupType,
            InstalledEngineName = setup.InstalledEngine.Name,
            Engines = [.. setup.AvailableEngines.Select(GetEngineSaveData)],
            CarParts =
            [
                .. setup.InstalledCarParts.Select(part => new SaveCarPart { Name = part.MainCategory, CurrentTierIndex = part.CurrentTierIndex }),
            ],
        };

    public static SaveEngine GetEngineSaveData(CarEngine engine) =>
        new()
        {
            Name = engine.Name,
            Owned = engine.Owned,
            Equipped = engine.Equipped,
            EnginePowerKW = engine.Current.PowerInKW,
            EngineTorque = engine.Current.Torque,
            EngineWeight = engine.Current.Weight,
            EngineUpgrades = GetEngineUpgrades(engine),
        };

    public static List<SaveEngineUpgrade> GetEngineUpgrades(CarEngine engine) =>
        [
            .. engine.EngineUpgrades.Select(part => new SaveEngineUpgrade
            {
                UpgradeName = part.MainCategory,
                CurrentTierIndex = part.CurrentTierIndex,
            }),
        ];
}

public sealed class SaveCarPerformanceContainer
{
    public CarSetupType InstalledSetupType;
    public List<SaveCarSetup> CarSetups = [];
}

public sealed class SaveCarSetup
{
    public CarSetupType SetupType;
    public string? InstalledEngineName;
    public List<SaveEngine> Engines = [];
    public List<SaveCarPart> CarParts = [];
}

public sealed class SaveCarPart
{
    public string? Name;

    [Range(0, 100)]
    public int CurrentTierIndex;
}

public sealed class SaveEngine
{
    public string? Name;
    public bool Owned;
    public bool Equipped;

    [Range(0d, 100_000)]
    public float EnginePowerKW;

    [Range(0d, 100_000)]
    public float EngineTorque;

    [Range(0d, 100_000)]
    public float EngineWeight;
    public List<SaveEngineUpgrade> EngineUpgrades = [];
}

public sealed class SaveEngineUpgrade
{
    public string? UpgradeName;

    [Range(0, 100)]
    public int CurrentTierIndex;
}
