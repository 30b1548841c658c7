/*
 * Turns the distance from each sensor sweep into one looping beep. Detection updates from
 * ParkingSensorsSystem pass through DetermineRate to SetBeepRate, which swaps the loop when the
 * rate changes and keeps its handle so that it can be stopped later. Disabling the component takes
 * the same path with None.
 */
using Movaria.Game.Audio;
using Movaria.Game.Driving;

namespace Movaria.Game.Parking;

public enum BeepRate
{
    None,
    Slow,
    Medium,
    Fast,
}

/// <summary>Beeps the faster, the nearer the next obstacle is. A car that stands is silent.</summary>
public sealed class ParkingSensorsAudio : Component
{
    private const float ZeroSpeedTolerance = 0.2f;

    private ParkingSensorsSystem _sensorSystem = null!;
    private VehicleController _vc = null!;
    private Guid _currentSensorAudio;

    public BeepRate CurrentRate { get; private set; }

    /// <summary>
    /// The limits are exclusive: with the defaults 0.4, 1.8 and 2.7, a distance of 0.4 gives Medium
    /// and 2.7 gives None, as does the infinity that is sent when nothing is near.
    /// </summary>
    public BeepRate DetermineRate(float distance) =>
        distance < _sensorSystem.NearThreshold ? BeepRate.Fast
        : distance < _sensorSystem.MediumThreshold ? BeepRate.Medium
        : distance < _sensorSystem.FarThreshold ? BeepRate.Slow
        : BeepRate.None;

    protected override void OnCreated()
    {
        _sensorSystem = Object.GetRequired<ParkingSensorsSystem>();
        _vc = Object.GetInParents<VehicleController>()!;
        _sensorSystem.OnDetectionUpdated += (_, closest) => SetBeepRate(DetermineRate(closest));
    }

    protected override void OnDisabled() => SetBeepRate(BeepRate.None);

    private void SetBeepRate(BeepRate rate)
    {
        if (MathF.Abs(_vc.Speed) <= ZeroSpeedTolerance)
            rate = BeepRate.None;
        // An unchanged rate lets the running loop play on. Without an audio manager CurrentRate
        // stays as it was, so the next update tries again.
        if (rate == CurrentRate || AudioManager.InstanceOrNull is not { } audio)
            return;

        audio.Stop(_currentSensorAudio);
        CurrentRate = rate;
        _currentSensorAudio = rate == BeepRate.None ? Guid.Empty : audio.Play(SoundOf(rate), manner: new() { Loop = true });
    }

    private static AudioElementID SoundOf(BeepRate rate) =>
        rate switch
        {
            BeepRate.Slow => AudioElementID.Car_Parking_Sensor_Slow,
            BeepRate.Medium => AudioElementID.Car_Parking_Sensor_Medium,
            BeepRate.Fast => AudioElementID.Car_Parking_Sensor_Fast,
            _ => throw new ArgumentOutOfRangeException(nameof(rate)),
        };
}
