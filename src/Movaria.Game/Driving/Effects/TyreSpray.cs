namespace Movaria.Game.Driving.Effects;

/// <summary>The mist that the rear tyres draw from a wet road.</summary>
public sealed class TyreSpray : Component
{
    private const float SpraysFrom = 6,
        ThickestAt = 28;

    private VehicleController _car = null!;
    private Smoke _smoke = null!;
    private int _steps;

    protected override void OnCreated() => (_car, _smoke) = (Object.GetRequired<VehicleController>(), Object.GetRequired<Smoke>());

    protected override void OnFixedStep()
    {
        if (_car.Wetness == 0 || !_car.IsAwake || _car.Speed < SpraysFrom)
            return;

        var wheel = _car.Wheels[^(1 + _steps++ % 2)];
        float opacity = _car.Wetness * .45f * MathF.Min(1, _car.Speed / ThickestAt);
        if (wheel is { IsGrounded: true, IsOnPaving: true })
            _smoke.Puff(wheel.ContactPoint + Vector3.UnitY * .2f, _car.Velocity * .7f, size: .7f, opacity, seconds: .7f);
    }
}
