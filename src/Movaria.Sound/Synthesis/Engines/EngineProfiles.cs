/*
 * Holds the settings from which EngineSynth builds an engine's sound: when cylinders fire, how
 * pipes and muffler colour the pulses, and how strong the side noises are. Firing spreads a firing
 * order evenly over 720 crank degrees, in rising angle, which is the order the synthesiser steps
 * through within a cycle. Some profiles are made from another using with, which copies whatever
 * they don't override, including references to the same arrays. Static fields are initialised from
 * top to bottom, so a base must stand above its variations, and All below the profiles it lists.
 */
namespace Movaria.Sound.Synthesis.Engines;

/// <summary>The engines of the game's cars.</summary>
public static class EngineProfiles
{
    /// <summary>
    /// Also the base of the three-cylinder, the four-cylinder diesel and the straight six, so a
    /// value changed here reaches those that don't override it. The order 1, 3, 4, 2 puts cylinder
    /// 3 at 720 * 1 / 4 = 180 degrees with its 0.9 ms header. All cylinders feed bank 0, so the
    /// second pipe gets no combustion pulses.
    /// </summary>
    public static readonly EngineProfile FourCylinderHatchback = new()
    {
        Name = "four-cylinder-hatchback",
        Cylinders = Firing(order: [1, 3, 4, 2], banks: [0, 0, 0, 0], headers: [0.5f, 0.9f, 0.9f, 0.5f]),
        IdleRpm = 820,
        RedlineRpm = 6500,
        Level = 1f,
        PulseDegrees = 52,
        Edge = 0.55f,
        Unevenness = 0.07f,
        Roughness = 0.07f,
        PipeMetres = 3.4f,
        PipeReflection = 0.42f,
        MufflerClosed = 620,
        MufflerOpen = 2900,
        Resonances = [new(135, 1.6f, 5), new(420, 1.4f, 4), new(980, 2f, 3)],
        Drive = 0.9f,
        Intake = 0.55f,
        IntakeHertz = 290,
        Clatter = 0.35f,
        Pops = 0.05f,
    };

    /// <summary>
    /// Bank 0 holds the odd cylinders, which fire at 0, 270, 450 and 540 degrees: gaps of 270, 180,
    /// 90 and 180 within one pipe. A balance of 0.35 favours that pipe, 0.65 to 0.35, since an
    /// equal mix would hide the uneven beat.
    /// </summary>
    public static readonly EngineProfile V8Muscle = new()
    {
        Name = "v8-muscle",
        // A cross-plane crank fires left-right-right-left-right-left-left-right: the uneven beat within each pipe is the burble.
        Cylinders = Firing(
            order: [1, 8, 4, 3, 6, 5, 7, 2],
            banks: [0, 1, 0, 1, 0, 1, 0, 1],
            headers: [0.5f, 0.8f, 0.65f, 1.15f, 0.95f, 0.55f, 1.25f, 0.7f]
        ),
        IdleRpm = 700,
        RedlineRpm = 6300,
        Level = 0f,
        PulseDegrees = 62,
        Edge = 0.78f,
        Unevenness = 0.1f,
        Roughness = 0.14f,
        BankBalance = 0.35f,
        PipeMetres = 2.9f,
        PipeReflection = 0.5f,
        MufflerClosed = 850,
        MufflerOpen = 4200,
        Resonances = [new(85, 1.3f, 6), new(190, 1.5f, 3), new(640, 1.5f, 3)],
        Drive = 1.7f,
        Intake = 0.35f,
        IntakeHertz = 180,
        Clatter = 0.2f,
        Pops = 0.5f,
    };

    /// <summary>
    /// Cylinders 1 to 3 and 4 to 6 take turns, so pulses come every 120 degrees but only every 240
    /// in each pipe. Level stays at its default of 0 dB.
    /// </summary>
    public static readonly EngineProfile FlatSixSports = new()
    {
        Name = "flat-six-sports",
        Cylinders = Firing(order: [1, 6, 2, 4, 3, 5], banks: [0, 0, 0, 1, 1, 1], headers: [0.6f, 0.7f, 0.85f, 0.6f, 0.7f, 0.85f]),
        IdleRpm = 880,
        RedlineRpm = 8800,
        PulseDegrees = 50,
        Edge = 0.9f,
        Unevenness = 0.05f,
        Roughness = 0.05f,
        BankBalance = 0.4f,
        PipeMetres = 1.5f,
        PipeReflection = 0.48f,
        MufflerClosed = 1100,
        MufflerOpen = 6500,
        Resonances = [new(210, 1.5f, 4), new(880, 1.6f, 5), new(2300, 1.8f, 4)],
        Drive = 2.2f,
        Intake = 0.6f,
        IntakeHertz = 380,
        Clatter = 0.4f,
        Pops = 0.6f,
    };

