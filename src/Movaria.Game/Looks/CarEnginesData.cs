namespace Movaria.Game.Looks;

public enum CarEngineType
{
    GAS = 0,
    ELECTRIC = 1,
}

/// <summary>
/// The engines that a car can have, with the state of their parts. The cars of the game have a <c>CarRig</c>; this is for a
/// model that brings a list of engines of its own.
/// </summary>
public sealed class CarEnginesData
{
    public int SelectedEngine { get; set; }

    public List<CarEngine> EnginesList { get; init; } = [];

    public sealed class CarEngine
    {
        public string Name { get; init; } = "";

        public CarEngineType CarEngineType { get; init; }

        public bool Owned { get; set; }

        public List<EngineParts> EngineParts { get; init; } = [];

        public List<EngineParts> MiscParts { get; init; } = [];
    }
}

public sealed class EngineParts
{
    public string Name { get; init; } = "";

    public int CurrentValue { get; set; }

    public List<EnginePartUpgradeData> EnginePartsUpgradesList { get; init; } = [];
}

public readonly record struct EnginePartUpgradeData(int SoftPrice, int HardPrice);

/// <summary>What a save keeps of it, in the same order.</summary>
public sealed record Save_CarEngineData(int SelectedEngine, IReadOnlyList<Save_CarEngine> EnginesList);

/// <param name="EngineParts">The value of each.</param>
/// <param name="MiscParts">The value of each.</param>
public sealed record Save_CarEngine(bool Owned, IReadOnlyList<int> EngineParts, IReadOnlyList<int> MiscParts);
