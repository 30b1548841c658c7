namespace Movaria.SoundTool.Music.Instruments;

/// <summary>Sawtooth and pulse with rounded corners, so that high notes do not grow false tones.</summary>
internal struct Oscillator(float startPhase)
{
    private float _phase = startPhase;

    public float Saw(float hertz)
    {
        float step = Advance(hertz);
        return 2f * _phase - 1f - Corner(_phase, step);
    }

    public float Pulse(float hertz, float width)
    {
        float step = Advance(hertz);
        float other = _phase + 1f - width;
        other -= (int)other;
        return (_phase < width ? 1f : -1f) + Corner(_phase, step) - Corner(other, step) + 1f - 2f * width;
    }

    public float Sine(float hertz)
    {
        Advance(hertz);
        return MathF.Sin(MathF.Tau * _phase);
    }

    private float Advance(float hertz)
    {
        float step = hertz / AudioFormat.SampleRate;
        _phase += step;
        _phase -= (int)_phase;
        return step;
    }

    /// <summary>PolyBLEP: replaces the two samples around a jump by a smooth step.</summary>
    private static float Corner(float phase, float step)
    {
        if (phase < step)
        {
            float x = phase / step;
            return x + x - x * x - 1f;
        }
        if (phase > 1f - step)
        {
            float x = (phase - 1f) / step;
            return x * x + x + x + 1f;
        }
        return 0f;
    }
}
