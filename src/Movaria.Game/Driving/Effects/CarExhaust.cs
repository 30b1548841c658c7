namespace Movaria.Game.Driving.Effects;

/// <summary>A little vapour from the exhaust, until the wind of driving takes it away.</summary>
public sealed class CarExhaust : Component
{
    private const float PuffSeconds = 0.09f;

    private IDrivenCar _car = null!;
    private ExhaustPositions _outlets = null!;
    private Smoke _smoke = null!;
    private float _sincePuff;
    private int _puffs;

    /// <summary>In km/h.</summary>
    public float DeactivateAtSpeed { get; init; } = 20;

    protected override void OnCreated()
    {
        _car = Object.GetInParents<IDrivenCar>()!;
        _outlets = _car.Object.GetRequired<ExhaustPositions>();
        _smoke = _car.Object.GetRequired<Smoke>();
    }

    protected override void OnFixedStep()
    {
        _sincePuff += Time.Delta;
        var driven = _car.Readings;
        if (_sincePuff < PuffSeconds || MathF.Abs(driven.Speed) * 3.6f > DeactivateAtSpeed || _outlets.GetCount() is not (> 0 and var count))
            return;

        _sincePuff = 0;
        var blown = _car.Object.Transform.Forward * (driven.Speed - 0.7f - driven.Load);
        _smoke.Puff(_outlets.GetPosition(_puffs++ % count), blown, size: 0.3f, opacity: 0.16f, seconds: 0.9f);
    }
}
