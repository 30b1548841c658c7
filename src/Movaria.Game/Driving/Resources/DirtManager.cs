namespace Movaria.Game.Driving.Resources;

/// <summary>Dust gathers on the car with time, whether it moves or not, until it is washed.</summary>
public sealed class DirtManager : Manager<DirtManager>
{
    public static readonly Topic<float> OnDirtLevelChanged = new("dirt level changed");

    private float _dirtLevel,
        _clock;

    public float MinutesToDirtUp { get; init; } = 25;

    /// <summary>Seconds from one layer of dust to the next.</summary>
    public float TimeDelay { get; init; } = 5;

    /// <summary>Does nothing for a car that doesn't get dirty, as in lessons.</summary>
    public static void WashLocalCar() => InstanceOrNull?.Wash();

    public float GetDirtLevel() => _dirtLevel;

    public void Wash() => SetDirtLevel(0);

    protected override void OnFixedStep()
    {
        _clock += Time.Delta;
        if (_clock < TimeDelay)
            return;

        _clock = 0;
        SetDirtLevel(MathF.Min(1, _dirtLevel + TimeDelay / (MinutesToDirtUp * 60)));
    }

    private void SetDirtLevel(float level)
    {
        _dirtLevel = level;
        // New materials for the whole body are only worth it when the difference can be seen.
        Get<CarLooks>()?.Dirt = MathF.Round(level * 25) / 25;
        Publish(OnDirtLevelChanged, level);
    }
}
