namespace Movaria.Sound.Synthesis.Engines;

/// <summary>
/// Smears pulses the way muffler chambers and the ground under a car do, without changing the tone colour.
/// A second one gives the car around the player its width.
/// </summary>
internal sealed class Diffuser
{
    private const float Feedback = 0.45f;

    private readonly float[][] _lines;
    private readonly int[] _at;

    public Diffuser(params ReadOnlySpan<float> milliseconds)
    {
        _lines = new float[milliseconds.Length][];
        _at = new int[milliseconds.Length];
        for (int i = 0; i < _lines.Length; i++)
            _lines[i] = new float[(int)(milliseconds[i] * 0.001f * AudioFormat.SampleRate)];
    }

    public float Next(float sound)
    {
        for (int i = 0; i < _lines.Length; i++)
        {
            var line = _lines[i];
            ref int at = ref _at[i];
            float delayed = line[at];
            float stored = sound + delayed * Feedback;
            line[at] = stored;
            if (++at == line.Length)
                at = 0;
            sound = delayed - stored * Feedback;
        }
        return sound;
    }
}
