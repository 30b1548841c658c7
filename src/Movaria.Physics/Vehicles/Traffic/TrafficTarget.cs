namespace Movaria.Physics.Vehicles.Traffic;

/// <summary>Where the traffic logic wants a car to be at the end of the next step.</summary>
/// <param name="Position">On the lane; the height is found by the car itself.</param>
/// <param name="Forward">Along the lane, length 1.</param>
/// <param name="Speed">In m/s; negative when it backs.</param>
public readonly record struct TrafficTarget(Vector3 Position, Vector3 Forward, float Speed);
