using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Movaria.Sound.Sources;

namespace Movaria.Sound.Mixing;

/// <summary>Refers to a playing sound. Stays harmless after the sound has ended.</summary>
public readonly record struct VoiceHandle(int Slot, int Generation)
{
    public static readonly VoiceHandle None = new(-1, 0);
}

/// <summary>What the game thread may change at any moment. Single floats: reading a value one block late does no harm.</summary>
internal sealed class VoiceControls
{
    public volatile float Gain;
    public volatile float Pan;
    public volatile float Pitch;
    public volatile float Cutoff;
}

internal enum VoiceCommandKind
{
    Start,
    Stop,
}

internal readonly record struct VoiceCommand(
    VoiceCommandKind Kind,
    int Slot,
    SoundSource? Source = null,
    MixGroup? Group = null,
    float FadeSeconds = 0f,
    int Priority = 0,
    bool Loop = false
);

/// <summary>One playing sound, owned by the audio thread.</summary>
internal sealed class Voice
{
    /// <summary>Short enough to keep the attack of a drum, long enough to hide any jump.</summary>
    private const int DeclickFrames = 48;

    /// <summary>Two octaves up is more than any sound survives; it also bounds the work per block.</summary>
    private const double MaxStep = 4.0;

    public const int MaxFramesPerBlock = (int)(AudioFormat.BlockFrames * MaxStep) + 8;

    private readonly float[] _history = new float[8];
    private SoundSource _source = null!;
    private long _cursor;
    private double _fraction;
    private Vector2 _gain;
    private float _cutoff;
    private Vector2 _filtered;
    private float _fade,
        _fadeStep;
    private bool _loop,
        _fresh,
        _stopping,
        _ended;

    public VoiceControls Controls { get; } = new();
    public MixGroup Group { get; private set; } = null!;
    public int Priority { get; private set; }
    public bool Active { get; private set; }
    public bool Real { get; set; }

    private bool HasFadedOut => _stopping && _fade <= 0f;

    public void Start(in VoiceCommand command)
    {
        _source = command.Source!;
        Group = command.Group!;
        Priority = command.Priority;
        _loop = command.Loop;
        _cursor = 0;
        _fraction = 0;
        _fade = 0f;
        _fadeStep = 1f / MathF.Max(DeclickFrames, command.FadeSeconds * AudioFormat.SampleRate);
        _fresh = true;
        _stopping = _ended = false;
        _filtered = Vector2.Zero;
        _history.AsSpan().Clear();
        Active = true;
        Real = true;
    }

    /// <summary>Of two stops the quicker one counts.</summary>
    public void Stop(float fadeSeconds)
    {
        float step = -1f / MathF.Max(DeclickFrames * 4, fadeSeconds * AudioFormat.SampleRate);
        _fadeStep = _stopping ? MathF.Min(_fadeStep, step) : step;
        _stopping = true;
    }

    public void End()
    {
        Active = false;
        _source = null!;
    }

    /// <summary>Keeps time without making sound. Returns false when the voice is over.</summary>
    public bool Skip(int frames)
    {
        _fade = Math.Clamp(_fade + frames * _fadeStep, 0f, 1f);
        if (_ended || HasFadedOut)
            return false;
        _gain = Vector2.Zero;
        double moved = _fraction + frames * Step();
        int whole = (int)moved;
        _fraction = moved - whole;
        return _source.Skip(whole, ref _cursor, _loop);
    }

    /// <summary>Adds this voice to its group. Returns false when the voice is over.</summary>
    public bool Render(Span<float> staging, bool audible)
    {
        const int count = AudioFormat.BlockFrames;
        int channels = _source.Channels;
        double step = Step();

        // Staging holds the last four frames of the previous block, then the fresh ones.
        int needed = (int)(_fraction + count * step);
        int history = 4 * channels;
        _history.AsSpan(0, history).CopyTo(staging);
        var fresh = staging.Slice(history, needed * channels);
        int read = _ended ? 0 : _source.Read(fresh, ref _cursor, _loop);
        if (read < needed)
        {
            fresh[(read * channels)..].Clear();
            _ended = true;
        }
        bool finished = _ended && read == 0;

        var target = TargetGain(audible, channels);
        if (_fresh)
        {
            // With zeros before it, a sound that begins on a crest would jump some frames into its fade.
            for (int i = 0; i < history && read > 0; i++)
                staging[i] = fresh[i % channels];
            (_gain, _cutoff, _fresh) = (target, Controls.Cutoff, false);
        }
        _cutoff += (Controls.Cutoff - _cutoff) * 0.3f;
        float open = _cutoff >= 18000f ? 1f : 1f - MathF.Exp(-MathF.Tau * _cutoff / AudioFormat.SampleRate);

        // Both channels go as one vector, and all that changes per frame stays in registers: this is the mixer's hot loop.
        var output = MemoryMarshal.Cast<float, Vector2>(Group.Buffer.AsSpan());
        var pairs = MemoryMarshal.Cast<float, Vector2>(staging);
        var (gain, gainStep, filtered) = (_gain, (target - _gain) / count, _filtered);
        var (fade, fadeStep, position) = (_fade, _fadeStep, _fraction);
        for (int i = 0; i < output.Length; i++)
        {
            fade += fadeStep;
            if (fade is < 0f or > 1f)
                (fade, fadeStep) = (fade < 0f ? 0f : 1f, 0f);

            int at = (int)position;
            float t = (float)(position - at);
            position += step;
            var sample =
                channels == 1
                    ? Interpolate(new(staging[at]), new(staging[at + 1]), new(staging[at + 2]), new(staging[at + 3]), t)
                    : Interpolate(pairs[at], pairs[at + 1], pairs[at + 2], pairs[at + 3], t);
            filtered += (sample - filtered) * open;
            gain += gainStep;
            output[i] += filtered * gain * fade;
        }
        (_gain, _fade, _fadeStep) = (gain, fade, fadeStep);
        _filtered = filtered.LengthSquared() < 1e-20f ? Vector2.Zero : filtered; // denormal numbers are slow
        _fraction = position - needed;
        staging.Slice(needed * channels, history).CopyTo(_history);
        Group.HasInput = true;
        return !finished && !HasFadedOut;
    }

    private double Step() => Math.Clamp(Controls.Pitch, 0.01, MaxStep);

    private Vector2 TargetGain(bool audible, int channels)
    {
        float gain = audible ? Controls.Gain : 0f;
        float pan = Controls.Pan;
        float angle = (pan + 1f) * MathF.PI / 4f; // equal power
        return gain * (channels == 1 ? new Vector2(MathF.Cos(angle), MathF.Sin(angle)) : Vector2.Min(Vector2.One, new(1f - pan, 1f + pan)));
    }

    /// <summary>Cubic Hermite: keeps the highs of a pitched sound clean enough at a quarter of a sinc's price.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector2 Interpolate(Vector2 a, Vector2 b, Vector2 c, Vector2 d, float t)
    {
        var c1 = 0.5f * (c - a);
        var c2 = a - 2.5f * b + 2f * c - 0.5f * d;
        var c3 = 0.5f * (d - a) + 1.5f * (b - c);
        return ((c3 * t + c2) * t + c1) * t + b;
    }
}
