using Movaria.Sound.Effects;

namespace Movaria.Sound.Synthesis.Engines;

/// <summary>Fuel left in the hot exhaust goes off in bursts shortly after the throttle closes.</summary>
internal sealed class OverrunPops(float amount, uint seed)
{
    private static readonly float CrackDecay = MathF.Exp(-1f / (0.006f * AudioFormat.SampleRate));

    private Noise _noise = new(seed);
    private Biquad _crackTone = Biquad.BandPass(1900f, 0.5f);
    private float _fuel;
    private float _chance;
    private float _burst;
    private float _crack;

    public void Follow(float revs, float throttle, bool burning, float seconds)
    {
        if (amount <= 0f)
            return;
        bool unburnt = revs > 0.35f && (throttle < 0.1f || !burning);
        if (throttle > 0.5f || !burning)
            _fuel = MathF.Min(1f, _fuel + seconds * 2.5f);
        else
            _fuel *= MathF.Exp(-seconds / 0.55f);

        // Pops come in clusters, like crackling, not evenly spread.
        _burst = _noise.Unit() < seconds * 5f ? 1f : _burst * MathF.Exp(-seconds / 0.07f);
        _chance = unburnt ? amount * _fuel * (5f + 90f * _burst) / AudioFormat.SampleRate : 0f;
    }

    /// <summary>True when a pop happens now; its pressure wave then runs through the exhaust like a cylinder's.</summary>
    public bool Next(out float strength)
    {
        strength = 0f;
        if (_chance <= 0f || _noise.Unit() >= _chance)
            return false;
        strength = _noise.Between(0.4f, 1.4f) * (0.5f + 0.5f * amount);
        _crack = strength;
        return true;
    }

    /// <summary>The sharp part, which starts behind the muffler and so is not softened by it.</summary>
    public float Crack()
    {
        if (_crack < 0.0001f)
            return 0f;
        _crack *= CrackDecay;
        return _crackTone.Process(_noise.Next() * _crack) * 1.1f;
    }
}
