/*
 * Builds tracks that are ready for the mix: a method picks an instrument, sets its level, place,
 * space and pedal, and hands back a new Track. The methods keep no state and never call one
 * another, so a song can use them in any order, and calling one twice gives two separate tracks.
 * Parameters cover what differs from song to song, while the other values are fixed in the
 * initializer. A setting that an initializer leaves out keeps the value that Track itself gives
 * it.
 */
using Movaria.Sound.Synthesis.Music.Instruments;
using Movaria.Sound.Synthesis.Music.Pedals;

namespace Movaria.Sound.Synthesis.Music.Arranging;

/// <summary>
/// Musicians with their sound and their usual place in the room. Loudness is what the track reaches while it plays, in LUFS:
/// tunes about -18, bass -19, chords -23, pads -26. Pump is how far the kick drum pushes them down.
/// </summary>
public static class Players
{
    /// <summary>
    /// Pump goes straight into Duck, so a song can choose how strongly the kick moves this track.
    /// At the default of -22 LUFS it sits 4 dB below SoloGuitar and Synth, the loudest defaults
    /// here.
    /// </summary>
    public static Track ElectricPiano(float loudness = -22f, float pan = 0f, float pump = 0.1f) =>
        new("electricPiano", Keys.ElectricPiano)
        {
            Loudness = loudness,
            Pan = pan,
            Width = 0.4f,
            Reverb = 0.12f,
            HighPass = 120f,
            Duck = pump,
            Pedal = Modulation.Phaser(),
            Looseness = 0.006,
        };

    /// <summary>
    /// The tremolo swings from side to side, so the pedal itself moves the sound across the room.
    /// Width stays at 0.25, below the 0.4 of ElectricPiano.
    /// </summary>
    public static Track ReedPiano(float loudness = -22f, float pan = 0f) =>
        new("reedPiano", Keys.ReedPiano)
        {
            Loudness = loudness,
            Pan = pan,
            Width = 0.25f,
            Reverb = 0.1f,
            Ambience = 0.12f,
            HighPass = 130f,
            Duck = 0.08f,
            Pedal = Modulation.Tremolo(5.4f, 0.3f, sideToSide: true),
            Looseness = 0.006,
        };

    /// <summary>
    /// Room sets the reverb and nothing else. The high-pass at 70 is the lowest one set in this
    /// class, because a piano also plays deep notes that a higher cut would thin out.
    /// </summary>
    public static Track Piano(float loudness = -22f, float pan = 0f, float room = 0.16f) =>
        new("piano", Keys.Grand)
        {
            Loudness = loudness,
            Pan = pan,
            Width = 0.35f,
            Reverb = room,
            HighPass = 70f,
            Duck = 0.06f,
            Looseness = 0.007,
        };

    /// <summary>
    /// Fast does two things at once: it selects the fast rotary and switches the percussive attack
    /// off. A slow organ therefore has the percussion, a fast one doesn't, and a caller can't
    /// combine them otherwise. Bars goes to the instrument unchecked, so keep to the nine digits of
    /// the default.
    /// </summary>
    public static Track Organ(float loudness = -24f, string bars = "888000000", bool fast = false, float pan = 0.15f) =>
        new("organ", Instruments.Organ.Drawbars(bars, percussive: !fast))
        {
            Loudness = loudness,
            Pan = pan,
            Reverb = 0.14f,
            HighPass = 110f,
            Duck = 0.08f,
            Pedal = Modulation.Rotary(fast),
        };

