/*
 * Makes ready-mixed tracks for bowed, blown, sung, synthetic and struck sounds. Each method pairs
 * a track name with an instrument and fixes its place in the mix through the initialiser, so a
 * caller changes only what the parameters expose. Some arguments shape the instrument itself, such
 * as attack, warmth or brightness; others, such as loudness, pan and pump, only reach the Track. A
 * property that is not set keeps the default of Track.
 */
using Movaria.SoundTool.Music.Instruments;

namespace Movaria.SoundTool.Music.Arranging;

// Strings, winds, voices, synthesisers and mallets.
public static partial class Players
{
    /// <summary>
    /// Attack also lengthens the tail, because Ensemble.Strings adds it to a release of 0.12 s:
    /// 0.22 here gives 0.34 s. Pump ends up in Duck.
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

    /// <summary>
    /// Without arguments Ensemble.Brass plays three players at full brightness. Width spreads that
    /// section; Trumpet, a single player, sets none.
    /// </summary>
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
    /// With one player the section has no spread, only a little random detuning. Brightness scales
    /// the part of the filter that velocity opens, so 0.55 dulls loud notes far more than soft
    /// ones.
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
    /// Mind the order: this method takes brightness before attack, Synths.Pad takes attack first.
    /// Both are floats, so the compiler would not notice a swap.
    /// </summary>
    public static Track Pad(float loudness = -25f, float brightness = 2200f, float attack = 0.5f, float pump = 0.3f) =>
        new("pad", Synths.Pad(attack, brightness))
        {
            Loudness = loudness,
            Width = 0.85f,
            Reverb = 0.3f,
            HighPass = 180f,
            Duck = pump,
        };

    /// <summary>
    /// Looseness is set to 0 outright instead of being left to the default of Track. A null sweep
    /// is handed on as it is.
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
    /// Brightness and pulse go into the instrument. Duck is fixed at 0.12, whereas Pad and Pluck
    /// leave it to the caller as pump.
    /// </summary>
    public static Track Synth(float loudness = -18f, float pan = 0f, float brightness = 3200f, float pulse = 0f) =>
        new("synth", Synths.Lead(brightness, pulse))
        {
            Loudness = loudness,
            Pan = pan,
            Reverb = 0.24f,
            Echo = 0.26f,
            HighPass = 200f,
            Duck = 0.12f,
            Looseness = 0.002,
        };

    /// <summary>Rain, wind: give it one long note.</summary>
    public static Track Texture(string name, Instrument texture, float loudness = -37f) =>
        new(name, texture)
        {
            Loudness = loudness,
            Width = 0.9f,
            HighPass = 600f,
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