    /// <summary>
    /// Twelve pulses lie 60 degrees apart and alternate between the banks, leaving 120 degrees
    /// between pulses in one pipe.
    /// </summary>
    public static readonly EngineProfile V12Hyper = new()
    {
        Name = "v12-hyper",
        Cylinders = Firing(
            order: [1, 7, 5, 11, 3, 9, 6, 12, 2, 8, 4, 10],
            banks: [0, 0, 0, 0, 0, 0, 1, 1, 1, 1, 1, 1],
            headers: [0.55f, 0.6f, 0.65f, 0.65f, 0.6f, 0.55f, 0.6f, 0.65f, 0.7f, 0.7f, 0.65f, 0.6f]
        ),
        IdleRpm = 1000,
        RedlineRpm = 9200,
        Level = -1f,
        PulseDegrees = 36,
        Edge = 0.95f,
        Unevenness = 0.05f,
        Roughness = 0.04f,
        BankBalance = 0.42f,
        PipeMetres = 1.3f,
        PipeReflection = 0.5f,
        MufflerClosed = 1100,
        MufflerOpen = 7500,
        Resonances = [new(260, 1.4f, 3), new(1150, 1.5f, 5), new(3100, 1.6f, 5)],
        Drive = 2.4f,
        Intake = 0.5f,
        IntakeHertz = 450,
        Clatter = 0.3f,
        Pops = 0.8f,
    };

    /// <summary>
    /// The limiter cuts in above 99.5 % of the redline, here about 2289 rpm. Pops keeps its default
    /// of zero, which switches the overrun pops off.
    /// </summary>
    public static readonly EngineProfile DieselTruck = new()
    {
        Name = "diesel-truck",
        Cylinders = Firing(order: [1, 5, 3, 6, 2, 4], banks: [0, 0, 0, 0, 0, 0], headers: [0.8f, 1.1f, 1.4f, 1.4f, 1.1f, 0.8f]),
        IdleRpm = 560,
        RedlineRpm = 2300,
        Level = 3f,
        PulseDegrees = 48,
        Edge = 0.6f,
        Unevenness = 0.1f,
        Roughness = 0.09f,
        PipeMetres = 4.2f,
        PipeReflection = 0.4f,
        MufflerClosed = 380,
        MufflerOpen = 1500,
        Resonances = [new(62, 1.2f, 5), new(160, 1.4f, 4), new(480, 1.6f, 2)],
        Drive = 1.2f,
        Intake = 0.3f,
        IntakeHertz = 130,
        Clatter = 0.14f,
        Knock = 1f,
        Turbo = 0.5f,
        TurboHertz = 6200,
    };

    /// <summary>
    /// Three cylinders fire at 0, 240 and 480 degrees; redline, muffler and resonances come from
    /// the hatchback.
    /// </summary>
    public static readonly EngineProfile ThreeCylinder = FourCylinderHatchback with
    {
        Name = "three-cylinder",
        Cylinders = Firing(order: [1, 3, 2], banks: [0, 0, 0], headers: [0.5f, 0.8f, 0.55f]),
        PipeMetres = 2.7f,
        Roughness = 0.1f,
    };

    /// <summary>
    /// Keeps the hatchback's cylinders and redline. Pops must be set to zero here, or the inherited
    /// 0.05 would remain.
    /// </summary>
    public static readonly EngineProfile FourCylinderDiesel = FourCylinderHatchback with
    {
        Name = "four-cylinder-diesel",
        MufflerClosed = 480,
        MufflerOpen = 1900,
        Knock = 0.55f,
        Turbo = 0.25f,
        Pops = 0,
    };

    /// <summary>
    /// Splitting the cylinders 1 to 3 and 4 to 6 makes the two pipes fire in turn, and the
    /// inherited balance of 0.5 mixes them equally.
    /// </summary>
    public static readonly EngineProfile StraightSix = FourCylinderHatchback with
    {
        Name = "straight-six",
        Cylinders = Firing(order: [1, 5, 3, 6, 2, 4], banks: [0, 0, 0, 1, 1, 1], headers: [0.6f, 0.75f, 0.9f, 0.9f, 0.75f, 0.6f]),
        Unevenness = 0.05f,
        MufflerOpen = 3600,
        Drive = 1.3f,
        Clatter = 0.22f,
    };

    // A flat crank fires the banks in turn: a scream in place of the burble.
    public static readonly EngineProfile V8FlatPlane = FlatSixSports with
    {
        Name = "v8-flat-plane",
        Cylinders = Firing(
            order: [1, 5, 3, 7, 4, 8, 2, 6],
            banks: [0, 0, 0, 0, 1, 1, 1, 1],
            headers: [0.55f, 0.65f, 0.65f, 0.55f, 0.6f, 0.7f, 0.7f, 0.6f]
        ),
        PulseDegrees = 44,
        Pops = 0.7f,
    };

    /// <summary>
    /// Without cylinders no pulse is ever fired, so exhaust and intake stay silent and the whine
    /// carries the sound. Intake and Clatter need explicit zeros because their defaults are not
    /// zero. A Whine above zero also makes Tuned return the profile unchanged.
    /// </summary>
    public static readonly EngineProfile Electric = new()
    {
        Name = "electric",
        Cylinders = [],
        IdleRpm = 300,
        RedlineRpm = 15000,
        Intake = 0,
        Clatter = 0,
        Whine = 1,
    };

    /// <summary>
    /// A new profile must be added here by hand. Were this list moved above a profile, it would
    /// hold null in that place.
    /// </summary>
    public static readonly IReadOnlyList<EngineProfile> All =
    [
        ThreeCylinder,
        FourCylinderHatchback,
        FourCylinderDiesel,
        StraightSix,
        FlatSixSports,
        V8Muscle,
        V8FlatPlane,
        V12Hyper,
        DieselTruck,
        Electric,
    ];

    /// <summary>Even firing distances; banks and headers are given by cylinder number, as in a workshop manual.</summary>
    private static Cylinder[] Firing(int[] order, int[] banks, float[] headers) =>
        order.Select((number, i) => new Cylinder(720f * i / order.Length, banks[number - 1], headers[number - 1])).ToArray();
}
