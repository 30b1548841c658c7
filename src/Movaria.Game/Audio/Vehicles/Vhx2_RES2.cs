using Movaria.Sound.Synthesis.Engines;

namespace Movaria.Game.Audio.Vehicles;

/// <summary>
/// The bridge from the car's engine to its synthesiser. Starter, catching and running down follow from the revs;
/// the muffled sound in the cabin is the work of the mixer's snapshots.
/// </summary>
public sealed class Vhx2_RES2 : CarSound
{
    private const float Decibels = -2;

    // An idling engine leaves room for the street and the radio.
    private const float AtIdle = 0.5f;

    private EngineSynth _synth = null!;
    private Voice _voice = null!;

    public required EngineProfile Profile { get; init; }

    protected override void OnCreated() => (_synth, _voice) = (new EngineSynth(Profile, wide: IsOwn), AddVoice());

    protected override void OnFrame()
    {
        var (car, controls) = (Driven.Readings, _synth.Controls);
        bool pulls = car is { IsRunning: true, IsShifting: false };
        controls.Rpm = car.Rpm;
        controls.Load = car.IsRunning ? car.Load : 0;
        controls.Throttle = pulls ? MathF.Max(car.Throttle, car.Load) : 0;
        controls.Gear = car.Gear;
        controls.Ignition = car.IsRunning;
        controls.Starter = car is { Ignition: true, IsRunning: false };

        _voice.Volume = IsHeard && (car.Ignition || car.Rpm > 30) ? float.Lerp(AtIdle, 1, MathF.Min(1, car.Rpm / Profile.RedlineRpm)) : 0;
        if (!_voice.IsPlaying)
            Run(_voice, _synth, EngineGroup, Decibels);
    }
}
