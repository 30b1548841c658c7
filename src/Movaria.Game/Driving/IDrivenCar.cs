using Movaria.Cars.Design;
using Movaria.Physics.Vehicles.Specs;
using Movaria.Physics.Vehicles.Wheels;

namespace Movaria.Game.Driving;

/// <summary>
/// What lamps, wheels and sounds follow of a car, however it is moved: a <see cref="VehicleController"/> by the
/// physics, a <see cref="GuidedCar"/> from elsewhere.
/// </summary>
public interface IDrivenCar : IComponent
{
    CarDesign Design { get; }

    VehicleSpec Spec { get; }

    VehicleLights Lights { get; }

    CarReadings Readings { get; }

    bool IsHeard { get; }

    /// <summary>Front left, front right, rear left, rear right; none while the car only stands there.</summary>
    WheelStance? StanceOf(int wheel);
}

/// <summary>What one sees and hears of a car at work, in this moment.</summary>
/// <param name="Ignition">On from the press of the button until the engine is stopped.</param>
/// <param name="Load">Share of its full torque that the engine gives, 0 to 1.</param>
/// <param name="Gear">-1 reverse, 0 neutral, 1 and up forwards.</param>
/// <param name="Speed">In m/s, negative in reverse.</param>
/// <param name="SteerAngle">Of the front wheels, in degrees to the right.</param>
public readonly record struct CarReadings(
    bool Ignition,
    bool IsRunning,
    float Rpm,
    float Load,
    float Throttle,
    float Brakes,
    int Gear,
    bool IsShifting,
    bool Horn,
    float Speed,
    float SteerAngle
);
