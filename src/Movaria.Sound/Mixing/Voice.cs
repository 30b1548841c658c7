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
    Pause,
    Resume,
}

internal readonly record struct VoiceCommand(
    VoiceCommandKind Kind,
    int Slot,
    SoundSource? Source = null,
    MixGroup? Group = null,
    long Frame = 0,
    float FadeSeconds = 0f,
    int Priority = 0,
    bool Loop = false
);

/// <summary>One playing sound, owned by the audio thread.</summary>
internal sealed class Voice
{
    /// <summary>Short enough to keep the attack of a drum, long enough to hide any jump.</summary>
    private const int DeclickFrames = 48;

    /// <summary>Four octaves up or down is more than any sound survives; it also bounds the work per block.</summary>
    private const double MaxStep = 4.0;

    public const int MaxFramesPerBlock = (int)(AudioFormat.BlockFrames * MaxStep) + 8;

    private readonly float[] _history = new float[8];
    private SoundSource _source = null!;
    private long _cursor;
    private double _fraction;
    private float _left,
        _right;
    private float _cutoff;
    private float _filterLeft,
        _filterRight;
    private float _fade,
        _fadeStep;
    private bool _loop,
        _fresh,
        _stopping,
        _ended;
    private long _stopFrame;
    private int _stopFadeFrames;

    public VoiceControls Controls { get; } = new();
    public MixGroup Group { get; private set; } = null!;
    public int Priority { get; private set; }
    public bool Active { get; private set; }
    public bool Paused { get; private set; }
    public bool Real { get; set; }
    public long StartFrame { get; private set; }

    public void Start(in VoiceCommand command)
    {
        _source = command.Source!;
        Group = command.Group!;
        Priority = command.Priority;
        StartFrame = command.Frame;
        _loop = command.Loop;
        _cursor = 0;
        _fraction = 0;
        _fade = 0f;
        _fadeStep = 1f / MathF.Max(DeclickFrames, command.FadeSeconds * AudioFormat.SampleRate);
        _stopFrame = long.MaxValue;
        _fresh = true;
        _stopping = _ended = Paused = false;
        _filterLeft = _filterRight = 0f;
        _history.AsSpan().Clear();
        Active = true;
        Real = true;
    }

    public void Stop(long frame, float fadeSeconds)
    {
        int fadeFrames = Math.Max(DeclickFrames * 4, (int)(fadeSeconds * AudioFormat.SampleRate));
        if (_stopping && fadeFrames >= _stopFadeFrames)
            return;
        (_stopFrame, _stopFadeFrames, _stopping) = (frame, fadeFrames, false);
    }

    public void SetPaused(bool paused) => Paused = paused;

    public void End()
    {
        Active = false;
        _source = null!;
    }

    /// <summary>Keeps time without making sound. Returns false when the voice is over.</summary>
    public bool Skip(long now, int frames)
    {
        int offset = (int)Math.Clamp(StartFrame - now, 0, frames);
        if (_ended || _stopFrame <= now + frames - _stopFadeFrames)
            return false;
        _left = _right = 0f;
        _fade = 1f;
        double moved = _fraction + (frames - offset) * Step();
        int whole = (int)moved;
        _fraction = moved - whole;
        return _source.Skip(whole, ref _cursor, _loop);
    }

    /// <summary>Adds this voice to its group. Returns false when the voice is over.</summary>
    public bool Render(long now, int frames, Span<float> staging, bool audible)
    {
        int offset = (int)Math.Clamp(StartFrame - now, 0, frames);
        if (offset == frames)
            return true;

        int count = frames - offset;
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

        GainTargets(audible, channels, out float leftTarget, out float rightTarget);
        if (_fresh)
        {
            // With zeros before it, a sound that begins on a crest would jump some frames into its fade.
            for (int i = 0; i < history && read > 0; i++)
                staging[i] = fresh[i % channels];
            (_left, _right, _cutoff, _fresh) = (leftTarget, rightTarget, Controls.Cutoff, false);
        }
        float leftStep = (leftTarget - _left) / count,
            rightStep = (rightTarget - _right) / count;
        _cutoff += (Controls.Cutoff - _cutoff) * 0.3f;
        float open = _cutoff >= 18000f ? 1f : 1f - MathF.Exp(-MathF.Tau * _cutoff / AudioFormat.SampleRate);

        var output = Group.Buffer.AsSpan(offset * 2, count * 2);
        double position = _fraction;
        for (int i = 0; i < count; i++)
        {
            if (now + offset + i >= _stopFrame && !_stopping)
            {
                _stopping = true;
                _fadeStep = -1f / _stopFadeFrames;
            }
            _fade = Math.Clamp(_fade + _fadeStep, 0f, 1f);

            int frame = (int)position;
            float t = (float)(position - frame);
            position += step;

            float left,
                right;
            if (channels == 1)
            {
                left = right = Interpolate(staging[frame], staging[frame + 1], staging[frame + 2], staging[frame + 3], t);
            }
            else
            {
                int at = frame * 2;
                left = Interpolate(staging[at], staging[at + 2], staging[at + 4], staging[at + 6], t);
                right = Interpolate(staging[at + 1], staging[at + 3], staging[at + 5], staging[at + 7], t);
            }
            _filterLeft += (left - _filterLeft) * open;
            _filterRight += (right - _filterRight) * open;

            _left += leftStep;
            _right += rightStep;
            output[i * 2] += _filterLeft * _left * _fade;
            output[i * 2 + 1] += _filterRight * _right * _fade;
        }
        _fraction = position - needed;
        staging.Slice(needed * channels, history).CopyTo(_history);
        Group.HasInput = true;
        return !finished && !(_stopping && _fade <= 0f);
    }

    private double Step() =>
        Math.Clamp(Controls.Pitch, 0.01, MaxStep * AudioFormat.SampleRate / _source.SampleRate) * _source.SampleRate / AudioFormat.SampleRate;

    private void GainTargets(bool audible, int channels, out float left, out float right)
    {
        float gain = audible ? Controls.Gain : 0f;
        float pan = Controls.Pan;
        if (channels == 1)
        {
            float angle = (pan + 1f) * MathF.PI / 4f; // equal power
            (left, right) = (gain * MathF.Cos(angle), gain * MathF.Sin(angle));
        }
        else
        {
            (left, right) = (gain * MathF.Min(1f, 1f - pan), gain * MathF.Min(1f, 1f + pan));
        }
    }

    /// <summary>Cubic Hermite: keeps the highs of a pitched sound clean enough at a quarter of a sinc's price.</summary>
    private static float Interpolate(float a, float b, float c, float d, float t)
    {
        float c1 = 0.5f * (c - a);
        float c2 = a - 2.5f * b + 2f * c - 0.5f * d;
        float c3 = 0.5f * (d - a) + 1.5f * (b - c);
        return ((c3 * t + c2) * t + c1) * t + b;
    }
}
