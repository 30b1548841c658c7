using Movaria.Physics.Vehicles.Power;
using Movaria.Physics.Vehicles.Specs;

namespace Movaria.Physics.Vehicles.Assists;

/// <summary>Keeps the brakes on while the foot moves over to the throttle, until the engine carries the car.</summary>
internal sealed class HillHold(VehicleSpec spec)
{
    private const float LongestWait = 1.6f;

    /// <summary>In m/s, somewhat more than the speed at which the car would creep by itself.</summary>
    private const float CreepSpeed = 2,
        CreepBrake = 0.15f;

    private float _held,
        _left;

    /// <param name="rise">How steeply the road climbs ahead, as a sine.</param>
    /// <param name="waitsForThrottle">
    /// Whether a car that stands is held until the driver presses the throttle, and one that creeps backwards is stopped.
    /// </param>
    /// <returns>The brake to apply, 0 to 1.</returns>
    public float Step(float pedal, float throttle, float speed, float rise, Driveline driveline, bool waitsForThrottle, float dt)
    {
        int way = Math.Sign(driveline.Gearbox.Gear);
        // Out of gear nobody expects the car to stay, unless its engine is off.
        bool mayHold = MathF.Abs(speed) < 0.5f && (way != 0 || !driveline.Engine.IsRunning);
        bool isPulling = throttle > 0.02f && driveline.Engine.IsRunning;
        if (mayHold && (pedal > 0.1f || (waitsForThrottle && !isPulling && (_held > 0 || speed * way < 0.03f))))
            (_held, _left) = (MathF.Max(pedal, 0.5f), LongestWait);
        _left -= dt;

        float needed = rise * way * spec.Chassis.Mass * 9.81f;
        float given = driveline.WheelTorque / spec.Rear.Tyre.Radius * way;
        if (!mayHold || (isPulling ? given >= needed : _left <= 0))
            _held = 0;
        bool creepsBack = waitsForThrottle && !isPulling && way < 0 && speed is < 0 and > -CreepSpeed;
        return MathF.Max(pedal, creepsBack ? MathF.Max(CreepBrake, _held) : _held);
    }
}
