/*
 * Sounds a looped siren and blinks the hazard lamps and an amber glow at a parked car. StartAlarm
 * begins the sound and schedules StopAlarm, while OnLateFrame keeps the object at the car and
 * switches the light through Light. The alarm ends after its time or as soon as the car is no
 * longer visible, and takes its object along.
 */
using Movaria.City.Drawing;
using Movaria.Game.Audio;
using Movaria.Rendering;
using Movaria.Rendering.Lighting;
using Movaria.Roads.Network;
using Movaria.Traffic.Drawing;

namespace Movaria.Game.City.Ambient;

/// <summary>The siren and the blinking lamps of a parked car that was hit. Its object ends with the alarm.</summary>
public sealed class ParkedCarAlarm : Component
{
    /// <summary>
    /// The sound loops by itself, so this sets when it is cut off: 2 * 7.2 = 14.4 seconds.
    /// </summary>
    private const int TIMES_PLAY_BEEP_CLIP = 2;
    private const float ClipSeconds = 7.2f,
        DarkSeconds = .65f,
        CycleSeconds = 1.15f;

    private static readonly Vector3 Amber = new(3.6f, .8f, .01f);

    [Inject]
    private Renderer _renderer;
    private readonly LocalLight _glow = new()
    {
        Colour = Amber * 6,
        Range = 6,
        On = false,
    };
    private double? _startedAt;

    public required PlacedProp Car { get; init; }

    public bool IsLit { get; private set; }

    /// <summary>One that sounds already doesn't begin anew.</summary>
    public void StartAlarm()
    {
        if (_startedAt is not null)
            return;

        _startedAt = Time.Now;
        Transform.Position = Car.Shown.Transform.Translation;
        AudioManager.InstanceOrNull?.PlayAt(AudioElementID.Car_alarm, Object, new() { Loop = true });
        Invoke(StopAlarm, TIMES_PLAY_BEEP_CLIP * ClipSeconds);
    }

    public void StopAlarm()
    {
        // The lamps are shown on the car, which outlives this object, so they have to be put out
        // before it goes.
        Light(false);
        Object.Destroy();
    }

    protected override void OnCreated() => Object.AddChild("Glow", at: Pose.At(Vector3.UnitY * .8f)).Add(new Lamp { Light = _glow });

    protected override void OnLateFrame()
    {
        Transform.Position = Car.Shown.Transform.Translation;
        // Before the start the time is null and the comparison false, so the lamps stay dark.
        Light((Time.Now - _startedAt) % CycleSeconds > DarkSeconds);
        if (!Car.Shown.Visible)
            StopAlarm();
    }

    private void Light(bool isLit)
    {
        // The glow is the same object that the Lamp child holds, so setting it here is enough to
        // switch that light.
        IsLit = _glow.On = isLit;
        new StreetLamps { Dimming = _renderer.Environment.LampDimming, Indicator = isLit ? Indicator.Hazard : default }.ShowOn(Car.Shown);
    }
}