    /// <summary>
    /// The sound comes from the plucked string of the guitars, not from Keys, so a change to
    /// Guitar.String is heard here too. Its default pan of -0.45 lies opposite FunkGuitar at 0.55,
    /// which keeps two busy rhythm parts apart.
    /// </summary>
    public static Track Clavinet(float loudness = -24f, float pan = -0.45f) =>
        new("clavinet", Guitar.String(0.9f, 9500f))
        {
            Loudness = loudness,
            Pan = pan,
            Reverb = 0.05f,
            Ambience = 0.1f,
            HighPass = 200f,
            Duck = 0.08f,
            Pedal = Modulation.Wah(600f, 1700f),
        };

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
    /// The order of the pedals matters: the amplifier comes first and the chorus works on its
    /// driven sound. Swapped, the drive would distort the chorus's detuned copies together and blur
    /// them.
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
    /// Sets neither Duck nor Pedal, so both stay as Track has them, and no pump parameter exists to
    /// change that.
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
    /// The same string model as AcousticGuitar, but with 1.9 and 2300 in place of 2.6 and 6200;
    /// those two numbers make the difference between the instruments.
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
    /// A single line in front of the band, so it takes less drive than DrivenGuitars, 9 against 14,
    /// and adds an echo. It also passes its own second value to the amplifier, where DrivenGuitars
    /// relies on the amplifier's default.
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
    /// All six basses call their track "bass", so the name tells the role and not which player it
    /// is; two of them in one song would share it. They also set no HighPass, unlike the other
    /// tracks here, since a cut there would take away their foundation.
    /// </summary>
    public static Track FingerBass(float loudness = -19f, float pump = 0.15f) =>
        new("bass", Synths.FingerBass)
        {
            Loudness = loudness,
            Duck = pump,
            Looseness = 0.003,
        };

    public static Track SlapBass(float loudness = -19f) =>
        new("bass", Basses.Slap)
        {
            Loudness = loudness,
            Duck = 0.12f,
            Looseness = 0.002,
        };

    /// <summary>
    /// Has the largest Looseness of the basses, 0.005, and a little reverb and ambience, so it
    /// sounds like an instrument standing in the room.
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
    /// Drive feeds the bass amplifier, the only pedal on any of the basses; the others go into the
    /// mix without one.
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
    /// Looseness is set to 0 on purpose: leaving the line out would bring back Track's default.
    /// Open is handed to the instrument and shapes the sound itself, while pump only acts on the
    /// finished track.
    /// </summary>
    public static Track AnalogueBass(float loudness = -18.5f, float pump = 0.4f, float open = 1400f) =>
        new("bass", Basses.Analogue(open: open))
        {
            Loudness = loudness,
            Duck = pump,
            Looseness = 0,
        };

    public static Track SubBass(float loudness = -20f, float pump = 0.4f) =>
        new("bass", Basses.Sub)
        {
            Loudness = loudness,
            Duck = pump,
            Looseness = 0.002,
        };

    /// <summary>
    /// Attack belongs to the instrument, so it changes how notes begin and not how the track is
    /// mixed. There is no pan parameter: the section is spread by its Width of 0.75.
    /// </summary>
    public static Track Strings(float loudness = -24f, float attack = 0.22f, float pump = 0.1f) =>
        new("strings", Ensemble.Strings(attack))
        {
            Loudness = loudness,
            Width = 0.75f,
            Reverb = 0.32f,
            HighPass = 170f,
            Duck = pump,
            Looseness = 0.008,
        };

    public static Track Brass(float loudness = -21f, float pan = 0.2f) =>
        new("brass", Ensemble.Brass())
        {
            Loudness = loudness,
            Pan = pan,
            Width = 0.3f,
            Reverb = 0.14f,
            Ambience = 0.15f,
            HighPass = 150f,
            Looseness = 0.005,
        };

    /// <summary>
    /// Uses the same Ensemble.Brass as the section above, but asks for 1 and passes the brightness
    /// on. Changes to that instrument therefore reach both tracks.
    /// </summary>
    public static Track Trumpet(float loudness = -19.5f, float pan = -0.1f, float brightness = 0.55f) =>
        new("trumpet", Ensemble.Brass(1, brightness))
        {
            Loudness = loudness,
            Pan = pan,
            Reverb = 0.26f,
            Echo = 0.1f,
            HighPass = 180f,
            Looseness = 0.007,
        };

