/*
 * Checks the player's car at each fixed step and, for a wheel in a deep enough puddle, plays a
 * splash from the pool and a puff of smoke with the same motion. The car must be awake and moving,
 * and nothing may block the rain.
 */
using Movaria.Game.Driving.Effects;
using Movaria.Game.States;
using Movaria.Rendering;

namespace Movaria.Game.City.Weather;

/// <summary>Lets the puddles that are seen on the road splash when the player's front wheels run through them.</summary>
internal sealed class PuddleWater : Component
{
    private const float SlowestSplash = 3,
        SecondsBetween = .3f;

    [Inject]
    private Renderer _renderer;
    /// <summary>
    /// One time per wheel, so that one wheel's splash doesn't hold back the other's. Both start at
    /// zero.
    /// </summary>
    private readonly double[] _nextSplash = new double[2];

    public required PuddleWaterEffectObjectPool Pool { get; init; }

    protected override void OnFixedStep()
    {
        if (LevelManager.InstanceOrNull?.PlayerCar.Alive is not { IsAwake: true } car || MathF.Abs(car.Speed) < SlowestSplash)
            return;

        if (RainManager.IsExternallyRainBlocked)
            return;

        for (int i = 0; i < _nextSplash.Length; i++)
        {
            var wheel = car.Wheels[i];
            if (
                Time.Now < _nextSplash[i]
                || !wheel.IsGrounded
                || !wheel.IsOnPaving
                || _renderer.Environment.Ground.PuddleAt(wheel.ContactPoint) < .7f
            )
                continue;

            _nextSplash[i] = Time.Now + SecondsBetween;
            var outwards = car.Transform.Right * MathF.Sign(wheel.Hub.X);
            // Grows with speed in either direction: .5 at the slowest splash of 3, and full from
            // 13 on, as .35 + 13 / 20 = 1.
            float force = MathF.Min(1, .35f + MathF.Abs(car.Speed) / 20);
            var (place, velocity) = (wheel.ContactPoint + outwards * .15f, car.Velocity * .75f + (outwards * 3.4f + Vector3.UnitY * 3.4f) * force);
            Pool.PlayEffect(place, velocity);
            car.Object.Get<Smoke>()?.Puff(place + Vector3.UnitY * .2f, velocity, size: 1.1f, opacity: .7f * force, seconds: .7f);
        }
    }
}
