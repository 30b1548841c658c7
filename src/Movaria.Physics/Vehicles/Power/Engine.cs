using Movaria.Physics.Vehicles.Specs;

namespace Movaria.Physics.Vehicles.Power;

/// <summary>A combustion engine: torque curve, idle governor, rev limiter, turbo, starter and stalling.</summary>
internal sealed class Engine(EngineSpec spec)
{
    private const float RadiansPerRpm = MathF.Tau / 60;
    private bool _limiting;
    private float _cranking;

    public float Speed { get; set; } // rad/s
    public float Rpm => Speed / RadiansPerRpm;
    public bool IsRunning { get; private set; }
    public bool IsCranking => _cranking > 0;
    public bool IsLimiting => _limiting;
    public float Boost { get; private set; }

    /// <summary>Makes it stronger or weaker than the record says, at all revs.</summary>
    public float Strength { get; set; } = 1;

    /// <summary>Share of the full torque that it gives.</summary>
    public float Load { get; private set; }

    /// <summary>What it gives now, in kW.</summary>
    public float Power => Load * FullTorque(Rpm) * Speed / 1000;

    public void Start() => _cranking = 0.7f;

    public void StartAtOnce()
    {
        IsRunning = true;
        _cranking = 0;
        Speed = spec.IdleRpm * RadiansPerRpm;
    }

    public void Stop()
    {
        IsRunning = false;
        _cranking = 0;
    }

    public void StopAtOnce()
    {
        Stop();
        Speed = 0;
    }

    /// <returns>Torque at the flywheel, friction included.</returns>
    public float TorqueAt(float throttle, bool canStall, float dt)
    {
        float rpm = Rpm;
        Load = 0;
        float friction = (spec.Friction + spec.FrictionPer1000 * rpm / 1000) * Math.Clamp(rpm / 50, -1, 1);
        if (_cranking > 0)
        {
            _cranking -= dt;
            if (_cranking <= 0)
                IsRunning = true;
            return (spec.StallRpm * 0.8f - rpm) * RadiansPerRpm * spec.Inertia * 12;
        }
        if (IsRunning && canStall && rpm < spec.StallRpm)
            IsRunning = false;
        if (!IsRunning)
            return -friction;

        _limiting = rpm > spec.RedlineRpm || (_limiting && rpm > spec.RedlineRpm - 120);
        if (_limiting)
            throttle = 0;

        // The governor opens the throttle by itself when the engine falls below its idle speed.
        float idle = Math.Clamp((spec.IdleRpm - rpm) / 150 + friction / MathF.Max(FullTorque(rpm), 1), 0, 0.7f);
        throttle = MathF.Max(throttle, idle);
        // A slow engine is full of air long before the throttle is fully open.
        float load = MathF.Pow(throttle, 0.4f + 0.6f * MathF.Min(1, rpm / spec.RedlineRpm));

        // The torque curve needs this much boost here; what is missing is missing in torque.
        float needed = Math.Clamp((rpm - spec.IdleRpm) / (0.9f * spec.IdleRpm), 0, 1);
        float target = MathF.Min(1, throttle * 1.6f) * needed;
        Boost += (target - Boost) * MathF.Min(1, dt * (target > Boost ? 2.3f : 6) / spec.TurboSeconds);
        float boosted = 1 - spec.TurboShare * MathF.Max(0, needed - Boost);
        Load = load * boosted;
        return (FullTorque(rpm) * boosted + friction) * load - friction;
    }

    /// <summary>At full throttle and full boost.</summary>
    public float FullTorque(float rpm) => Strength * TorqueOnRecord(rpm);

    private float TorqueOnRecord(float rpm)
    {
        IReadOnlyList<float[]> curve = spec.Torque;
        if (rpm <= curve[0][0])
            return curve[0][1];
        for (int i = 1; i < curve.Count; i++)
        {
            if (rpm > curve[i][0])
                continue;
            float t = (rpm - curve[i - 1][0]) / (curve[i][0] - curve[i - 1][0]);
            return curve[i - 1][1] + t * (curve[i][1] - curve[i - 1][1]);
        }
        return curve[^1][1] * MathF.Max(0, 1 - (rpm - curve[^1][0]) / 500);
    }
}
