using Movaria.Sound.Effects;
using Movaria.Sound.Sources;

namespace Movaria.Sound.Synthesis.Engines;

/// <summary>A running combustion engine, computed pulse by pulse from crank angle, load and pipes.</summary>
/// <remarks>There are no recordings and no loops, so it has no pitch limits and no seams between revs.</remarks>
public sealed class EngineSynth : LiveSound
{
    /// <summary>Controls, filters and decays follow at this distance; pulses are exact to a fraction of a sample.</summary>
    private const int StepFrames = 32;

    /// <summary>Two speakers playing the same are as loud as one playing it 3 dB higher.</summary>
    private const float HalfPower = 0.7071f;

    private readonly EngineProfile _profile;
    private readonly float[] _strengths;
    private readonly Exhaust _exhaust;
    private readonly TurboWhistle _turbo;
    private readonly Clatter _clatter;
    private readonly OverrunPops _pops;
    private readonly Gearbox _gearbox;
    private readonly MotorWhine _whine;
    private readonly Diffuser _surroundings = new(1.31f, 2.93f, 5.87f);
    private readonly Diffuser? _sides;
    private Biquad _sideFilter = Biquad.HighPass(260f);
    private Biquad _intake;
    private Noise _noise;
    private float _phase,
        _phaseStep;
    private int _next;
    private float _rpm,
        _throttle,
        _load,
        _revs;
    private bool _burning;
    private float _cutSeconds;
    private float _intakePulse,
        _intakeDecay,
        _intakeLevel;
    private float _level;
    private float _starterPhase;

    /// <param name="wide">Stereo, for the car the player sits in; others are points in the street.</param>
    public EngineSynth(EngineProfile profile, uint seed = 1, bool wide = false)
        : base(StepFrames)
    {
        _profile = profile;
        _noise = new Noise(seed);
        _strengths = profile.Cylinders.Select(_ => 1f + _noise.Next() * profile.Unevenness).ToArray();
        _exhaust = new Exhaust(profile);
        _turbo = new TurboWhistle(profile.Turbo, profile.TurboHertz, seed + 1);
        _clatter = new Clatter(profile.Clatter, profile.Knock, seed + 2);
        _pops = new OverrunPops(profile.Pops, seed + 3);
        _gearbox = new Gearbox(seed + 4);
        _whine = new MotorWhine(profile.Whine);
        _sides = wide ? new Diffuser(3.41f, 7.73f) : null;
        _rpm = profile.IdleRpm;
        Controls.Rpm = profile.IdleRpm;
    }

    public EngineProfile Profile => _profile;
    public EngineControls Controls { get; } = new();
    public override int Channels => _sides == null ? 1 : 2;

    protected override void RenderStep(Span<float> output)
    {
        FollowControls((float)(output.Length / Channels) / AudioFormat.SampleRate);
        if (_sides == null)
            RenderPoint(output);
        else
            RenderWide(output, _sides);
    }

    private void FollowControls(float seconds)
    {
        _rpm += (Controls.Rpm - _rpm) * (1f - MathF.Exp(-seconds / 0.018f));
        _throttle += (Controls.Throttle - _throttle) * (1f - MathF.Exp(-seconds / 0.03f));
        _load += (Controls.Load - _load) * (1f - MathF.Exp(-seconds / 0.04f));
        float rpm = MathF.Max(_rpm, 1f);
        _revs = Math.Clamp(rpm / _profile.RedlineRpm, 0f, 1.1f);
        _burning = Controls.Ignition && !LimiterCuts(seconds);
        _phaseStep = rpm / 120f / AudioFormat.SampleRate;

        // Wider than the crank would make it at high revs, since the gas needs its time too.
        float pulse = _profile.PulseDegrees / (6f * rpm) * (0.75f + 0.5f * _revs);
        _exhaust.Follow(pulse, _revs, _load);
        _turbo.Follow(_revs, _load, _throttle, seconds);
        _pops.Follow(_revs, _throttle, _burning, seconds);
        _gearbox.Follow(Controls.Gear, rpm, _load);
        _whine.Follow(rpm, _revs, _load);
        _intake.SetBandPass(_profile.IntakeHertz * (0.8f + 0.5f * _revs), 1.1f);
        _intakeLevel = _profile.Intake * (0.08f + _throttle * (0.35f + 0.65f * _revs)) * 2.2f;
        _intakeDecay = MathF.Exp(-1f / (pulse * 0.8f * AudioFormat.SampleRate));

        // Real engines span 40 dB from idle to full load; half of that is what speakers and neighbours can take.
        float turning = Math.Clamp((rpm - 30f) / 120f, 0f, 1f);
        _level = Decibels.ToGain(_profile.Level) * (1.15f - 0.65f * _load) * (1f - 0.2f * _revs) * turning;
    }

