/*
 * Adds the suspension component, which loads saved state itself unless the role is Other.
 */
using Movaria.Game.Driving;

namespace Movaria.Game.Cars.Suspension;

internal sealed class SuspensionFitting : CarFitting
{
    public override void Fit(SceneObject car, CarBlueprint blueprint, CarRole role) =>
        car.Add(new CarSuspension { WearsSavedState = role != CarRole.Other });
}
