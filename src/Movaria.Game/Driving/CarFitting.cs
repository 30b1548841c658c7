namespace Movaria.Game.Driving;

/// <summary>What a feature puts on cars, by their role: sounds, cameras, gauges. It is found by being there.</summary>
public abstract class CarFitting
{
    /// <summary>Before the car wakes up; vehicle, looks, lamps and container are on it.</summary>
    public abstract void Fit(SceneObject car, CarBlueprint blueprint, CarRole role);
}
