namespace Movaria.Game.Driving.Effects;

/// <summary>The exhaust begins to glow when the engine is kept at high revs.</summary>
public sealed class HeatSystem : Component
{
    private IDrivenCar _car = null!;
    private CarLooks _looks = null!;

    public Vector3 CooledColor { get; init; }

    public Vector3 HeatedColor { get; init; } = new(1, 0.2f, 0.03f);

    public float HeatUpRPM { get; init; } = 6000;

    /// <summary>Seconds from cold to full heat.</summary>
    public float HeatUpDuration { get; init; } = 3;

    public float CooldownDuration { get; init; } = 5;

    public float MinIntensity { get; init; }

    public float MaxIntensity { get; init; } = 3;

    /// <summary>0 cold, 1 hot.</summary>
    public float HeatLevel { get; private set; }

    protected override void OnCreated() => (_car, _looks) = (Object.GetRequired<IDrivenCar>(), Object.GetRequired<CarLooks>());

    protected override void OnFixedStep()
    {
        HeatLevel = Math.Clamp(HeatLevel + Time.Delta / (_car.Readings.Rpm >= HeatUpRPM ? HeatUpDuration : -CooldownDuration), 0, 1);
        _looks.Shown.Glow("ExhaustThroat", Vector3.Lerp(CooledColor, HeatedColor, HeatLevel) * HeatLevel * (MaxIntensity - MinIntensity));
    }
}
