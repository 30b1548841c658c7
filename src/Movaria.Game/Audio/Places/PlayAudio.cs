using Movaria.Sound.Spatial;

namespace Movaria.Game.Audio.Places;

/// <summary>Plays one of some sounds when it is created. A loop ends with it.</summary>
public class PlayAudio : Component
{
    public required IReadOnlyList<AudioElementID> AudioSources { get; init; }

    public bool PlayOnAwake { get; init; } = true;

    public bool Loop { get; init; }

    public Guid AudioPlayId { get; private set; }

    protected virtual Voice? Source => null;

    public virtual void Play()
    {
        StopLoopingAudio();
        AudioPlayId = AudioManager.InstanceOrNull?.Play(AudioSources[Random.Shared.Next(AudioSources.Count)], Source, new() { Loop = Loop })
            ?? Guid.Empty;
    }

    public void StopLoopingAudio()
    {
        if (!Loop)
            return;

        AudioManager.InstanceOrNull?.Stop(AudioPlayId);
        AudioPlayId = Guid.Empty;
    }

    protected override void OnCreated()
    {
        if (PlayOnAwake)
            Play();
    }

    protected override void OnDestroyed() => StopLoopingAudio();
}

/// <summary>Plays from its place, once in its life, as soon as the level has loaded.</summary>
public class PlayAudioSource : PlayAudio
{
    private Voice _src = null!;
    private bool _playing;

    public bool PlayBeforeLoadingComplete { get; init; }

    /// <summary>How far it carries.</summary>
    public DistanceCurve? Curve { get; init; } = DistanceCurve.Engine;

    protected override Voice Source => _src;

    public override void Play()
    {
        if (_playing)
            return;

        _playing = true;
        base.Play();
    }

    protected override void OnCreated()
    {
        _src = Object.Add(new Voice { Curve = Curve });
        if (PlayOnAwake && !PlayBeforeLoadingComplete)
            Listen(Topics.Loading.LOADING_COMPLETE, Play);
    }

    protected override void OnStarted()
    {
        if (PlayOnAwake && PlayBeforeLoadingComplete)
            Play();
    }
}
