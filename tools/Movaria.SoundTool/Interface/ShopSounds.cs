/*
 * Layers noise bursts with struck and FM tones into short stereo effects, which All lists by name
 * with the method that renders each. The four sale sounds build their own noise first, then pass
 * through Rung for the closing two notes, room, trimming and level. The clock is marked as looping
 * and skips Rung, so its buffer gets neither room nor trimming.
 */
using Movaria.Sound.Effects;
using Movaria.SoundTool.Places;

namespace Movaria.SoundTool.Interface;

/// <summary>Things that change hands: notes, clothes, a haircut; and the clock that counts a reward.</summary>
public static class ShopSounds
{
    public static IEnumerable<SoundRecipe> All() =>
        [new("banknotes", Banknotes), new("jacket", Jacket), new("zip", Zip), new("scissors", Scissors), new("ticking-clock", Clock, Loops: true)];

    private static StereoBuffer Banknotes()
    {
        var sound = new StereoBuffer(1.6);
        // The index also seeds the noise and lifts the band from 2100 to 3400 Hz; the last burst
        // starts at 10 * 0.052 = 0.52 s, before the chime at 0.6 s.
        for (uint i = 0; i < 11; i++)
            sound.Add(Layer.Burst(2100 + 130 * i, 0.8f, 0.006f, 0.07f, i), i * 0.052, 0.5f, i % 2 == 0 ? -0.2f : 0.2f);
        return Rung(sound, at: 0.6);
    }

    private static StereoBuffer Jacket() =>
        Rung(
            new StereoBuffer(1.4).Add(Layer.Burst(900, 0.5f, 0.09f, 0.25f, 1), 0, 0.5f).Add(Layer.Burst(1500, 0.5f, 0.04f, 0.2f, 2), 0.17, 0.4f),
            at: 0.33
        );

    private static StereoBuffer Zip()
    {
        var teeth = new StereoBuffer(0.3).Wash(Biquad.BandPass(3100, 1.5f), 1.5f, 3, t => Bed.Throb(t, 70 + 160 * t, 4)).Shape(Bed.Arch(0.3));
        return Rung(new StereoBuffer(1.4).Add(teeth), at: 0.33);
    }

    private static StereoBuffer Scissors()
    {
        var sound = new StereoBuffer(1.5);
        foreach (double at in (double[])[0, 0.19])
            sound
                .Add(Layer.Burst(5200, 2, 0.06f, 0.03f, 4), at, 0.3f)
                .Add(Layer.Struck(new Mode(3300, 0.4f, 0.05f), new Mode(1400, 0.3f, 0.03f)), at + 0.07);
        return Rung(sound, at: 0.4);
    }

    // Every sale ends on a fifth on D, the key of the interface.
    private static StereoBuffer Rung(StereoBuffer sound, double at) =>
        sound
            .Add(Layer.Fm(1174.66f, 2, 0.8f, 0.6f, 0.2f), at, 0.3f)
            .Add(Layer.Fm(1760, 2, 0.6f, 0.7f, 0.2f), at + 0.07, 0.25f)
            .Room(0.6f, 0.1f)
            .Trim()
            .Normalise(-11);

    private static StereoBuffer Clock()
    {
        var sound = new StereoBuffer(1);
        // Eight ticks, an even number, keep high and low alternating across the loop; the last
        // starts at 0.875 s and rings under 0.04 s, so it ends inside the one-second buffer.
        for (int i = 0; i < 8; i++)
            sound.Add(Layer.Struck(new Mode(i % 2 == 0 ? 1760 : 1320, 0.6f, 0.035f), new Mode(3700, 0.25f, 0.015f)), i / 8.0);
        return sound.Normalise(-15);
    }
}
