using Movaria.Sound.Effects;

namespace Movaria.Sound.Synthesis.Engines;

/// <summary>From the valves to the tail pipe: two banks, a muffler that opens with load, and the colours of its chambers.</summary>
internal sealed class Exhaust
{
    private static readonly float Radiation = 1f - MathF.Exp(-MathF.Tau * 230f / AudioFormat.SampleRate);

    private readonly EngineProfile _profile;
    private readonly ExhaustBank _first,
        _second;
    private readonly Biquad[] _resonances;
    private Biquad _rumble = Biquad.HighPass(32f);
    private Biquad _muffler,
        _silencer;
    private float _riseDecay,
        _fallDecay;
    private float _drive,
        _turbulence;
    private float _slow;

    public Exhaust(EngineProfile profile)
    {
        _profile = profile;
        _first = new ExhaustBank(profile.PipeMetres, profile.PipeReflection);
        _second = new ExhaustBank(profile.PipeMetres * 1.07f, profile.PipeReflection);
        _resonances = profile.Resonances.Select(r => Biquad.Peak(r.Hertz, r.Q, r.Decibels)).ToArray();
    }

    public float Flow => _first.Flow;

    /// <param name="pulseSeconds">Time until a pulse has died away to a third.</param>
    public void Follow(float pulseSeconds, float revs, float load)
    {
        float rise = pulseSeconds * (0.22f - 0.19f * _profile.Edge * (0.4f + 0.6f * load));
        _fallDecay = Decay(MathF.Min(pulseSeconds, 0.009f));
        _riseDecay = Decay(Math.Clamp(rise, 0.00004f, 0.002f));

        float opening = load * (0.35f + 0.65f * revs) + (1f - load) * 0.3f * revs;
        float cutoff = _profile.MufflerClosed * MathF.Pow(_profile.MufflerOpen / _profile.MufflerClosed, opening);
        _muffler.SetLowPass(cutoff, 0.9f);
        _silencer.SetLowPass(cutoff * 3f, 0.6f);
        _drive = 0.4f + _profile.Drive * (0.25f + 0.75f * load);
        _turbulence = 0.05f + 0.11f * load;
    }

    public void Fire(int bank, float strength, float delaySamples) => (bank == 0 ? _first : _second).Fire(strength, delaySamples);

    public float Next(float white)
    {
        float flow = white * _turbulence;
        float sound =
            2f
            * (
                (1f - _profile.BankBalance) * _first.Next(_riseDecay, _fallDecay, flow)
                + _profile.BankBalance * _second.Next(_riseDecay, _fallDecay, flow)
            );
        sound = Saturate(_rumble.Process(sound) * _drive) / _drive; // loud waves steepen on their way
        sound = _silencer.Process(_muffler.Process(sound));
        _slow += (sound - _slow) * Radiation; // a pipe's end radiates highs better than lows
        sound = (sound - 0.82f * _slow) * 1.7f;
        for (int i = 0; i < _resonances.Length; i++)
            sound = _resonances[i].Process(sound);
        return sound;
    }

    private static float Decay(float seconds) => MathF.Exp(-1f / (seconds * AudioFormat.SampleRate));

    /// <summary>Soft clipping close to tanh at a fraction of its price; harder on the pushing than on the pulling side.</summary>
    private static float Saturate(float x)
    {
        x = Math.Clamp(x + 0.12f * x * x, -3f, 3f);
        return x * (27f + x * x) / (27f + 9f * x * x);
    }
}
