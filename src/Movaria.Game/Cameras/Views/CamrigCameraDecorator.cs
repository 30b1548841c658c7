using Movaria.Game.Cameras.Rig;
using Movaria.Game.Core;
using Movaria.Game.Driving;

namespace Movaria.Game.Cameras.Views;

/// <summary>Shakes a camera: a shudder under braking, and a knock that dies away for every collision.</summary>
public sealed class CamrigCameraDecorator() : CarCameraExtension(CameraStage.Noise)
{
    private const float MaxAmplitude = 0.3f,
        ShudderDegrees = 0.3f,
        KnockDegrees = 3.2f,
        KnockFades = 0.17f;

    private float _shudder,
        _sinceKnock;
    private Vector3 _knock;

    private float KnockLeft => MathF.Exp(-_sinceKnock / KnockFades);

    public static float BrakingGain(float speedKmh, float brake, bool isReversing) =>
        brake < 0.05f || isReversing ? 0 : (Math.Clamp(speedKmh / 150 + 0.2f, 0, 1) + Math.Clamp(2 * brake, 0, 1)) * 0.5f * MaxAmplitude;

    protected internal override void Jump() => (_shudder, _knock) = (0, default);

    protected internal override void Apply(ref CameraState state, float delta)
    {
        // It is the tyres that shudder: a car that is held at a light stands still.
        float gain = BrakingGain(Car.SpeedKmh, Car.Input.Brakes, Car.Transmission.Gear < 0) * Math.Clamp((Car.SpeedKmh - 10) / 50, 0, 1);
        _shudder = float.Lerp(_shudder, gain, Lag.Share(delta, 0.1f));
        _sinceKnock += delta;

        var shudder = new Vector3(Wave(7.3) + 0.5f * Wave(11.9), 0.4f * Wave(5.1), 0.6f * Wave(8.7)) * (_shudder * ShudderDegrees);
        state.Turn(shudder + _knock * (KnockLeft * MathF.Sin(_sinceKnock * MathF.Tau * 5.5f)));
    }

    protected override void OnCreated() => Car.Collided += OnCollided;

    private float Wave(double hertz) => (float)Math.Sin(Time.Now * hertz * Math.Tau);

    private void OnCollided(VehicleCollision collision)
    {
        // The root lets a scratch be felt too, and keeps a wreck bearable.
        float degrees = KnockDegrees * MathF.Sqrt(Math.Clamp(collision.SpeedChange / 10, 0, 1));
        if (degrees <= _knock.Length() * KnockLeft)
            return;

        var push = Vector3.Transform(collision.Normal, Quaternion.Conjugate(Car.Transform.Rotation));
        var turn = new Vector3(push.Y - push.Z, -0.5f * push.X, push.X + 0.3f);
        (_knock, _sinceKnock) = (Vector3.Normalize(turn) * degrees, 0);
    }
}
