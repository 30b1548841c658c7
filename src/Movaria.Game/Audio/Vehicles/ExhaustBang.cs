using Movaria.Game.Driving;

namespace Movaria.Game.Audio.Vehicles;

/// <summary>Fuel that burns in the exhaust instead of the engine.</summary>
public abstract class ExhaustBang : CarSound
{
    public required FlamesManager Flames { get; init; }

    protected void Bang(float decibels)
    {
        PlayOnce("car/backfire", EngineGroup, decibels, 0.85f + 0.3f * Random.Shared.NextSingle());
        Flames.Throw();
    }
}

/// <summary>One bang for each change of gear at high revs.</summary>
public sealed class ShiftingSoundFlames : ExhaustBang
{
    private bool _wasShifting;

    /// <summary>The freer the pipes, the louder the bang.</summary>
    public int ExhaustTier { get; init; }

    private float ThrowFlameAtRPM => 0.75f * Driven.Spec.Engine.RedlineRpm;

    protected override void OnFixedStep()
    {
        var car = Driven.Readings;
        if (car.IsShifting && !_wasShifting && car.Rpm > ThrowFlameAtRPM)
            Bang(-3 + 1.5f * ExhaustTier);
        _wasShifting = car.IsShifting;
    }
}

/// <summary>A string of bangs at the rev limiter.</summary>
public sealed class AntilagBoom : ExhaustBang
{
    private const float DelayTime = 0.22f;

    private float _timeSinceLastSound;

    public required VehicleEngine Engine { get; init; }

    protected override void OnFixedStep()
    {
        _timeSinceLastSound += Time.Delta;
        if (!Engine.IsLimiting || _timeSinceLastSound < DelayTime)
            return;

        _timeSinceLastSound = 0;
        Bang(-7);
    }
}
