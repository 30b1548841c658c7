using Movaria.Sound.Effects;

namespace Movaria.SoundTool.Interface;

/// <summary>
/// The voice of all interface sounds: a small wooden bar with a drop of glass on top, in D major pentatonic.
/// The garage music is in D as well, so every click falls into the music instead of against it.
/// </summary>
internal static class InterfaceInstrument
{
    private static readonly int[] Scale = [0, 2, 4, 7, 9];
    private const float LowestHertz = 293.66f; // D4

    /// <summary>Pitch of a step of the scale; 5 steps are an octave.</summary>
    public static float Hertz(int step)
    {
        int octave = (int)Math.Floor(step / 5.0);
        return LowestHertz * MathF.Pow(2f, octave + Scale[step - octave * 5] / 12f);
    }

    /// <summary>One note. Glass 0 is dry wood, 1 rings like a chime.</summary>
    public static float[] Note(int step, float glass = 0.4f, float seconds = 0.5f)
    {
        float hertz = Hertz(step);
        return Layer.Struck(
            new Mode(hertz, 0.62f, seconds),
            new Mode(hertz * 2.001f, 0.10f + 0.16f * glass, seconds * 0.8f),
            new Mode(hertz * 3.93f, 0.27f, seconds * 0.25f),
            new Mode(hertz * 5.02f, 0.13f * glass, seconds * 0.7f),
            new Mode(hertz * 9.3f, 0.07f, 0.035f)
        );
    }

    /// <summary>The finger on the wood: gives even the softest sound a clear moment.</summary>
    public static float[] Tap(float hertz = 1900f) => Layer.Burst(hertz, 1.1f, 0.0006f, 0.022f, 7);

    /// <summary>The room that all of them share.</summary>
    public static StereoBuffer Finish(StereoBuffer sound, float peakDecibels, float wet = 0.16f) =>
        sound.Room(0.9f, wet, 0.45f, 0.8f).Filter(Biquad.HighPass(90f)).Trim().Normalise(peakDecibels);
}
