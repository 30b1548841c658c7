using Movaria.Game.Cars;

namespace Movaria.Game.States;

/// <summary>Restricts the garage's choice, when a mission needs a car of one kind.</summary>
public sealed record ForceCarCategory(CarCategory CarCategory);

public sealed partial record Journey
{
    /// <summary>The garage offers only such cars for it; null for any.</summary>
    public ForceCarCategory? ForceCarCategory { get; init; }
}

// What kind of car the next level needs.
public sealed partial class LevelManager
{
    public ForceCarCategory? GetForceCarCategory() => States.Plan.ForceCarCategory;

    /// <summary>The garage is then there to choose a car for what is planned.</summary>
    /// <param name="option">False lifts the restriction.</param>
    public void SetForceCarCategory(bool option, CarCategory carCategory) =>
        States.Plan = States.Plan with
        {
            ForceCarCategory = option ? new(carCategory) : null,
            IsInModeSelection = option || States.Plan.IsInModeSelection,
        };
}
