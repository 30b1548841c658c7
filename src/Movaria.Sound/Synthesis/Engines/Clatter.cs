using Movaria.Sound.Effects;

namespace Movaria.Sound.Synthesis.Engines;

/// <summary>Ticking valves and the hard knock of a diesel: short strikes that make the block ring.</summary>
internal sealed class Clatter(float ticks, float knock, uint seed)
{
    private static readonly float TickDecay = MathF.Exp(-1f / (0.0012f * AudioFormat.SampleRate));
    private static readonly float KnockDecay = MathF.Exp(-1f / (0.0024f * AudioFormat.SampleRate));

    private Biquad _valves = Biquad.BandPass(3800f, 0.9f);
    private Biquad _blockLow = Biquad.BandPass(780f, 3f);
    private Biquad _blockMiddle = Biquad.BandPass(1650f, 4f);
    private Biquad _blockHigh = Biquad.BandPass(2900f, 4f);
    private Noise _noise = new(seed);
    private float _tick,
        _knock;

    public void Strike(float combustion, float revs)
    {
        _tick = _noise.Between(0.5f, 1f) * (0.5f + 0.5f * revs);
        // Diesels clatter most at idle, where the fuel burns all at once.
        _knock = knock * _noise.Between(0.45f, 1f) * (0.7f + 0.5f * combustion) * (1.1f - 0.5f * revs);
    }

    public float Next()
    {
        float white = _noise.Next();
        _tick = Dying.Fall(_tick, TickDecay);
        float sound = _valves.Process(white * _tick) * ticks;
        if (knock <= 0f)
            return sound;
        _knock = Dying.Fall(_knock, KnockDecay);
        float strike = white * _knock;
        return sound + _blockLow.Process(strike) * 1.1f + _blockMiddle.Process(strike) * 0.8f + _blockHigh.Process(strike) * 0.5f;
    }
}
