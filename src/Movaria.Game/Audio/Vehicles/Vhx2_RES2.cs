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

    protected override void OnCreated() => (_synth, _voice) = (new EngineSynth(Profile, wide: true), AddVoice());

    protected override void OnFrame()
    {
        var (engine, controls) = (Car.Engine, _synth.Controls);
        bool pulls = engine.IsRunning && !Car.Transmission.IsShifting;
        controls.Rpm = engine.Rpm;
        controls.Load = engine.IsRunning ? engine.Load : 0;
        controls.Throttle = pulls ? MathF.Max(Car.Input.Throttle, engine.Load) : 0;
        controls.Gear = Car.Transmission.Gear;
        controls.Ignition = engine.IsRunning;
        controls.Starter = engine.IsStarting;

        _voice.Volume = IsHeard && (engine.Ignition || engine.Rpm > 30) ? float.Lerp(AtIdle, 1, MathF.Min(1, engine.Rpm / engine.MaxRpm)) : 0;
        if (!_voice.IsPlaying)
            Run(_voice, _synth, Mix.Engine, Decibels);
    }
}
