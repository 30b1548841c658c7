namespace Movaria.Game.Driving;

/// <summary>The revs that a rev counter is to show: at the limiter its needle bounces.</summary>
internal sealed class RevLimiterBounce
{
    private const float RevLimiterBounceAmplitude = 300,
        RevLimiterBounceFrequency = 6,
        RevLimiterGaugeLerpTime = 0.03f;

    private float _revLimiterBounceTime;

    /// <summary>At the limiter, the shorter smoothing time that lets the needle follow the bounce.</summary>
    public float? LerpTime { get; private set; }

    /// <summary>Once in each frame.</summary>
    public float Follow(VehicleEngine engine, float delta)
    {
        bool isAtLimiter = engine.IsRunning && (engine.IsLimiting || engine.Rpm >= engine.MaxRpm - 50);
        _revLimiterBounceTime = isAtLimiter ? (_revLimiterBounceTime + delta) % (1 / RevLimiterBounceFrequency) : 0;
        LerpTime = isAtLimiter ? RevLimiterGaugeLerpTime : null;
        return engine.Rpm + RevLimiterBounceAmplitude * MathF.Sin(MathF.Tau * RevLimiterBounceFrequency * _revLimiterBounceTime);
    }
}
