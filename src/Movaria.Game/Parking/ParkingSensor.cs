namespace Movaria.Game.Parking;

/// <summary>One sensor in a bumper. Its object looks away from the car, and its object's name is the sensor's.</summary>
public sealed class ParkingSensor : Component
{
    /// <summary>In each sweep that meets something, with its distance in metres.</summary>
    public event Action<float>? OnSensorDetecting;

    /// <summary>In each sweep that meets nothing.</summary>
    public event Action? OnSensorNotDetecting;

    public required bool IsRearSensor { get; init; }

    public void RegisterSensor(ParkingSensorsSystem system) => system.SensorPositions.Add(Object.Name, this);

    internal void Tell(float? distance)
    {
        if (distance is { } metres)
            OnSensorDetecting?.Invoke(metres);
        else
            OnSensorNotDetecting?.Invoke();
    }
}
