using Movaria.Physics.Vehicles.Specs;

namespace Movaria.Game.Cars.Performance;

/// <summary>The one table that the rig of every car is made from.</summary>
public sealed record PerformanceTable
{
    public const string Address = "cars/performance";

    /// <summary>What each tier gives against the other two.</summary>
    public required float[] TierWeights { get; init; }

    /// <summary>Their power adds up to 100: together they double it.</summary>
    public required PartLine[] EngineParts { get; init; }

    public required PartLine[] ElectricParts { get; init; }

    public required PartLine[] CarParts { get; init; }

    public required SwapEngine[] Engines { get; init; }
}

/// <param name="Name">The key of its text; without its ending, the part's name in prices.</param>
/// <param name="Power">Per cent of the engine's stock power that the last tier adds.</param>
/// <param name="Weight">Kilograms that the last tier takes off.</param>
public sealed record PartLine(string Name, float Power, float Torque, float Weight);

/// <summary>An engine that any car may have in place of its own.</summary>
/// <param name="Name">The key of its text, the id of its price and of its sound.</param>
/// <param name="Weight">Kilograms by which a car gets heavier or lighter with it.</param>
public sealed record SwapEngine(string Name, ForcedInductionSystem ForcedInduction, float Weight, EngineSpec Engine);
