/*
 * Computes a turbo's whistle and sigh sample by sample. EngineSynth calls Follow once per step to
 * set spool, pitch and filters, then Next for each sample. With an amount of zero or less both
 * return at once, and the output is silent.
 */
using Movaria.Sound.Effects;

namespace Movaria.Sound.Synthesis.Engines;

/// <summary>The compressor spools up under load, and sighs when the driver lifts.</summary>
internal sealed class TurboWhistle(float amount, float fullHertz, uint seed)
{
    private Noise _noise = new(seed);
    private Biquad _air;
    private Biquad _sighFilter;
    private float _spool;
    private float _phase;
    private float _sigh;
    private float _phaseStep;
    private bool _pressure;

    public void Follow(float revs, float load, float throttle, float seconds)
    {
        if (amount <= 0f)
            return;
        // The revs factor is full from two thirds of the redline; there, half load gives 0.12 +
        // 0.44 = 0.56.
        float target = 0.12f + 0.88f * load * Math.Clamp(revs * 1.5f, 0f, 1f);
        _spool += (target - _spool) * (1f - MathF.Exp(-seconds / (target > _spool ? 0.45f : 0.7f)));
        _phaseStep = fullHertz * (0.25f + 0.75f * _spool) / AudioFormat.SampleRate;
        _air.SetBandPass(_phaseStep * AudioFormat.SampleRate, 3f);

        // Between 0.2 and 0.5 throttle the latch holds, so one lift gives one sigh until pressure
        // builds again.
        if (_spool > 0.55f && throttle > 0.5f)
            _pressure = true;
        else if (_pressure && throttle < 0.2f)
        {
            _pressure = false;
            _sigh = 1f;
        }
        _sigh = Dying.Fall(_sigh, MathF.Exp(-seconds / 0.16f));
        _sighFilter.SetBandPass(1400f + 2600f * _sigh, 0.9f);
    }

    public float Next()
    {
        if (amount <= 0f)
            return 0f;
        _phase += _phaseStep;
        _phase -= (int)_phase;
        float white = _noise.Next();
        float whistle = MathF.Sin(MathF.Tau * _phase) * 0.035f + _air.Process(white) * 0.09f;
        return amount * (whistle * _spool * _spool + _sighFilter.Process(white) * _sigh * 0.4f);
    }
}
