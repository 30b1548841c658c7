using Movaria.Sound;
using Movaria.Sound.Mixing;

namespace Movaria.Game.Audio;

// Every play has an id of its own; the empty one means "no play". Sounds run in real time, also in a pause.
public sealed partial class AudioManager
{
    private readonly List<Playback> _plays = new(32);
    private readonly Stack<Playback> _spare = new(Enumerable.Range(0, 32).Select(_ => new Playback()));
    private readonly HashSet<AudioElementID> _unknown = [];

    /// <summary>The last frame in which the game began a sound of the interface.</summary>
    internal long LastInterfaceFrame { get; set; } = -1;

    /// <param name="customAudioSource">Plays from this voice's place, at its volume, and ends with it.</param>
    public Guid Play(AudioElementID audioElementId, Voice? customAudioSource = null, PlayManner manner = default) =>
        ElementOf(audioElementId) is { } element ? Play(element, customAudioSource, manner) : Guid.Empty;

    /// <inheritdoc cref="Play(AudioElementID, Voice?, PlayManner)"/>
    public Guid Play(AudioElement audioElement, Voice? customAudioSource = null, PlayManner manner = default)
    {
        if (audioElement.AudioCategory == AudioCategoryID.UI)
        {
            // Two handlers of one click are one click.
            if (manner is { Loop: false, OnStop: null } && StartedThisFrame(audioElement) is { } same)
                return same.Id;
            LastInterfaceFrame = Time.Frame;
        }

        if (_sound.Library.Open(audioElement.AudioClip, manner.Loop) is not { } source)
            return Guid.Empty;

        var options = new PlayOptions
        {
            Volume = Decibels.FromGain((manner.Volume ?? audioElement.Volume).Pick(manner.RandomVolume)),
            Pitch = MathF.Max(0.01f, MathF.Abs((manner.Pitch ?? audioElement.Pitch).Pick(manner.RandomPitch))),
            Loop = manner.Loop,
            FadeIn = manner.FadeIn,
            Priority = audioElement.AudioCategory == AudioCategoryID.Ambient ? 2 : 6,
        };
        var group = Configuration[audioElement.AudioCategory].Group;
        var handle = customAudioSource.Alive?.Play(source, group, options) ?? _sound.Mixer.Play(source, group, options);
        double seconds = _sound.Library.SecondsOf(audioElement.AudioClip) / options.Pitch;
        bool endsByItself = !manner.Loop;
        var play = _spare.TryPop(out var spare) ? spare : new Playback();
        (play.Id, play.Element, play.Handle, play.Frame) = (Guid.NewGuid(), audioElement, handle, Time.Frame);
        (play.Volume, play.OnStop) = (options.Volume, endsByItself ? manner.OnStop : null);
        (play.Source, play.HasSource) = (customAudioSource.Alive, customAudioSource.IsAlive);
        (play.FadeOut, play.FadesAt) = (
            manner.FadeOut,
            endsByItself && manner.FadeOut > 0 ? Time.RealNow + seconds - manner.FadeOut : double.MaxValue
        );
        _plays.Add(play);
        return play.Id;
    }

    /// <summary>Plays from an object's place and moves with it.</summary>
    public Guid PlayAt(AudioElementID audioElementId, SceneObject audioSourceLocation, PlayManner manner = default) =>
        ElementOf(audioElementId) is { } element ? PlayAt(element, audioSourceLocation, manner) : Guid.Empty;

    /// <inheritdoc cref="PlayAt(AudioElementID, SceneObject, PlayManner)"/>
    public Guid PlayAt(AudioElement audioElement, SceneObject audioSourceLocation, PlayManner manner = default)
    {
        if (!audioSourceLocation.IsAlive || !audioSourceLocation.ActiveInHierarchy)
            return Guid.Empty;

        var voice = audioSourceLocation.Add(new Voice());
        var id = Play(audioElement, voice, manner);
        if (Find(id) is { } play)
            play.OwnsSource = true;
        else
            voice.Destroy();
        return id;
    }

    /// <summary>True until the sound, or its fade-out, has ended.</summary>
    public bool IsPlaying(Guid id) => Find(id) is not null;

    /// <summary>Holds one play silent while it runs on. Not for a play through a voice, which has a volume of its own.</summary>
    public IDisposable? Mute(Guid id, CancellationToken until = default)
    {
        if (Find(id) is not { } play)
            return null;

        if (play.Muted is null)
        {
            var (handle, volume) = (play.Handle, play.Volume);
            play.Muted = new Holds();
            play.Muted.Changed += isMuted => _sound.Mixer.SetVolume(handle, isMuted ? Decibels.Silence : volume);
        }

        return play.Muted.Take(until);
    }

    /// <summary>Does nothing but a line in the log if the play has ended. Its callback doesn't come.</summary>
    public void Stop(Guid id, float fade = 0)
    {
        if (Find(id) is { } play)
            Stop(play, fade);
        else
            Log.Info($"Audio with id {id} is not playing");
    }

    public void StopAll(AudioCategoryID audioCategoryID, float fade = 0) =>
        _plays.FindAll(play => play.Element.AudioCategory == audioCategoryID).ForEach(play => Stop(play, fade));

    public void StopAll(float fade = 0) => _plays.ToList().ForEach(play => Stop(play, fade));

    private AudioElement? ElementOf(AudioElementID id)
    {
        var element = _elements.Get(id);
        if (element is null && _unknown.Add(id))
            Log.Warning($"There is no sound {id}.");
        return element;
    }

    private void Stop(Playback play, float fade)
    {
        (play.OnStop, play.FadesAt) = (null, double.MaxValue);
        _sound.Mixer.Stop(play.Handle, MathF.Max(fade, 0.02f));
        if (fade <= 0)
            Forget(play);
    }

    private void FollowPlays()
    {
        // From the end, and with a look at the count: a callback may start and stop others.
        for (int i = _plays.Count - 1; i >= 0; i = Math.Min(i, _plays.Count) - 1)
        {
            var play = _plays[i];
            bool hasEnded = !_sound.Mixer.IsPlaying(play.Handle);
            if (!hasEnded && Time.RealNow < play.FadesAt)
                continue;

            var (id, callback) = (play.Id, play.HasSource && play.Source.Alive?.ActiveAndEnabled != true ? null : play.OnStop);
            Stop(play, hasEnded ? 0 : play.FadeOut);
            callback?.Invoke(id);
        }
    }

    private void Forget(Playback play)
    {
        _plays.Remove(play);
        if (play.OwnsSource)
            play.Source.Alive?.Destroy();
        (play.Id, play.Source, play.Muted, play.OwnsSource) = (Guid.Empty, null, null, false);
        _spare.Push(play);
    }

    private Playback? Find(Guid id)
    {
        foreach (var play in _plays)
        {
            if (play.Id == id)
                return play;
        }

        return null;
    }

    private Playback? StartedThisFrame(AudioElement element)
    {
        foreach (var play in _plays)
        {
            if (play.Frame == Time.Frame && play.Element == element)
                return play;
        }

        return null;
    }

    // Used again and again, so that a sound makes no garbage.
    private sealed class Playback
    {
        public Guid Id { get; set; }
        public AudioElement Element { get; set; } = null!;
        public VoiceHandle Handle { get; set; }
        public long Frame { get; set; }
        public float Volume { get; set; }
        public Holds? Muted { get; set; }
        public float FadeOut { get; set; }
        public double FadesAt { get; set; }
        public Action<Guid>? OnStop { get; set; }
        public Voice? Source { get; set; }
        public bool HasSource { get; set; }
        public bool OwnsSource { get; set; }
    }
}
