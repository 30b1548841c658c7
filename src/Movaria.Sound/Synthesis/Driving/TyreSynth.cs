/*
 * Renders the noise of a car's tyres live from speed, slip and surface, in steps of 64 samples.
 * The properties hold targets and go through Volatile, so they can be set from another thread than
 * the one that renders. RenderStep glides its own _speed and _slip towards them, sets filters and
 * levels once a step, and then mixes the layers sample by sample. Filters, phases and levels carry
 * over, so steps must be rendered in order.
 */
using Movaria.Sound.Effects;
using Movaria.Sound.Sources;

namespace Movaria.Sound.Synthesis.Driving;

/// <summary>All four tyres of a car: rolling on any surface, and singing or scraping when they slide.</summary>
public sealed class TyreSynth(uint seed = 5) : LiveSound(StepFrames)
{
    private const int StepFrames = 64;
    private static readonly float GrainDecay = MathF.Exp(-1f / (0.004f * AudioFormat.SampleRate));

    private Noise _noise = new(seed);
    private Biquad _roll,
        _rumble,
        _hiss,
        _scrape,
        _grainBody,
        _squealBody;
    private RollingNoise _rolling = RollingNoise.Asphalt;
    private float _speed,
        _slip,
        _speedTarget,
        _slipTarget;
    private float _grain;
    private float _squealPhase,
        _squealPhase2;
    private float _flutter;
    private float _rollLevel,
        _hissLevel,
        _scrapeLevel,
        _squealLevel,
        _grainLevel;

    public override int Channels => 1;

    /// <summary>Metres per second.</summary>
    public float Speed
    {
        get => Volatile.Read(ref _speedTarget);
        set => Volatile.Write(ref _speedTarget, value);
    }

    /// <summary>0 grips, 1 slides fully.</summary>
    public float Slip
    {
        get => Volatile.Read(ref _slipTarget);
        set => Volatile.Write(ref _slipTarget, value);
    }

    public RollingNoise Rolling
    {
        get => Volatile.Read(ref _rolling);
        set => Volatile.Write(ref _rolling, value);
    }

    protected override void RenderStep(Span<float> output)
    {
        // Read once, so that a surface changed meanwhile can't mix with the old one within a step.
        var surface = Rolling;
        float seconds = (float)output.Length / AudioFormat.SampleRate;
        _speed += (Speed - _speed) * (1f - MathF.Exp(-seconds / 0.05f));
        // Sliding sets in with a time constant of 40 ms and dies down with 90 ms.
        _slip += (Slip - _slip) * (1f - MathF.Exp(-seconds / (Slip > _slip ? 0.04f : 0.09f)));
        float pace = MathF.Min(_speed / 14f, 5f); // 1 at 50 km/h

        // The floor of 0.1 keeps the filter away from 0 Hz at a standstill: asphalt then gives
        // about 277 Hz instead of 620.
        _roll.SetBandPass(surface.Hertz * MathF.Pow(MathF.Max(pace, 0.1f), 0.35f), 0.55f);
        _rumble.SetBandPass(95f + 25f * pace, 0.8f);
        _hiss.SetBandPass(3600f, 0.5f);
        _grainBody.SetBandPass(surface.Hertz * 1.6f, 0.9f);
        _scrape.SetBandPass(1300f, 0.6f);

        float moving = MathF.Pow(MathF.Min(pace, 3f) / 3f, 0.8f);
        Approach(ref _rollLevel, surface.Level * moving * 1.1f);
        Approach(ref _hissLevel, surface.Hiss * moving * 0.5f);
        // Nothing up to a slip of 0.25 and full from 0.85; 0.55 gives half. Below a third of the
        // pace, some 17 km/h, it fades, so a standing car makes no sliding noise.
        float sliding = Math.Clamp((_slip - 0.25f) / 0.6f, 0f, 1f) * MathF.Min(1f, pace * 3f);
        // Squeal shares out the sliding: fully sliding, asphalt with 1 sings at 0.27 and scrapes
        // at 0.051, while gravel with 0 only scrapes, at 0.39.
        Approach(ref _scrapeLevel, sliding * (1.15f - surface.Squeal) * 0.34f);
        Approach(ref _squealLevel, sliding * surface.Squeal * 0.27f);
        Approach(ref _grainLevel, MathF.Min(1f, pace * 2f) * surface.Level * 0.9f);

        // Rubber sticks and slips some hundred times a second; its pitch wavers with the load on the wheel.
        _flutter += (_noise.Next() - _flutter) * 0.06f;
        float squeal = (640f + 260f * _slip + 40f * MathF.Min(pace, 3f)) * (1f + 0.12f * _flutter);
        _squealBody.SetBandPass(squeal * 1.9f, 0.5f);
        float step = squeal / AudioFormat.SampleRate,
            step2 = step * 1.257f;
        // Grains per metre times metres per second, spread over the samples: cobbles with 8 at 14
        // m/s strike about 112 times a second.
        float grainChance = surface.Grain * _speed / AudioFormat.SampleRate;

        for (int i = 0; i < output.Length; i++)
        {
            float white = _noise.Next();
            // The hiss is subtracted: added, the two filters would cancel out where they meet.
            float sound = _roll.Process(white) * _rollLevel + _rumble.Process(white) * _rollLevel * 0.8f - _hiss.Process(white) * _hissLevel;

            // A new grain replaces this level instead of adding to it, so dense ground can't pile
            // it up.
            _grain = Dying.Fall(_grain, GrainDecay);
            if (grainChance > 0f && _noise.Unit() < grainChance)
                _grain = _noise.Between(0.3f, 1f);
            sound += _grainBody.Process(white * _grain) * _grainLevel;

            if (_squealLevel > 0.0005f)
            {
                _squealPhase += step * (1f + 0.05f * white);
                _squealPhase2 += step2;
                // Drops whole turns, since SlipWave needs a phase from 0 to 1.
                _squealPhase -= (int)_squealPhase;
                _squealPhase2 -= (int)_squealPhase2;
                float rubber = SlipWave(_squealPhase) + 0.5f * SlipWave(_squealPhase2) + 0.35f * white;
                sound += _squealBody.Process(rubber) * _squealLevel;
            }
            if (_scrapeLevel > 0.0005f)
                sound += _scrape.Process(white) * _scrapeLevel;
            output[i] = sound;
        }
    }

    /// <summary>Sticks slowly, slips fast: a rounded sawtooth.</summary>
    private static float SlipWave(float phase)
    {
        // Both branches reach 1 at a phase of 0.8 and 0 at the ends, so the wave climbs from -1 to
        // 1 and returns without a jump at the wrap. Phases 0.4 and 0.9 both give 0.
        float x = phase < 0.8f ? phase / 0.8f : (1f - phase) / 0.2f;
        return x * x * (3f - 2f * x) * 2f - 1f;
    }

    /// <summary>
    /// Covers 15 % of the remaining way at each call, once a step, so another StepFrames would
    /// change how fast the levels follow.
    /// </summary>
    private static void Approach(ref float value, float target) => value += (target - value) * 0.15f;
}
