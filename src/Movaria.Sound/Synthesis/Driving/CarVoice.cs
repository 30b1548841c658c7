/*
 * Joins a car's physics to two playing voices, one for its engine or electric motor and one for
 * its tyres. The constructor starts both. Update then copies each frame's state into the objects
 * the synths read while rendering, and moves the voices if it is given a place. Dispose stops both
 * voices but leaves the AudioEngine alone, which belongs to the caller.
 */
using Movaria.Sound.Mixing;
using Movaria.Sound.Sources;
using Movaria.Sound.Spatial;
using Movaria.Sound.Synthesis.Engines;

namespace Movaria.Sound.Synthesis.Driving;

/// <summary>What a car's physics tells its sound every frame.</summary>
public readonly record struct CarState(float Rpm, float Throttle, float Load, int Gear, float MetresPerSecond, float Slip, Surface Surface);

/// <summary>Engine and tyres of one car, kept together and moved together.</summary>
public sealed class CarVoice : IDisposable
{
    private readonly AudioEngine _audio;
    private readonly EngineControls _controls;
    private readonly TyreSynth _tyres = new();
    private readonly VoiceHandle _engineVoice,
        _tyreVoice;

    /// <param name="profile">Null for an electric car.</param>
    /// <param name="emitter">Null when the listener sits in the car.</param>
    public CarVoice(AudioEngine audio, MixGroup group, EngineProfile? profile, int priority, Emitter? emitter = null)
    {
        _audio = audio;
        var electric = profile == null ? new ElectricSynth() : null;
        // The seed comes from name length and priority: 8 letters and priority 5 give 13. The
        // sound is wide only without an emitter, when the listener sits in the car.
        var engine = profile == null ? null : new EngineSynth(profile, (uint)profile.Name.Length + (uint)priority, wide: emitter == null);
        // Exactly one of the two synths exists, so whichever is missing, the other supplies the
        // controls.
        _controls = electric?.Controls ?? engine!.Controls;
        _engineVoice = audio.Play(
            (SoundSource?)engine ?? electric!,
            group,
            new PlayOptions
            {
                Priority = priority,
                Emitter = emitter,
                FadeIn = 0.1f,
            }
        );
        _tyreVoice = audio.Play(
            _tyres,
            group,
            new PlayOptions
            {
                Priority = priority - 1,
                Emitter = emitter,
                FadeIn = 0.1f,
                Volume = -3f,
            }
        );
    }

    public void Update(in CarState state, Emitter? emitter = null)
    {
        _controls.Rpm = state.Rpm;
        _controls.Throttle = state.Throttle;
        _controls.Load = state.Load;
        _controls.Gear = state.Gear;
        _tyres.Speed = state.MetresPerSecond;
        _tyres.Slip = state.Slip;
        _tyres.Surface = state.Surface;
        // Without a place only the controls change; neither voice is moved.
        if (emitter is not { } place)
            return;
        _audio.Move(_engineVoice, place);
        // The tyres share the car's position and velocity, but take a distance curve of their own.
        _audio.Move(_tyreVoice, place with { Curve = DistanceCurve.Detail });
    }

    public void SetIgnition(bool on) => _controls.Ignition = on;

    public void SetStarter(bool on) => _controls.Starter = on;

    public void Dispose()
    {
        _audio.Stop(_engineVoice, 0.15f);
        _audio.Stop(_tyreVoice, 0.15f);
    }
}
