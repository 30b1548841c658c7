namespace Movaria.Sound.Synthesis.Engines;

/// <summary>One exhaust pipe: pulses arrive from the cylinders, then run back and forth between engine and open end.</summary>
internal sealed class ExhaustBank
{
    /// <summary>In the hot gas sound is faster than outside.</summary>
    private const float SpeedOfSound = 480f;
    private const int ArrivalMask = 511;

    private readonly float[] _arrivals = new float[ArrivalMask + 1];
    private readonly float[] _pipe;
    private readonly float _reflection;
    private int _now;
    private int _pipeAt;
    private float _rise,
        _fall;
    private float _reflected;

    public ExhaustBank(float metres, float reflection)
    {
        _pipe = new float[Math.Max(8, (int)(2f * metres / SpeedOfSound * AudioFormat.SampleRate))];
        _reflection = reflection;
    }

    /// <summary>Pressure at the pipe's entry, without reflections: drives the flow noise.</summary>
    public float Flow => _fall - _rise;

    /// <summary>Lets a pulse arrive after a delay; the fraction of a sample matters for a clean tone at high revs.</summary>
    public void Fire(float strength, float delaySamples)
    {
        int whole = (int)delaySamples;
        float part = delaySamples - whole;
        _arrivals[(_now + whole) & ArrivalMask] += strength * (1f - part);
        _arrivals[(_now + whole + 1) & ArrivalMask] += strength * part;
    }

    /// <summary>The shape of a pulse is the difference of two decays, so any number of cylinders costs the same.</summary>
    public float Next(float riseDecay, float fallDecay, float turbulence)
    {
        float arriving = _arrivals[_now & ArrivalMask];
        _arrivals[_now & ArrivalMask] = 0f;
        _now++;
        _rise = _rise * riseDecay + arriving;
        _fall = _fall * fallDecay + arriving;

        // The open end sends the wave back upside down; highs escape instead, or the pipe would sound like a flanger.
        _reflected += (_pipe[_pipeAt] - _reflected) * 0.13f;
        float pressure = (_fall - _rise) * (1f + turbulence) - _reflected * _reflection;
        _pipe[_pipeAt] = pressure + 1e-20f;
        if (++_pipeAt == _pipe.Length)
            _pipeAt = 0;
        return pressure;
    }
}
