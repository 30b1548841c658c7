namespace Movaria.Sound.Mixing;

/// <summary>Turns voices into sound, block by block. Everything here runs on whichever thread pulls the sound.</summary>
/// <remarks>
/// The game thread talks to it only through <see cref="VoiceControls"/>, group parameters and one command queue,
/// and hears back through a queue of ended voices. Nothing here locks or allocates.
/// </remarks>
internal sealed class Mixer
{
    public const int MaxVoices = 256;

    /// <summary>Below this a voice is not rendered at all.</summary>
    private const float Inaudible = 0.0003f;

    private readonly List<MixGroup> _groups;
    private readonly Voice[] _voices = new Voice[MaxVoices];
    private readonly float[] _scores = new float[MaxVoices];
    private readonly float[] _staging = new float[Voice.MaxFramesPerBlock * 2];
    private int _blockPosition = AudioFormat.BlockFrames;
    private long _clock;
    private int _blocksToFadeIn;

    public Mixer(List<MixGroup> groups, int realVoices)
    {
        _groups = groups;
        RealVoiceLimit = realVoices;
        for (int i = 0; i < _voices.Length; i++)
            _voices[i] = new Voice();
    }

    public SingleProducerQueue<VoiceCommand> Commands { get; } = new(1024);
    public SingleProducerQueue<int> Ended { get; } = new(MaxVoices * 2);
    public int RealVoiceLimit { get; }
    public int RealVoices { get; private set; }
    public int Faults { get; private set; }

    /// <summary>Frames mixed since the start; while it stands still, no device pulls the sound.</summary>
    public long Clock => Volatile.Read(ref _clock);

    public VoiceControls Controls(int slot) => _voices[slot].Controls;

    /// <summary>Fills any number of interleaved stereo frames.</summary>
    public void Render(Span<float> output)
    {
        var master = _groups[0].Buffer;
        while (output.Length > 0)
        {
            if (_blockPosition == AudioFormat.BlockFrames)
            {
                RenderBlock();
                _blockPosition = 0;
            }
            int floats = Math.Min(output.Length, (AudioFormat.BlockFrames - _blockPosition) * 2);
            master.AsSpan(_blockPosition * 2, floats).CopyTo(output);
            output = output[floats..];
            _blockPosition += floats / 2;
        }
    }

    /// <summary>Lets time pass while there is no device: sounds end when they should, nothing is computed.</summary>
    public void Advance(int frames)
    {
        ReadCommands();
        (_blockPosition, _blocksToFadeIn) = (AudioFormat.BlockFrames, 2);
        for (int i = 0; i < _voices.Length; i++)
        {
            var voice = _voices[i];
            if (voice.Active && !voice.Skip(frames))
                End(i);
        }
        Volatile.Write(ref _clock, _clock + frames);
    }

    private void RenderBlock()
    {
        const int frames = AudioFormat.BlockFrames;
        ReadCommands();
        foreach (var group in _groups)
        {
            group.Buffer.AsSpan().Clear();
            group.HasInput = false;
        }

        float threshold = AudibleThreshold();
        int real = 0;
        for (int i = 0; i < _voices.Length; i++)
        {
            var voice = _voices[i];
            if (!voice.Active)
                continue;
            bool audible = _scores[i] >= threshold && real < RealVoiceLimit;
            bool alive = Continue(voice, audible);
            voice.Real = audible;
            if (audible)
                real++;
            if (!alive)
                End(i);
        }
        RealVoices = real;

        // Children were created after their parents, so going backwards mixes leaves first.
        for (int i = _groups.Count - 1; i >= 0; i--)
            _groups[i].Process(frames);
        Volatile.Write(ref _clock, _clock + frames);
        if (_blocksToFadeIn > 0)
            FadeIn(_groups[0].Buffer, --_blocksToFadeIn == 0);
    }

    // Filters and limiter still hold what they heard last: a new device must not begin in the middle of that wave.
    private static void FadeIn(Span<float> block, bool isClean)
    {
        for (int i = 0; i < block.Length; i++)
            block[i] *= isClean ? (float)i / block.Length : 0;
    }

    /// <summary>A sound that fails is dropped; the others play on.</summary>
    private bool Continue(Voice voice, bool audible)
    {
        try
        {
            if (audible || voice.Real)
                return voice.Render(_staging, audible); // the last block fades out
            return voice.Skip(AudioFormat.BlockFrames);
        }
        catch (Exception)
        {
            Faults++;
            return false;
        }
    }

    /// <summary>Scores every voice; when too many want to sound, returns the score of the last one that may.</summary>
    private float AudibleThreshold()
    {
        Span<float> candidates = stackalloc float[MaxVoices];
        int count = 0;
        for (int i = 0; i < _voices.Length; i++)
        {
            var voice = _voices[i];
            _scores[i] = 0f;
            if (!voice.Active || voice.Controls.Gain < Inaudible)
                continue;
            // Priority decides first, loudness among equals; a bonus keeps voices from flickering in and out.
            _scores[i] = 1f + voice.Priority * 10f + MathF.Min(voice.Controls.Gain, 4f) * (voice.Real ? 1.4f : 1f);
            candidates[count++] = _scores[i];
        }
        if (count <= RealVoiceLimit)
            return 0.5f;
        candidates[..count].Sort();
        return candidates[count - RealVoiceLimit];
    }

    private void ReadCommands()
    {
        while (Commands.TryDequeue(out var command))
        {
            var voice = _voices[command.Slot];
            if (command.Kind == VoiceCommandKind.Start)
                voice.Start(command);
            else if (voice.Active)
                voice.Stop(command.FadeSeconds);
        }
    }

    private void End(int slot)
    {
        _voices[slot].End();
        Ended.TryEnqueue(slot);
    }
}
