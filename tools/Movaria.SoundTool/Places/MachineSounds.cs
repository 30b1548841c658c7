/*
 * Layers drones, filtered noise and struck metal into 12-second machine loops. All lists the
 * recipes; each holds a delegate that builds its sound when called and ends in Bed.Endless, which
 * closes the loop and sets the peak. The private methods return open sounds, so that recipes can
 * mix them first, as the roadworks do with Digger.
 */
using Movaria.Sound.Effects;

namespace Movaria.SoundTool.Places;

/// <summary>Machines at work beside the road and above it. All repeat without a seam.</summary>
public static class MachineSounds
{
    private const double Seconds = 12;

    /// <summary>
    /// In roadworks-2 Throb is shifted by half a second, so the 5-second beeper starts and ends at
    /// zero and does not click.
    /// </summary>
    public static IEnumerable<SoundRecipe> All() =>
        [
            Machine("jackhammer", () => Jackhammer().Endless(-9)),
            Machine("pumpjack", () => Pumpjack().Endless(-13)),
            Machine("roadworks-1", () => Digger().Add(Jackhammer(), 0, 0.35f).Endless(-11)),
            Machine("roadworks-2", () => Digger().Add(Bed.Drone(5, _ => 1100, 2, 2, t => Bed.Throb(t - 0.5, 1, 2)), 3, 0.07f, 0.4f).Endless(-12)),
            Machine("roadworks-3", () => Digger().Scatter(0.9, 0.25f, 63, chance => Bed.Clank(620 + 60 * chance)).Room(1.2f, 0.2f).Endless(-11)),
            Machine("wind-turbine", () => WindTurbine().Endless(-15)),
            Machine("helicopter", () => Helicopter().Endless(-7)),
            Machine("propeller", () => Propeller().Endless(-9)),
        ];

    private static SoundRecipe Machine(string name, Func<StereoBuffer> render) => new(name, render, Loops: true, Quality: 0.2f);

    private static StereoBuffer Jackhammer()
    {
        var site = new StereoBuffer(Seconds).Wash(Biquad.LowPass(160), 0.5f, 61, t => Bed.Throb(t, 25, 1));
        uint blow = 0;
        foreach (var (from, to) in ((double, double)[])[(2.2, 4.4), (5.1, 6.2), (7.2, 9.8)])
        {
            // Nineteen blows a second: the first spell, 2.2 to 4.4, gets 42. The blow number runs
            // on through all three spells, so no two bursts share one.
            for (double at = from; at < to; at += 1 / 19.0)
            {
                site.Add(Layer.Burst(1900, 0.5f, 0.0005f, 0.05f, ++blow), at, 0.5f);
                site.Add(Layer.Struck(new Mode(130, 0.5f, 0.06f), new Mode(2350, 0.12f, 0.12f), new Mode(3900, 0.08f, 0.08f)), at);
            }
        }

        return site.Room(1.1f, 0.2f);
    }

    /// <summary>
    /// The motor swings between 36 and 45 Hz every 5 seconds. Wash runs its right side 0.25 s
    /// ahead, 4.5 cycles at 18 Hz, so the rattle alternates between the sides.
    /// </summary>
    private static StereoBuffer Digger() =>
        new StereoBuffer(Seconds)
            .Add(Bed.Drone(Seconds, t => 36 + 9 * Bed.Throb(t, 0.2, 2), 14, 0.9), 0, 0.1f)
            .Wash(Biquad.BandPass(1400, 1), 0.1f, 62, t => Bed.Throb(t, 18, 3))
            .Scatter(3.5, 0.14f, 64, chance => Layer.Burst(700 + 900 * chance, 0.6f, 0.2f, 1.4f));

    private static StereoBuffer Pumpjack()
    {
        const double stroke = 5;
        var field = new StereoBuffer(Seconds).Add(Bed.Drone(Seconds, t => 58 + 4 * Bed.Throb(t, 1 / stroke, 1), 8, 1.3), 0, 0.1f);
        // Each stroke squeals at its start and clanks half a stroke later, first at 0.3 and 2.8
        // seconds; the motor's pitch follows the same 5-second period.
        for (double at = 0.3; at < Seconds; at += stroke)
        {
            field.Add(Bed.Drone(0.9, t => 610 + 140 * t + 9 * Math.Sin(t * 90), 5, 1, Bed.Arch(0.9)), at, 0.035f, 0.3f);
            field.Add(Bed.Clank(118), at + stroke / 2, 0.3f);
        }

        return field.Wash(Biquad.BandPass(400, 0.5f), 0.06f, 65, Bed.Gusts).Room(0.9f, 0.12f);
    }

    /// <summary>
    /// A blade passes every 1.25 seconds, its low thump 0.15 s after the swish. The constants added
    /// to Throb keep some wind between blades.
    /// </summary>
    private static StereoBuffer WindTurbine() =>
        new StereoBuffer(Seconds)
            .Wash(Biquad.BandPass(620, 0.9f), 0.5f, 66, t => 0.2f + Bed.Throb(t, 0.8, 3))
            .Wash(Biquad.LowPass(110), 0.9f, 67, t => 0.4f + Bed.Throb(t - 0.15, 0.8, 2))
            .Add(Bed.Drone(Seconds, _ => 172, 3, 2), 0, 0.012f);

    /// <summary>
    /// Drone and noise share 16 Hz so that tone and blade slap stay locked. Wash's 0.25 s offset is
    /// exactly 4 cycles here, so both sides beat together.
    /// </summary>
    private static StereoBuffer Helicopter() =>
        new StereoBuffer(Seconds)
            .Add(Bed.Drone(Seconds, _ => 16, 16, 0.5), 0, 0.07f)
            .Wash(Biquad.BandPass(450, 0.5f), 0.9f, 68, t => 0.12f + Bed.Throb(t, 16, 6))
            .Add(Bed.Drone(Seconds, _ => 94, 6), 0, 0.03f)
            .Wash(Biquad.BandPass(5200, 25), 0.12f, 69);

    /// <summary>
    /// The noise pulses at 41 Hz, half the drone's 82, and so on every second cycle; the slow
    /// half-hertz drift makes the two slide against each other.
    /// </summary>
    private static StereoBuffer Propeller() =>
        new StereoBuffer(Seconds)
            .Add(Bed.Drone(Seconds, t => 82 + 0.5 * Math.Sin(t * Math.Tau / 5), 16, 1.05), 0, 0.2f)
            .Wash(Biquad.BandPass(700, 0.5f), 0.25f, 70, t => 0.5f + 0.5f * Bed.Throb(t, 41, 1));
}
