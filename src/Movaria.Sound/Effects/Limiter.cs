namespace Movaria.Sound.Effects;

/// <summary>Look-ahead limiter: no sample ever leaves above the ceiling, and the gain moves without steps.</summary>
public sealed class Limiter(float ceiling = 0.89f)
{
    /// <summary>Latency of the limiter: 1.3 ms.</summary>
    public const int LookAhead = 64;

    private const float ReleaseSeconds = 0.08f;

    private readonly float[] _delayed = new float[LookAhead * 2];
    private readonly float[] _needed = [.. Enumerable.Repeat(1f, LookAhead)];
    private readonly float[] _held = [.. Enumerable.Repeat(1f, LookAhead)];
    private readonly float _release = 1f - MathF.Exp(-1f / (ReleaseSeconds * AudioFormat.SampleRate));
    private float _relaxed = 1f;
    private double _sum = LookAhead;
    private int _at;

    public void Process(Span<float> stereo)
    {
        for (int i = 0; i < stereo.Length; i += 2)
        {
            float peak = MathF.Max(MathF.Abs(stereo[i]), MathF.Abs(stereo[i + 1]));
            float gain = peak > ceiling ? ceiling / peak : 1f;

            // The smallest gain needed inside the window, released slowly, then averaged over the window:
            // the average has reached that gain exactly when the peak leaves the delay. The oldest entry
            // is overwritten only afterwards, because its sample leaves now.
            float smallest = gain < 1f || _relaxed < 1f ? MathF.Min(gain, Smallest()) : 1f;
            _needed[_at] = gain;
            _relaxed = smallest < _relaxed ? smallest : _relaxed + (smallest - _relaxed) * _release;
            if (_relaxed > 0.99999f)
                _relaxed = 1f;
            _sum += _relaxed - _held[_at];
            _held[_at] = _relaxed;
            float smooth = (float)(_sum / LookAhead);

            int frame = _at * 2;
            (stereo[i], _delayed[frame]) = (_delayed[frame] * smooth, stereo[i]);
            (stereo[i + 1], _delayed[frame + 1]) = (_delayed[frame + 1] * smooth, stereo[i + 1]);
            _at = (_at + 1) % LookAhead;
        }
    }

    private float Smallest()
    {
        float smallest = 1f;
        foreach (float gain in _needed)
            smallest = MathF.Min(smallest, gain);
        return smallest;
    }
}
