namespace Movaria.Sound.Synthesis.Engines;

/// <param name="Angle">Crank angle at which the exhaust valve opens, 0 to 720 degrees.</param>
/// <param name="Bank">0 or 1: the side of the engine, with its own exhaust pipe.</param>
/// <param name="HeaderMilliseconds">Way of the pulse to the collector. Unequal headers make the burble of old V8s.</param>
public readonly record struct Cylinder(float Angle, int Bank, float HeaderMilliseconds);

public readonly record struct Resonance(float Hertz, float Q, float Decibels);

/// <summary>Everything that makes one combustion engine sound different from another.</summary>
public sealed record EngineProfile
{
    public required string Name { get; init; }
    public required Cylinder[] Cylinders { get; init; }
    public required float IdleRpm { get; init; }
    public required float RedlineRpm { get; init; }

    /// <summary>Overall level in dB; set so that all engines are equally loud at full load.</summary>
    public float Level { get; init; }

    /// <summary>Crank degrees until an exhaust pulse has died away to a third.</summary>
    public float PulseDegrees { get; init; } = 45f;

    /// <summary>Steepness of the pulse front: 0 soft, 1 hard.</summary>
    public float Edge { get; init; } = 0.5f;

    /// <summary>Lasting differences between the cylinders.</summary>
    public float Unevenness { get; init; } = 0.08f;

    /// <summary>Differences from one combustion to the next, strongest at idle.</summary>
    public float Roughness { get; init; } = 0.08f;

    /// <summary>Share of the second bank in what the listener hears; 0.5 hides the difference between the banks.</summary>
    public float BankBalance { get; init; } = 0.5f;

    public float PipeMetres { get; init; } = 2.6f;
    public float PipeReflection { get; init; } = 0.45f;

    /// <summary>What the muffler lets through at idle and at full load.</summary>
    public float MufflerClosed { get; init; } = 500f;
    public float MufflerOpen { get; init; } = 2500f;
    public Resonance[] Resonances { get; init; } = [];

    /// <summary>How much a loaded pulse is distorted on its way out.</summary>
    public float Drive { get; init; } = 1f;
    public float Intake { get; init; } = 0.3f;
    public float IntakeHertz { get; init; } = 240f;

    /// <summary>Valves, chains and injectors.</summary>
    public float Clatter { get; init; } = 0.1f;

    /// <summary>Hard combustion of a diesel.</summary>
    public float Knock { get; init; }
    public float Turbo { get; init; }
    public float TurboHertz { get; init; } = 9000f;

    /// <summary>Of an electric motor, in place of all that burns.</summary>
    public float Whine { get; init; }

    /// <summary>Unburnt fuel going off in the exhaust when the driver lifts.</summary>
    public float Pops { get; init; }

    /// <summary>The same engine after a visit to the garage.</summary>
    /// <param name="exhaust">0 as delivered, 1 hardly a muffler left.</param>
    /// <param name="turbo">Size of a fitted turbo; 0 keeps what is there.</param>
    public EngineProfile Tuned(float exhaust, float turbo) =>
        Whine > 0
            ? this
            : this with
            {
                Level = Level + 2.5f * exhaust,
                MufflerClosed = MufflerClosed * (1f + 0.8f * exhaust),
                MufflerOpen = MathF.Min(14000f, MufflerOpen * (1f + 1.2f * exhaust)),
                Drive = Drive * (1f + 0.5f * exhaust),
                Pops = MathF.Max(Pops, MathF.Min(1f, Pops + 0.6f * exhaust)),
                Turbo = Turbo + (1 - Turbo) * turbo,
            };
}
