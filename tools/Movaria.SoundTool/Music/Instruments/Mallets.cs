/*
 * Builds each instrument once, when the class is initialised, by handing Bar a release time and a
 * table of modes. The lambda it returns scales that table to the pitch and velocity of each note
 * and only reads it, so notes do not influence one another.
 */
namespace Movaria.SoundTool.Music.Instruments;

/// <summary>Struck bars and tongues.</summary>
public static class Mallets
{
    public static readonly Instrument Marimba = Bar(0.45f, new Mode(1f, 0.7f, 0.9f), new Mode(3.93f, 0.2f, 0.22f), new Mode(9.2f, 0.08f, 0.06f));
    public static readonly Instrument Kalimba = Bar(
        0.7f,
        new Mode(1f, 0.7f, 1.5f),
        new Mode(2f, 0.12f, 0.7f),
        new Mode(5.4f, 0.16f, 0.12f),
        new Mode(8.3f, 0.07f, 0.05f)
    );
    public static readonly Instrument Celesta = Bar(
        1.2f,
        new Mode(1f, 0.55f, 2.2f),
        new Mode(2f, 0.1f, 1.2f),
        new Mode(4.02f, 0.16f, 0.8f),
        new Mode(10.4f, 0.05f, 0.1f)
    );
    public static readonly Instrument Glockenspiel = Bar(1.6f, new Mode(1f, 0.6f, 2.6f), new Mode(2.76f, 0.22f, 1.1f), new Mode(5.4f, 0.1f, 0.4f));

    /// <summary>Modes are given as multiples of the pitch; deep bars ring longer than high ones.</summary>
    private static Instrument Bar(float release, params Mode[] modes) =>
        (in Tone tone) =>
        {
            var output = Notes.Empty(tone, release);
            // 1 at 440 Hz, about 1.62 at 110 Hz and 0.62 at 1760 Hz.
            float longer = MathF.Pow(440f / tone.Hertz, 0.35f);
            foreach (var mode in modes)
            {
                // Multiples above 1.5 count as overtones. Velocity enters twice for them, so a
                // harder stroke is brighter as well as louder.
                float hardness = mode.Hertz > 1.5f ? 0.4f + 0.9f * tone.Velocity : 1f;
                if (tone.Hertz * mode.Hertz < 18000f)
                    Layer.Ring(output, new Mode(tone.Hertz * mode.Hertz, mode.Gain * hardness * tone.Velocity, mode.Seconds * longer));
            }
            for (int i = 0; i < 40; i++)
                output[i] *= i / 40f;
            return Notes.Release(output, tone);
        };
}
