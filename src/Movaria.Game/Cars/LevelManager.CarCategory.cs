using Movaria.Game.Cars;

namespace Movaria.Game.States;

/// <summary>Restricts the garage's choice, when a mission needs a car of one kind.</summary>
public sealed record ForceCarCategory(CarCategory CarCategory);

// What kind of car the next level needs.
public sealed partial class LevelManager
{
    private ForceCarCategory? _forceCarCategory;

    public ForceCarCategory? GetForceCarCategory() => _forceCarCategory;

    /// <param name="option">False lifts the restriction.</param>
    public void SetForceCarCategory(bool option, CarCategory carCategory) => _forceCarCategory = option ? new(carCategory) : null;
}
