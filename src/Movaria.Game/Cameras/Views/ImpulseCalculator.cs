using Movaria.Game.Core;
using Movaria.Game.Driving;

namespace Movaria.Game.Cameras.Views;

/// <summary>Measures in each step what those in the car feel, along the car's own axes.</summary>
public sealed class ImpulseCalculator : Component
{
    private const float MAX_RAW_ACCELERATION = 50,
        AccelerationSmoothingTime = 0.1f;

    private readonly TimedBuffer<VelocityBufferElement> _velocityBuffer = new() { Duration = 0.5f };
    private VehicleController _car = null!;
    private Vector3 _lastVelocity,
        _lastWorldVelocity,
        _sum;

    /// <summary>By how many m/s this step's change of velocity differs from the recent ones: jolts, not steady forces.</summary>
    public Vector3 Inertia { get; private set; }

    /// <summary>In m/s², smoothed; in a bend it points to the inside.</summary>
    public Vector3 Acceleration { get; private set; }

    private Quaternion ToCar => Quaternion.Conjugate(_car.Transform.Rotation);

    protected override void OnCreated()
    {
        _car = Object.GetInParents<VehicleController>()!;
        _car.Teleported += () => (_lastWorldVelocity, _lastVelocity) = (_car.Velocity, Vector3.Transform(_car.Velocity, ToCar));
        _velocityBuffer.OnElementRemoved = element => _sum -= element.Velocity;
    }

    protected override void OnFixedStep()
    {
        _velocityBuffer.Update(Time.Delta);
        var velocity = Vector3.Transform(_car.Velocity, ToCar);
        var change = velocity - _lastVelocity;
        _velocityBuffer.AddElement(new VelocityBufferElement { Velocity = change });
        _sum += change;
        Inertia = change - _sum / _velocityBuffer.Count;

        var limit = new Vector3(MAX_RAW_ACCELERATION);
        var raw = Vector3.Clamp(Vector3.Transform(_car.Velocity - _lastWorldVelocity, ToCar) / Time.Delta, -limit, limit);
        Acceleration = Vector3.Lerp(Acceleration, raw, Lag.Share(Time.Delta, AccelerationSmoothingTime));
        (_lastVelocity, _lastWorldVelocity) = (velocity, _car.Velocity);
    }

    private struct VelocityBufferElement : ITimedBufferElement
    {
        public Vector3 Velocity { get; init; }

        public float Time { get; set; }
    }
}
