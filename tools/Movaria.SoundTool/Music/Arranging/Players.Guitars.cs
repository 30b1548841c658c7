/*
 * Makes the tracks of guitars and basses: a string instrument, its mix values and, for some, an
 * amplifier as Pedal. The basses share the track name "bass", so code that goes by the name sees
 * the same role whichever one a song picks, and two of them in one song cannot be told apart by
 * it. None of the basses sets Pan, Width or HighPass; there the defaults of Track hold.
 */
using Movaria.SoundTool.Music.Instruments;
using Movaria.SoundTool.Music.Pedals;

namespace Movaria.SoundTool.Music.Arranging;

// Guitars and basses.
public static partial class Players
{
    /// <summary>Short strokes from the wrist.</summary>
    public static Track FunkGuitar(float loudness = -25f, float pan = 0.55f) =>
        new("funkGuitar", Guitar.String(0.5f, 7000f))
        {
            Loudness = loudness,
            Pan = pan,
            Reverb = 0.06f,
            Ambience = 0.12f,
            HighPass = 300f,
            Duck = 0.08f,
            Pedal = Amplifier.Driven(1.2f, 6000f),
        };

    /// <summary>
    /// Then puts the chorus behind the amplifier. The order matters: an amplifier after the chorus
    /// would distort the detuned copies against each other. Drive reaches only the amplifier.
    /// </summary>
    public static Track CleanGuitar(float loudness = -23f, float pan = -0.5f, float drive = 1.4f) =>
        new("cleanGuitar", Guitar.String(3.2f, 5200f))
        {
            Loudness = loudness,
            Pan = pan,
            Reverb = 0.2f,
            Ambience = 0.1f,
            HighPass = 140f,
            Duck = 0.05f,
            Pedal = Amplifier.Driven(drive, 5400f).Then(Modulation.Chorus(0.6f, 1.6f, 0.4f)),
        };

    /// <summary>
    /// No Pedal, so the string goes into the mix without amplifier or chorus; tone can be changed
    /// only through Guitar.String.
    /// </summary>
    public static Track AcousticGuitar(float loudness = -24f, float pan = 0f, float width = 0.7f) =>
        new("acousticGuitar", Guitar.String(2.6f, 6200f))
        {
            Loudness = loudness,
            Pan = pan,
            Width = width,
            Reverb = 0.14f,
            HighPass = 110f,
            Looseness = 0.006,
        };

    /// <summary>
    /// The same string model as AcousticGuitar, with both numbers for Guitar.String lower.
    /// </summary>
    public static Track NylonGuitar(float loudness = -22f, float pan = -0.2f) =>
        new("nylonGuitar", Guitar.String(1.9f, 2300f))
        {
            Loudness = loudness,
            Pan = pan,
            Reverb = 0.2f,
            HighPass = 100f,
            Looseness = 0.007,
        };

    /// <summary>Played twice, left and right: the wall of a rock song.</summary>
    public static Track DrivenGuitars(float loudness = -20f, float drive = 14f, float width = 0.85f, float pan = 0f) =>
        new("drivenGuitars", Guitar.Rhythm)
        {
            Loudness = loudness,
            Pan = pan,
            Width = width,
            Reverb = 0.06f,
            Ambience = 0.18f,
            HighPass = 95f,
            Pedal = Amplifier.Driven(drive),
            Looseness = 0.004,
        };

    /// <summary>
    /// Less drive than DrivenGuitars (9 against 14), and the only guitar here with Echo.
    /// </summary>
    public static Track SoloGuitar(float loudness = -18f, float pan = 0.1f, float drive = 9f) =>
        new("soloGuitar", Guitar.Solo)
        {
            Loudness = loudness,
            Pan = pan,
            Reverb = 0.18f,
            Echo = 0.16f,
            HighPass = 180f,
            Pedal = Amplifier.Driven(drive, 3800f),
            Looseness = 0.006,
        };

    /// <summary>
    /// Basses.Slap builds on the same Synths.FingerBass, so a change to that instrument is heard in
    /// both tracks.
    /// </summary>
    public static Track FingerBass(float loudness = -19f, float pump = 0.15f) =>
        new("bass", Synths.FingerBass)
        {
            Loudness = loudness,
            Duck = pump,
            Looseness = 0.003,
        };

    /// <summary>
    /// Duck is fixed here; FingerBass, AnalogueBass and SubBass take it from the caller as pump.
    /// </summary>
    public static Track SlapBass(float loudness = -19f) =>
        new("bass", Basses.Slap)
        {
            Loudness = loudness,
            Duck = 0.12f,
            Looseness = 0.002,
        };

    /// <summary>
    /// The only bass with Reverb, and little of it, since long reverb blurs low notes.
    /// </summary>
    public static Track UprightBass(float loudness = -20f) =>
        new("bass", Basses.Upright)
        {
            Loudness = loudness,
            Reverb = 0.04f,
            Ambience = 0.08f,
            Duck = 0.1f,
            Looseness = 0.005,
        };

    /// <summary>
    /// Basses.Pick has already mixed wire and weight, so the drive distorts their sum and not the
    /// wire alone.
    /// </summary>
    public static Track PickBass(float loudness = -19f, float drive = 2.5f) =>
        new("bass", Basses.Pick)
        {
            Loudness = loudness,
            Ambience = 0.05f,
            Duck = 0.1f,
            Pedal = Amplifier.Bass(drive),
            Looseness = 0.003,
        };

    /// <summary>
    /// Open is the range in hertz by which an accent lifts the filter. Velocity is squared there:
    /// 1400 at full velocity, but 350 at 0.5.
    /// </summary>
    public static Track AnalogueBass(float loudness = -18.5f, float pump = 0.4f, float open = 1400f) =>
        new("bass", Basses.Analogue(open: open))
        {
            Loudness = loudness,
            Duck = pump,
            Looseness = 0,
        };

    /// <summary>
    /// Sub and kick drum meet in the same low range, so with little pump they pile up on the beat.
    /// </summary>
    public static Track SubBass(float loudness = -20f, float pump = 0.4f) =>
        new("bass", Basses.Sub)
        {
            Loudness = loudness,
            Duck = pump,
            Looseness = 0.002,
        };
}
