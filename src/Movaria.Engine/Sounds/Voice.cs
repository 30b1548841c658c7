using Movaria.Sound;
using Movaria.Sound.Mixing;
using Movaria.Sound.Sources;
using Movaria.Sound.Spatial;

namespace Movaria.Engine.Sounds;

/// <summary>Makes one sound at a time, which comes from its object and ends when that is switched off or destroyed.</summary>
public sealed class Voice : Component
{
    [Inject]
    private SoundModule _sound;

    private VoiceHandle _handle = VoiceHandle.None;
    private PlayOptions _options;
    private Movement _movement;

    /// <summary>How far it carries; null for a sound that is all around the listener.</summary>
    public DistanceCurve? Curve { get; init; } = DistanceCurve.Engine;

    /// <summary>A factor on the level with which the sound was started.</summary>
    public float Volume { get; set; } = 1;

    /// <summary>A factor on the pitch with which the sound was started.</summary>
    public float Pitch { get; set; } = 1;

    public bool IsPlaying => _sound.Mixer.IsPlaying(_handle);

    private float Level => _options.Volume + Decibels.FromGain(Volume);

    /// <summary>Takes the place of what it has played so far.</summary>
    public VoiceHandle Play(SoundSource source, MixGroup group, PlayOptions? options = null)
    {
        Stop();
        if (!ActiveAndEnabled)
        {
            source.Release();
            return VoiceHandle.None;
        }

        _options = options ?? new PlayOptions();
        Emitter? place = Curve is { } curve ? new Emitter(Transform.Position, Vector3.Zero, curve) : null;
        return _handle = _sound.Mixer.Play(source, group, _options with { Volume = Level, Pitch = _options.Pitch * Pitch, Emitter = place });
    }

    public void Stop(float fade = 0.05f)
    {
        _sound.Mixer.Stop(_handle, fade);
        _handle = VoiceHandle.None;
    }

    internal void Follow()
    {
        if (!IsPlaying)
            return;

        _sound.Mixer.SetVolume(_handle, Level);
        _sound.Mixer.SetPitch(_handle, _options.Pitch * Pitch);
        if (Curve is { } curve)
            _sound.Mixer.Move(_handle, new Emitter(Transform.Position, _movement.Follow(Transform.Position, Time.Delta), curve));
    }

    protected override void OnEnabled() => _sound.Voices.Add(this);

    protected override void OnDisabled()
    {
        _sound.Voices.Remove(this);
        Stop();
    }
}
