using Movaria.Game.Audio;

namespace Movaria.Game.City.Sounds;

/// <summary>
/// The sound of one place, which goes on until another takes its turn. The cities have a <see cref="DistrictAmbience"/>;
/// this and its two helpers are for a scene whose builder names each place's sound.
/// </summary>
public sealed class AmbientAudioManager : Component
{
    private const float CrossFade = 3;

    private Guid _playing;

    public AudioElement? CurrentAudioclip { get; private set; }

    public void Swap(AudioElement audioclip)
    {
        if (audioclip == CurrentAudioclip || AudioManager.InstanceOrNull is not { } audio)
            return;

        audio.Stop(_playing, CrossFade);
        (CurrentAudioclip, _playing) = (audioclip, audio.Play(audioclip, manner: new() { FadeIn = CrossFade, Loop = true }));
    }

    protected override void OnDestroyed() => AudioManager.InstanceOrNull?.Stop(_playing);
}

/// <summary>Brings a template with an <see cref="AmbientAudioManager"/> into the world.</summary>
public sealed class AmbientSpawnerAudioManager : Component
{
    public required string AmbientAudioManager { get; init; }

    protected override void OnCreated() => World.Spawn(AmbientAudioManager);
}

/// <summary>Gives its clip to the manager that it lies below. Without a manager or a clip its object is switched off.</summary>
public sealed class AmbientSwapAudioManager : Component
{
    private AmbientAudioManager? _audioManager;

    public AudioElement? Audioclip { get; init; }

    protected override void OnCreated()
    {
        _audioManager = Object.GetInParents<AmbientAudioManager>();
        if (!_audioManager.IsAlive || Audioclip is null)
            Object.Active = false;
    }

    protected override void OnEnabled() => _audioManager.Alive?.Swap(Audioclip!);
}
