using Movaria.Game.Driving;
using Movaria.Sound;
using Movaria.Sound.Mixing;
using Movaria.Sound.Sources;

namespace Movaria.Game.Audio.Vehicles;

/// <summary>A sound of the player's own car. The camera is always near it, so it is all around the listener.</summary>
public abstract class CarSound : Component
{
    private const int Priority = 8;

    [Inject]
    private SoundModule _sound;

    protected VehicleController Car => field = field.Alive ?? Object.GetInParents<VehicleController>()!;

    protected bool IsHeard => Car.IsAwake && !Car.IsMuted;

    protected static AudioConfiguration Mix => AudioManager.Instance.Configuration;

    /// <summary>A voice for a sound that lasts.</summary>
    protected Voice AddVoice() => Object.Add(new Voice { Curve = null, Volume = 0 });

    protected static void Run(Voice voice, SoundSource source, MixGroup group, float decibels) =>
        voice.Play(
            source,
            group,
            new PlayOptions
            {
                Volume = decibels,
                Priority = Priority,
                Loop = true,
                FadeIn = 0.01f,
            }
        );

    protected SoundSource? Open(string file, bool loop = false) => _sound.Library.Open(file, loop);

    protected void PlayOnce(string file, MixGroup group, float decibels = 0, float pitch = 1)
    {
        if (IsHeard && Open(file) is { } source)
            _sound.Mixer.Play(
                source,
                group,
                new PlayOptions
                {
                    Volume = decibels,
                    Pitch = pitch,
                    Priority = Priority,
                }
            );
    }
}
