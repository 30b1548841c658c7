/*
 * Turns a value into an angle between the two ends of MinMaxAngle and lets a spring carry the
 * needle there.
 */
using Movaria.Game.Core;

namespace Movaria.Game.Cockpit.Gauges;

/// <summary>A needle: turns its object clockwise about one axis.</summary>
public sealed class OrbitalGauge : BaseGauge
{
    private const float LerpTime = 0.2f;

    private float _angleVelocity;

    public Vector2 MinMaxAngle { get; init; } = new(0, 360);

    public Vector3 RotationAxis { get; init; } = Vector3.UnitZ;

    public float CurrentAngle
    {
        get;
        // Negated because a positive turn would run anticlockwise.
        private set => Transform.LocalAngles = RotationAxis * -(field = value);
    }

    public override void UpdateGauge(float value, bool engineIsRunning)
    {
        // With the engine off the target is that of 0, so the needle sinks back instead of
        // jumping.
        float target = float.Lerp(MinMaxAngle.X, MinMaxAngle.Y, GetProgress(engineIsRunning ? value : 0));
        CurrentAngle = Lag.Spring(CurrentAngle, target, ref _angleVelocity, Time.Delta, LerpTimeOverride ?? LerpTime);
    }

    protected override void OnCreated() => CurrentAngle = MinMaxAngle.X;
}
