/*
 * Adds up fixed steps until an interval is over, then takes one portion of fuel if the car is far
 * enough, in a straight line, from where it last paid. The base class clamps the level and calls
 * OnValueChanged, which publishes it and sets or clears the engine's NoFuel block.
 */
namespace Movaria.Game.Driving.Resources;

/// <summary>The tank. Fuel burns by the time in which the car gets somewhere; an empty tank stops the engine.</summary>
public sealed class FuelManager : ResourceManager<FuelManager>
{
    public static readonly Topic<float> OnFuelChanged = new("fuel changed");

    private Vector3 _lastPosition;
    private float _timer;

    /// <summary>Seconds of driving in a full tank.</summary>
    public float FuelDuration { get; init; } = 1500;

    public float TimeInterval { get; init; } = 5;

    public float MinimumDistSquared { get; init; } = 25;

    /// <summary>
    /// With the defaults 5 / 1500, so about 300 paid intervals empty a full tank.
    /// </summary>
    public float UsedQuantityPerTimeInterval => TimeInterval / FuelDuration;

    protected override void OnStarted() => _lastPosition = Transform.Position;

    protected override void OnFixedStep()
    {
        _timer += Time.Delta;
        if (_timer < TimeInterval)
            return;

        _timer = 0;
        if (Vector3.DistanceSquared(Transform.Position, _lastPosition) < MinimumDistSquared)
            return;

        // Moves only when fuel is taken, so slow creeping adds up: at 2 m per interval the third
        // check finds 6 m and charges.
        _lastPosition = Transform.Position;
        TakeResource(UsedQuantityPerTimeInterval, positive: false);
    }

    protected override void OnValueChanged(float newValue)
    {
        Publish(OnFuelChanged, newValue);
        Object.GetRequired<EngineForceStopper>().SetState(EngineForceStopper.Reason.NoFuel, newValue <= 0);
        if (newValue <= 0)
            Publish(Topics.PointsOfInterest.GAS_STATION_REACHED);
    }
}
