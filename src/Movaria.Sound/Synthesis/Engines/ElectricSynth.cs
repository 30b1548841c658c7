/*
 * Renders an electric motor as a sum of sines at fixed multiples of the shaft speed, with some air
 * noise and a steady 8 kHz tone for the inverter. The owner writes Rpm and Load into Controls.
 * Read cuts the buffer into steps of at most 32 samples, and RenderStep glides towards those
 * values and sets pitches and levels before it mixes the step. The sound has no end and no
 * position, so cursor and loop go unused.
 */
using Movaria.Sound.Effects;
using Movaria.Sound.Sources;

namespace Movaria.Sound.Synthesis.Engines;

/// <summary>An electric drive: magnetic orders of the motor, the whine of its single gear and the inverter.</summary>
public sealed class ElectricSynth(uint seed = 1) : SoundSource
{
    private const int StepFrames = 32;

    /// <summary>Multiples of the shaft speed. Two of them lie close together and beat slowly, which keeps the tone alive.</summary>
    private static readonly (float Order, float Level, float ByLoad)[] Orders =
    [
        (4f, 0.30f, 0.5f),
        (8f, 0.34f, 0.8f),
        (9.04f, 0.20f, 0.3f),
        (12f, 0.14f, 0.7f),
        (24f, 0.15f, 0.9f),
        (27.1f, 0.06f, 0.4f),
        (48f, 0.05f, 1f),
    ];

    private readonly float[] _phases = new float[Orders.Length];
    private readonly float[] _steps = new float[Orders.Length];
    private readonly float[] _levels = new float[Orders.Length];
    private Noise _noise = new(seed);
    private Biquad _air;
    private float _rpm,
        _load;
    private float _inverterPhase;

    public EngineControls Controls { get; } = new();
    public override int Channels => 1;
    public float MaxRpm => 16000f;

    public override bool Skip(int frames, ref long cursor, bool loop) => true;

    public override int Read(Span<float> destination, ref long cursor, bool loop)
    {
        for (int at = 0; at < destination.Length; at += StepFrames)
        {
            RenderStep(destination.Slice(at, Math.Min(StepFrames, destination.Length - at)));
        }
        return destination.Length;
    }

    private void RenderStep(Span<float> output)
    {
        float seconds = (float)output.Length / AudioFormat.SampleRate;
        // The true length of the step counts here, so a short last one, such as 4 of 100 samples,
        // glides less far.
        _rpm += (Controls.Rpm - _rpm) * (1f - MathF.Exp(-seconds / 0.03f));
        _load += (Controls.Load - _load) * (1f - MathF.Exp(-seconds / 0.05f));
        float revs = Math.Clamp(_rpm / MaxRpm, 0f, 1f);
        // Silent at rest. The first factor is full from 1333 rpm, while the second keeps growing:
        // 4000 rpm gives 0.675.
        float presence = Math.Clamp(revs * 12f, 0f, 1f) * (0.35f + 0.65f * MathF.Sqrt(revs));

        for (int n = 0; n < Orders.Length; n++)
        {
            float hertz = _rpm / 60f * Orders[n].Order;
            // The first factor is 1 up to 8000 Hz and 0 from 14000 Hz; the second already halves
            // the level at 2500 Hz.
            float audible = Math.Clamp((14000f - hertz) / 6000f, 0f, 1f) / (1f + hertz / 2500f); // soft at the top: it must not hurt
            _steps[n] = hertz / AudioFormat.SampleRate;
            // ByLoad is the share of the level that needs load: without any, order 8 keeps a fifth
            // and order 48 nothing.
            float target = Orders[n].Level * presence * audible * (1f - Orders[n].ByLoad + Orders[n].ByLoad * _load);
            _levels[n] += (target - _levels[n]) * 0.05f;
        }
        _air.SetBandPass(500f + 2500f * revs, 0.6f);
        // Fades in up to 267 rpm and is gone at 3200 rpm; without load it is silent.
        float inverter = 0.005f * _load * Math.Clamp(revs * 60f, 0f, 1f) * Math.Clamp(1f - revs * 5f, 0f, 1f); // only while pulling away

        for (int i = 0; i < output.Length; i++)
        {
            float sum = _air.Process(_noise.Next()) * 0.05f * revs;
            for (int n = 0; n < Orders.Length; n++)
            {
                // The phase runs on when the step size changes, so a new pitch makes no click.
                _phases[n] += _steps[n];
                _phases[n] -= (int)_phases[n];
                sum += MathF.Sin(MathF.Tau * _phases[n]) * _levels[n];
            }
            _inverterPhase += 8000f / AudioFormat.SampleRate;
            _inverterPhase -= (int)_inverterPhase;
            output[i] = sum * 0.72f + MathF.Sin(MathF.Tau * _inverterPhase) * inverter;
        }
    }
}