    /// <summary>Warmth 0 sings "ah", 1 sings "oo".</summary>
    public static Track Voices(float loudness = -23f, float warmth = 0.3f, float pan = 0f, float width = 0.6f) =>
        new("voices", Ensemble.Voices(warmth))
        {
            Loudness = loudness,
            Pan = pan,
            Width = width,
            Reverb = 0.3f,
            Echo = 0.08f,
            HighPass = 180f,
            Duck = 0.08f,
            Looseness = 0.008,
        };

    public static Track Flute(float loudness = -19.5f, float pan = 0.1f) =>
        new("flute", Winds.Flute)
        {
            Loudness = loudness,
            Pan = pan,
            Reverb = 0.28f,
            Echo = 0.12f,
            HighPass = 220f,
            Looseness = 0.008,
        };

    /// <summary>
    /// The only track here that sets Late, in addition to its Looseness. Its high-pass is lower
    /// than the flute's, 160 against 220, which leaves more body in the sound.
    /// </summary>
    public static Track Reed(float loudness = -18.5f, float pan = 0.05f) =>
        new("reed", Winds.Reed)
        {
            Loudness = loudness,
            Pan = pan,
            Reverb = 0.24f,
            Echo = 0.14f,
            HighPass = 160f,
            Looseness = 0.008,
            Late = 0.006,
        };

    /// <summary>
    /// Brightness and attack go into the instrument, while sweep goes to the track. A null sweep is
    /// passed on as it is, so callers without one needn't supply a function.
    /// </summary>
    public static Track Pad(
        float loudness = -25f,
        float brightness = 2200f,
        float attack = 0.5f,
        float pump = 0.3f,
        Func<double, float>? sweep = null
    ) =>
        new("pad", Synths.Pad(attack, brightness))
        {
            Loudness = loudness,
            Width = 0.85f,
            Reverb = 0.3f,
            HighPass = 180f,
            Duck = pump,
            Sweep = sweep,
        };

    /// <summary>
    /// Meant for strict patterns: Looseness is 0, and the echo of 0.3 is the strongest default
    /// here, so loose notes would smear against their own repeats.
    /// </summary>
    public static Track Pluck(float loudness = -24f, float pan = 0f, float pump = 0.3f, Func<double, float>? sweep = null) =>
        new("pluck", Synths.Pluck)
        {
            Loudness = loudness,
            Pan = pan,
            Width = 0.5f,
            Reverb = 0.18f,
            Echo = 0.3f,
            HighPass = 230f,
            Duck = pump,
            Sweep = sweep,
            Looseness = 0,
        };

    /// <summary>
    /// Brightness and pulse shape the instrument. Unlike Pad and Pluck it takes no sweep, so a
    /// filter movement over the song can't be set through this method.
    /// </summary>
    public static Track Synth(float loudness = -18f, float pan = 0f, float brightness = 3200f, float pulse = 0f, float pump = 0.12f) =>
        new("synth", Synths.Lead(brightness, pulse))
        {
            Loudness = loudness,
            Pan = pan,
            Reverb = 0.24f,
            Echo = 0.26f,
            HighPass = 200f,
            Duck = pump,
            Looseness = 0.002,
        };

    /// <summary>Rain, wind: give it one long note.</summary>
    public static Track Texture(string name, Instrument texture, float loudness = -37f) =>
        new(name, texture)
        {
            Loudness = loudness,
            Width = 0.9f,
            HighPass = 600f,
            Unpitched = true,
        };

    /// <summary>Vibraphone, marimba, kalimba, celesta, glockenspiel.</summary>
    public static Track Mallet(string name, Instrument bars, float loudness = -20f, float pan = 0.2f, float echo = 0.2f) =>
        new(name, bars)
        {
            Loudness = loudness,
            Pan = pan,
            Reverb = 0.28f,
            Echo = echo,
            HighPass = 180f,
            Looseness = 0.007,
        };
}
