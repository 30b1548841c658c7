/*
 * Adds a performance manager to the fitted car; KeepsRecord is off only for CarRole.Other.
 */
using Movaria.Game.Driving;

namespace Movaria.Game.Cars.Performance;

internal sealed class PerformanceFitting : CarFitting
{
    public override void Fit(SceneObject car, CarBlueprint blueprint, CarRole role) =>
        car.Add(new CarPerformanceManager { KeepsRecord = role != CarRole.Other });
}
