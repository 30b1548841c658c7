/*
 * Synthesises the bells, tram noise and pedestrian signal of a street, and lists them together
 * with the hum, birds and crowd that other classes make. All hands out recipes holding delegates,
 * so nothing is rendered until one of them is called. The builders here add struck modes or
 * filtered noise to a StereoBuffer at times given in seconds, and normalise it last. For a looping
 * sound the rhythm must also fit the length of the loop, or the seam would be heard.
 */
using Movaria.Sound.Effects;
using Movaria.Sound.Synthesis.Places;

namespace Movaria.Sound.Synthesis.City;

/// <summary>What a street sounds like when no one drives. All ambiences repeat without a seam.</summary>
public static class CitySounds
{
    public static IEnumerable<SoundRecipe> All() =>
        [
            new("crossing-bell", CrossingBell, Loops: true),
            new("tram-bell", TramBell),
            new("tram-rolling", TramRolling, Loops: true),
            new("city-day", () => Street.Hum(day: true), Loops: true),
            new("city-night", () => Street.Hum(day: false), Loops: true),
            new("birds", () => Birds.Chorus(), Loops: true),
            new("crowd", () => Crowd.Murmur(), Loops: true),
            new("crowd-cheer", () => Crowd.Cheer()),
            new("pedestrian-signal", PedestrianSignal, Loops: true),
            new("church-bell", ChurchBell),
        ];

    /// <summary>
    /// The second mode lies 0.6 % above the first, so the two beat, at 742 Hz some 4.5 times a
    /// second. Higher modes get shorter times, so a stroke starts bright and ends on its lowest
    /// tones.
    /// </summary>
    private static float[] Bell(float hertz, float seconds) =>
        Layer.Struck(
            new Mode(hertz, 0.5f, seconds),
            new Mode(hertz * 1.006f, 0.3f, seconds * 0.9f),
            new Mode(hertz * 2.41f, 0.45f, seconds * 0.6f),
            new Mode(hertz * 3.87f, 0.3f, seconds * 0.35f),
            new Mode(hertz * 5.9f, 0.2f, seconds * 0.18f),
            new Mode(hertz * 8.1f, 0.12f, seconds * 0.08f)
        );

    private static StereoBuffer CrossingBell()
    {
        const double beat = 0.36;
        // Eight strokes make a loop of 2.88 s; the 2 s more are room for the last ones to ring,
        // which FoldTail then takes care of. The number of strokes must stay even, or the two
        // pitches would not alternate across the seam.
        var sound = new StereoBuffer(beat * 8 + 2);
        for (int i = 0; i < 8; i++)
            sound.Add(Bell(i % 2 == 0 ? 742f : 718f, 0.9f), i * beat, i % 2 == 0 ? 1f : 0.85f);
        return sound.Room(0.8f, 0.08f).FoldTail(beat * 8).Normalise(-9f);
    }

    private static StereoBuffer TramBell()
    {
        var sound = new StereoBuffer(3.5);
        foreach (double at in new[] { 0.0, 0.21 })
            sound.Add(Bell(1046f, 1.5f), at).Add(Layer.Burst(3600f, 0.8f, 0.0005f, 0.012f, 71), at, 0.4f);
        return sound.Room(1.1f, 0.12f).Trim().Normalise(-8f);
    }

    private static StereoBuffer ChurchBell()
    {
        // Hum, prime, minor third, fifth and octave: the partials to which a founder tunes a bell.
        (float Ratio, float Gain, float Seconds)[] partials =
        [
            (0.5f, 0.5f, 7),
            (1, 0.6f, 5),
            (1.004f, 0.3f, 5),
            (1.19f, 0.5f, 4),
            (1.5f, 0.2f, 3),
            (2, 0.8f, 3),
            (3, 0.35f, 1.5f),
            (4.15f, 0.2f, 0.8f),
        ];
        // Rendered once and laid down four times. The last stroke starts at 6.3 s, so even its
        // partial of 7 s fits into the 15 s.
        var stroke = Layer.Struck([.. partials.Select(partial => new Mode(293.66f * partial.Ratio, partial.Gain, partial.Seconds))]);
        var sound = new StereoBuffer(15);
        for (int i = 0; i < 4; i++)
            sound.Add(stroke, i * 2.1);
        return sound.Room(2.4f, 0.25f).Trim().Normalise(-10f);
    }

    private static StereoBuffer TramRolling()
    {
        var sound = new StereoBuffer(9.0);
        var noise = new Noise(72);
        Biquad steel = Biquad.BandPass(310f, 0.7f),
            deep = Biquad.LowPass(110f),
            sing = Biquad.BandPass(1380f, 14f);
        sound.Add(Layer.Render(9.0, t =>
            {
                float white = noise.Next();
                // Whole hertz, so the whine completes its cycles in any whole number of seconds.
                float whine = (float)(Math.Sin(Math.Tau * 232 * t) + 0.5 * Math.Sin(Math.Tau * 464 * t) + 0.3 * Math.Sin(Math.Tau * 1160 * t));
                return steel.Process(white) * 0.7f + deep.Process(white) * 0.9f + sing.Process(white) * 0.5f + whine * 0.035f;
            }));
        // Strikes fall at 0.4, 2.0 and so on up to 8.4 s. Five gaps of 1.6 s make 8 s, which is
        // the 9 s less the 1 s given to Loop, so the rhythm carries on over the seam.
        for (double at = 0.4; at < 8.6; at += 1.6) // rail joints under both axles of a bogie
        {
            foreach (double axle in new[] { 0.0, 0.16 })
                sound.Add(Layer.Struck(new Mode(84, 1f, 0.2f), new Mode(390, 0.4f, 0.09f), new Mode(1240, 0.2f, 0.06f)), at + axle, 0.5f);
        }
        return sound.Loop(1.0).Normalise(-9f);
    }

    private static StereoBuffer PedestrianSignal()
    {
        // Eight ticks 0.2 s apart fill the 1.6 s exactly. The longest mode has only 0.07 s, so no
        // tail needs folding.
        var sound = new StereoBuffer(1.6);
        for (int i = 0; i < 8; i++)
            sound.Add(Layer.Struck(new Mode(880, 0.6f, 0.07f), new Mode(1760, 0.3f, 0.04f), new Mode(2640, 0.2f, 0.02f)), i * 0.2);
        return sound.Normalise(-12f);
    }
}
