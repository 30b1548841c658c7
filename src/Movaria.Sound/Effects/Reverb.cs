namespace Movaria.Sound.Effects;

/// <summary>Eight delay lines feeding back into each other: a dense, neutral room that can be a garage or a tunnel.</summary>
public sealed class Reverb
{
    private const int Lines = 8;
    private static readonly int[] Lengths = [1031, 1327, 1523, 1871, 2053, 2377, 2713, 3011];

    private readonly float[][] _lines = new float[Lines][];
    private readonly int[] _at = new int[Lines];
    private readonly float[] _damped = new float[Lines];
    private readonly float[] _feedback = new float[Lines];
    private readonly float[] _outputs = new float[Lines];
    private readonly float _damping;

    public Reverb(float decaySeconds = 1.4f, float size = 1f, float damping = 0.35f)
    {
        _damping = 1f - damping;
        for (int i = 0; i < Lines; i++)
        {
            int length = (int)(Lengths[i] * size);
            _lines[i] = new float[length];
            _feedback[i] = MathF.Pow(10f, -3f * length / (decaySeconds * AudioFormat.SampleRate));
        }
    }

    /// <summary>Adds the room to the dry sound.</summary>
    public void Process(Span<float> stereo, float wet)
    {
        for (int i = 0; i < stereo.Length; i += 2)
        {
            float left = stereo[i],
                right = stereo[i + 1];
            float sum = 0f;
            for (int n = 0; n < Lines; n++)
            {
                float output = _lines[n][_at[n]];
                _damped[n] += (output - _damped[n]) * _damping;
                _outputs[n] = _damped[n] * _feedback[n];
                sum += _outputs[n];
            }
            sum *= 2f / Lines; // Householder matrix: loses no energy, mixes every line into every other
            for (int n = 0; n < Lines; n++)
            {
                _lines[n][_at[n]] = _outputs[n] - sum + ((n & 1) == 0 ? left : right) + 1e-20f; // no denormals
                if (++_at[n] == _lines[n].Length)
                    _at[n] = 0;
            }
            stereo[i] = left + wet * (_outputs[0] - _outputs[2] + _outputs[4] - _outputs[6]) * 0.5f;
            stereo[i + 1] = right + wet * (_outputs[1] - _outputs[3] + _outputs[5] - _outputs[7]) * 0.5f;
        }
    }
}
