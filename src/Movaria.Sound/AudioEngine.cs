using Movaria.Sound.Mixing;
using Movaria.Sound.Output;
using Movaria.Sound.Sources;
using Movaria.Sound.Spatial;

namespace Movaria.Sound;

/// <summary>The game's way to make sound. Call it from the game thread only.</summary>
/// <remarks>Without a device everything works as usual, just silently; a device that appears later is picked up.</remarks>
public sealed class AudioEngine : IDisposable
{
    private const double FirstRetrySeconds = 3.0,
        LongestRetrySeconds = 60.0;
    private const double StalledSeconds = 2.0;

    private readonly List<MixGroup> _groups = [];
    private readonly Mixer _mixer;
    private readonly Slot[] _slots = new Slot[Mixer.MaxVoices];
    private readonly Stack<int> _free = new(Mixer.MaxVoices);
    private SdlOutput? _output;
    private long _lastClock;
    private double _secondsWithoutProgress;
    private double _retrySeconds;
    private double _silentFrames;
    private bool _wantsDevice;

    private struct Slot
    {
        public int Generation;
        public bool Playing;
        public SoundSource? Source;
        public MixGroup Group;
        public float Volume;
        public float Pitch;
        public Emitter? Emitter;
    }

    public AudioEngine(int realVoices = 48)
    {
        Master = new MixGroup("Master", null, 0, null, limited: true);
        _groups.Add(Master);
        _mixer = new Mixer(_groups, realVoices);
        for (int i = Mixer.MaxVoices - 1; i >= 0; i--)
            _free.Push(i);
    }

    public MixGroup Master { get; }
    public SnapshotBlender Snapshots { get; } = new();
    public Listener Listener { get; set; } = new(default, default, Vector3.UnitZ, Vector3.UnitY);

    public int PlayingVoices => Mixer.MaxVoices - _free.Count;
    public int RealVoices => _mixer.RealVoices;

    /// <summary>How many sounds have been started so far.</summary>
    public int Started { get; private set; }

    /// <summary>Sounds dropped because their source threw an exception.</summary>
    public int Faults => _mixer.Faults;

    /// <summary>Groups are the fixed skeleton of the mix: create them all before <see cref="Open"/>.</summary>
    public MixGroup AddGroup(string name, MixGroup? parent = null, Effects.Reverb? room = null)
    {
        if (_output != null)
            throw new InvalidOperationException("Groups must be created before the device is opened.");
        var group = new MixGroup(name, parent ?? Master, _groups.Count, room, limited: false);
        _groups.Add(group);
        return group;
    }

    /// <summary>Returns false when there is no device; the game goes on in silence.</summary>
    public bool Open()
    {
        _wantsDevice = true;
        _output ??= SdlOutput.TryOpen(_mixer.Render);
        (_lastClock, _secondsWithoutProgress) = (_mixer.Clock, 0);
        // Looking costs time, and some drivers complain on the terminal each time.
        _retrySeconds = _output == null ? Math.Clamp(2 * _retrySeconds, FirstRetrySeconds, LongestRetrySeconds) : 0;
        return _output != null;
    }

    public VoiceHandle Play(SoundSource source, MixGroup group) => Play(source, group, new PlayOptions());

    public VoiceHandle Play(SoundSource source, MixGroup group, PlayOptions options)
    {
        if (_free.Count == 0)
        {
            source.Release();
            return VoiceHandle.None;
        }

        Started++;
        int slot = _free.Pop();
        ref var state = ref _slots[slot];
        state = new Slot
        {
            Generation = state.Generation + 1,
            Playing = true,
            Source = source,
            Group = group,
            Volume = options.Volume,
            Pitch = options.Pitch,
            Emitter = options.Emitter,
        };
        ApplyControls(slot);
        var command = new VoiceCommand(VoiceCommandKind.Start, slot, source, group, options.FadeIn, options.Priority, options.Loop);
        if (_mixer.Commands.TryEnqueue(command))
            return new VoiceHandle(slot, state.Generation);

        Free(slot);
        return VoiceHandle.None;
    }

    public void Stop(VoiceHandle voice, float fadeSeconds = 0.02f)
    {
        if (IsPlaying(voice))
            _mixer.Commands.TryEnqueue(new VoiceCommand(VoiceCommandKind.Stop, voice.Slot, FadeSeconds: fadeSeconds));
    }

    public bool IsPlaying(VoiceHandle voice) => voice.Slot >= 0 && _slots[voice.Slot].Playing && _slots[voice.Slot].Generation == voice.Generation;

    public void SetVolume(VoiceHandle voice, float decibels)
    {
        if (!IsPlaying(voice))
            return;
        _slots[voice.Slot].Volume = decibels;
        ApplyControls(voice.Slot);
    }

    public void SetPitch(VoiceHandle voice, float pitch)
    {
        if (!IsPlaying(voice))
            return;
        _slots[voice.Slot].Pitch = pitch;
        ApplyControls(voice.Slot);
    }

    public void Move(VoiceHandle voice, in Emitter emitter)
    {
        if (IsPlaying(voice))
            _slots[voice.Slot].Emitter = emitter; // heard from the next Update on
    }

    /// <summary>Once per frame, with the seconds that have passed.</summary>
    public void Update(float seconds)
    {
        if (_wantsDevice)
            WatchDevice(seconds);
        while (_mixer.Ended.TryDequeue(out int slot))
            Free(slot);
        Snapshots.Update(seconds);
        for (int i = 0; i < _slots.Length; i++)
        {
            if (_slots[i].Playing)
                ApplyControls(i);
        }
    }

    /// <summary>Mixes without a device, for recordings and tests.</summary>
    public void Render(Span<float> stereo)
    {
        if (_output != null)
            throw new InvalidOperationException("The device is pulling the sound already.");
        _mixer.Render(stereo);
    }

    /// <summary>In place of <see cref="Render"/>: sounds end when they should, but nothing is computed.</summary>
    public void PassInSilence(float seconds)
    {
        _silentFrames += seconds * (double)AudioFormat.SampleRate;
        _mixer.Advance((int)_silentFrames);
        _silentFrames %= 1;
    }

    private void WatchDevice(float seconds)
    {
        _secondsWithoutProgress += seconds;
        if (_output == null)
        {
            PassInSilence(seconds);
            if (_secondsWithoutProgress > _retrySeconds)
                Open();
        }
        else if (_mixer.Clock != _lastClock)
            (_lastClock, _secondsWithoutProgress) = (_mixer.Clock, 0);
        else if (_secondsWithoutProgress > StalledSeconds)
        {
            // Some drivers stop asking for sound when a device vanishes or the machine wakes up.
            _output.Dispose();
            _output = null;
            PassInSilence(0);
            Open();
        }
    }

    private void Free(int slot)
    {
        ref var state = ref _slots[slot];
        state.Source?.Release();
        state = new Slot { Generation = state.Generation };
        _free.Push(slot);
    }

    private void ApplyControls(int slot)
    {
        ref var state = ref _slots[slot];
        var heard = state.Emitter is { } emitter ? SpatialModel.Hear(Listener, emitter) : new Hearing(1f, 0f, 1f, 20000f);
        var controls = _mixer.Controls(slot);
        controls.Gain = Decibels.ToGain(state.Volume) * heard.Gain;
        controls.Pan = heard.Pan;
        controls.Pitch = state.Pitch * heard.Pitch * state.Group.TotalPitch;
        controls.Cutoff = heard.Cutoff;
    }

    public void Dispose()
    {
        _output?.Dispose();
        _output = null;
        foreach (var slot in _slots)
            slot.Source?.Release();
    }
}
