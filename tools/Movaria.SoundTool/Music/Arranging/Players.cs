/*
 * Makes the keyboard tracks: pianos, organ and an electric clavichord that is really a plucked
 * string. Each method chooses an instrument, then sets level, place and effects on a new Track.
 * Apart from the grand piano, each gets a modulation Pedal that belongs to its sound, such as
 * phaser, tremolo, rotary or wah.
 */
using Movaria.SoundTool.Music.Instruments;
using Movaria.SoundTool.Music.Pedals;

namespace Movaria.SoundTool.Music.Arranging;

/// <summary>
/// Musicians with their sound and their usual place in the room. Loudness is what the track reaches while it plays, in LUFS:
/// tunes about -18, bass -19, chords -23, pads -26. Pump is how far the kick drum pushes them down.
/// </summary>
public static partial class Players
{
    /// <summary>
    /// The only keyboard here whose pump the caller can set; the others have a fixed Duck.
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
    /// Room is simply the amount of Reverb. The high-pass lies lowest of the keyboards, at 70, to
    /// leave the left hand its weight.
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
    /// Bars has one digit per drawbar, 0 shut to 8 fully out, so "888000000" pulls the first three
    /// of nine. Fast acts twice: it goes to the rotary speaker and switches percussion off.
    /// Instruments.Organ needs its prefix, because plain Organ would mean this method.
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
    /// The track name contains a space, unlike the other names here, so a lookup must spell it
    /// exactly so.
    /// </summary>
    public static Track Clavichord(float loudness = -24f, float pan = -0.45f) =>
        new("electric clavichord", Guitar.String(0.9f, 9500f))
        {
            Loudness = loudness,
            Pan = pan,
            Reverb = 0.05f,
            Ambience = 0.1f,
            HighPass = 200f,
            Duck = 0.08f,
            Pedal = Modulation.Wah(600f, 1700f),
        };
}