    private void RenderPoint(Span<float> output)
    {
        for (int i = 0; i < output.Length; i++)
            output[i] = Round(Next());
    }

    private void RenderWide(Span<float> output, Diffuser sides)
    {
        for (int i = 0; i < output.Length; i += 2)
        {
            // What one side gains the other loses: the bass stays in the middle, and mono speakers lose nothing.
            float middle = Next();
            float side = _sideFilter.Process(sides.Next(middle)) * 0.5f;
            output[i] = Round((middle + side) * HalfPower);
            output[i + 1] = Round((middle - side) * HalfPower);
        }
    }

    private float Next()
    {
        TurnCrank();
        if (_pops.Next(out float pop))
            _exhaust.Fire(_noise.Next() > 0f ? 0 : 1, pop, 0f);
        float white = _noise.Next();
        _intakePulse = Dying.Fall(_intakePulse, _intakeDecay);
        float intake = _intake.Process(_intakePulse * (1f + 0.6f * white)) * _intakeLevel;
        float sound = _exhaust.Next(white) + _pops.Crack() + intake + _clatter.Next() + _turbo.Next() + _gearbox.Next() + _whine.Next();
        return _surroundings.Next(sound * _level + StarterMotor());
    }

    private void TurnCrank()
    {
        _phase += _phaseStep;
        while (_next < _profile.Cylinders.Length && _phase * 720f >= _profile.Cylinders[_next].Angle)
        {
            float late = (_phase - _profile.Cylinders[_next].Angle / 720f) / _phaseStep;
            Fire(_next++, 1f - Math.Clamp(late, 0f, 1f));
        }
        if (_phase < 1f)
            return;
        _phase -= 1f;
        _next = 0;
    }

    private void Fire(int cylinder, float delay)
    {
        var place = _profile.Cylinders[cylinder];
        float rough = _profile.Roughness * (1f + 1.5f * MathF.Max(0f, 0.35f - _revs) / 0.35f);
        float combustion = _burning ? 0.3f + 0.7f * _load : 0.1f;
        if (_throttle < 0.05f && _revs > 0.3f) // hardly any fuel: weak, irregular pulses give the gurgle of engine braking
        {
            combustion = 0.24f;
            rough += 0.35f;
        }
        float strength = combustion * _strengths[cylinder] * (1f + _noise.Next() * rough);
        _exhaust.Fire(place.Bank, strength, delay + place.HeaderMilliseconds * 0.001f * AudioFormat.SampleRate);
        _intakePulse += _strengths[cylinder];
        _clatter.Strike(combustion, _revs);
    }

    /// <summary>At the redline the fuel is cut for a moment, again and again.</summary>
    private bool LimiterCuts(float seconds)
    {
        if (_rpm > _profile.RedlineRpm * 0.995f && _cutSeconds <= -0.03f)
            _cutSeconds = 0.045f;
        _cutSeconds -= seconds;
        return _cutSeconds > 0f;
    }

    private float StarterMotor()
    {
        if (!Controls.Starter)
            return 0f;
        _starterPhase += _rpm / 60f * 118f / AudioFormat.SampleRate; // teeth on the flywheel
        _starterPhase -= (int)_starterPhase;
        return (_starterPhase - 0.5f) * 0.09f * (0.7f + _exhaust.Flow);
    }

    /// <summary>Leaves normal running alone and bends only the peaks of pops, which would otherwise tower over everything.</summary>
    private static float Round(float x)
    {
        const float free = 0.55f,
            room = 0.4f;
        float size = MathF.Abs(x);
        if (size < free)
            return x;
        float over = (size - free) / room;
        return MathF.CopySign(free + room * over / (1f + over), x);
    }
}
