/*
 * Builds looping background recipes for places out of noise, drones and scattered events. All
 * pairs a name with a delegate, so nothing is rendered until a recipe's Render runs, and that
 * starts from a fresh 22-second buffer. The helpers change this buffer in place and hand it on, so
 * the order in a chain decides which layers Room or Filter still reaches. Seeds are fixed, which
 * makes a rendering repeatable.
 */
using Movaria.Sound.Effects;
using Movaria.SoundTool.City;

namespace Movaria.SoundTool.Places;

/// <summary>What one hears in a place when standing still. All repeat without a seam.</summary>
public static class PlaceSounds
{
    /// <summary>
    /// Long drones take this length too, and Traffic divides it into slots. Street.Hum loops at the
    /// same 22 seconds, so change both together.
    /// </summary>
    private const double Seconds = 22;

    /// <summary>
    /// From forest-1 to forest-5 the wind grows from 0.2 to 1 while the birds sink from 1.15 to
    /// 0.55. The highways carry 9, 18 and 27 cars.
    /// </summary>
    public static IEnumerable<SoundRecipe> All() =>
        [
            Place("residential", () => Empty().Under(Street.Hum(day: false), 1).Under(Birds.Chorus(7), 0.7f).Endless(-15)),
            Place("town", () => Empty().Under(Street.Hum(day: true), 0.8f).Under(Crowd.Murmur(), 0.3f).Under(Birds.Chorus(8), 0.2f).Endless(-13)),
            Place("main-street", () => Traffic(cars: 14, 20).Under(Crowd.Murmur(), 0.4f).Endless(-12)),
            Place("industry", () => Industry().Endless(-14)),
            Place("docks", () => Docks().Endless(-13)),
            Place("seaside-day", () => Surf(1).Gulls(3.5).Endless(-11)),
            Place("seaside-night", () => Surf(0.6f).Crickets(0.012f).Endless(-15)),
            Place("lake", () => Lapping(Leaves(31, 0.4f)).Under(Birds.Chorus(9), 0.25f).Endless(-16)),
            Place("forest-night", () => Leaves(40, 0.5f).Crickets(0.035f).Scatter(9, 0.1f, 41, Owl).Room(1.8f, 0.25f).Endless(-18)),
            Place("carnival", () => Carnival().Endless(-10)),
            Place("stands", () => Empty().Under(Crowd.Murmur(), 0.5f).Add(Crowd.Cheer(), 3).Add(Crowd.Cheer(), 12.5, 0.5f).Endless(-8)),
            .. Enumerable
                .Range(1, 5)
                .Select(i => Place($"forest-{i}", () => Leaves((uint)i, 0.2f * i).Under(Birds.Chorus(110 + (uint)i), 1.3f - 0.15f * i).Endless(-15))),
            .. Enumerable.Range(1, 3).Select(i => Place($"highway-{i}", () => Traffic(cars: 9 * i, (uint)i).Endless(-14 + i))),
        ];

    private static SoundRecipe Place(string name, Func<StereoBuffer> render) => new(name, render, Loops: true, Quality: 0.2f);

    private static StereoBuffer Empty() => new(Seconds);

    /// <summary>
    /// The upper band follows the cubed gust curve, so a gust of 0.5 leaves it 0.125 and leaves
    /// hiss mainly at the peaks. Adding the seed to the time shifts those peaks from forest to
    /// forest.
    /// </summary>
    private static StereoBuffer Leaves(uint seed, float wind) =>
        Empty()
            .Wash(Biquad.BandPass(380, 0.5f), 0.1f * wind, seed, Bed.Gusts)
            .Wash(Biquad.BandPass(3600, 0.7f), 0.025f * wind, seed + 50, t => MathF.Pow(Bed.Gusts(t + seed), 3));

    private static StereoBuffer Traffic(int cars, uint seed)
    {
        var road = Empty().Wash(Biquad.LowPass(200), 0.5f, seed).Wash(Biquad.BandPass(800, 0.6f), 0.08f, seed + 9, Bed.Gusts);
        var dice = new Noise(seed);
        // One car per equal slot keeps the road evenly busy, and the draw moves it within the
        // slot. With 9 cars and a draw of 0.5, car 3 starts at 18 * 3.5 / 9 = 7 s. What runs past
        // the end is cut off by Add.
        for (int i = 0; i < cars; i++)
            Street.PassingCar(road, (Seconds - 4) * (i + dice.Unit()) / cars, dice.Between(0.4f, 1), i % 2 == 0, seed * 100 + (uint)i);
        return road.Filter(Biquad.HighShelf(2000, -6));
    }

    private static StereoBuffer Industry() =>
        Empty()
            .Wash(Biquad.LowPass(150), 0.9f, 11)
            .Wash(Biquad.BandPass(900, 1.5f), 0.1f, 12, t => 0.6f + 0.4f * Bed.Throb(t, 1.5, 2))
            .Add(Bed.Drone(Seconds, _ => 100, 6, 1.4), 0, 0.025f)
            .Scatter(2.4, 0.09f, 13, chance => Bed.Clank(150 + 420 * chance))
            .Scatter(8, 0.05f, 14, chance => Layer.Burst(3800, 0.7f, 0.08f, 1.5f + chance))
            .Room(2.2f, 0.4f, 0.6f);

    /// <summary>
    /// The horn-like drone and its Arch both last 2.6 s and must be changed together. Room comes
    /// last, so water, clanks and gulls share one echo.
    /// </summary>
    private static StereoBuffer Docks() =>
        Lapping(Empty().Wash(Biquad.LowPass(130), 0.7f, 15, Bed.Gusts))
            .Scatter(4.5, 0.1f, 16, chance => Bed.Clank(90 + 130 * chance))
            .Add(Bed.Drone(2.6, _ => 87, 9, 1.2, Bed.Arch(2.6)), 9, 0.06f, -0.5f)
            .Gulls(6)
            .Room(2.4f, 0.35f, 0.6f);

    // A wave builds up as a rumble, breaks, and runs out as a hiss.
    private static StereoBuffer Surf(float strength) =>
        Empty()
            .Wash(Biquad.LowPass(420), 0.9f * strength, 21, t => 0.2f + Bed.Throb(t, 0.15, 2))
            .Wash(Biquad.BandPass(1100, 0.5f), 0.3f * strength, 22, t => 0.1f + Bed.Throb(t - 0.7, 0.15, 4))
            .Wash(Biquad.BandPass(4200, 0.5f), 0.08f * strength, 23, t => 0.1f + Bed.Throb(t - 1.8, 0.15, 2));

    /// <summary>
    /// One chance sets pitch and noise seed together: 0.5 gives a burst at 670 Hz with seed 499.
    /// </summary>
    private static StereoBuffer Lapping(StereoBuffer shore) =>
        shore
            .Scatter(1.1, 0.14f, 32, chance => Layer.Burst(420 + 500 * chance, 1.2f, 0.25f, 1.1f, (uint)(chance * 999)))
            .Scatter(0.45, 0.02f, 33, chance => Layer.Glide(500 + 700 * chance, 900 + 1100 * chance, 0.07f, 0.004f));

    /// <summary>
    /// The pitch drops from 1.15 to 0.75 of its base, then jumps back after 0.4 s, which makes
    /// three cries in 1.2 s. The 2.5 in Throb is 1 / 0.4, so change both together.
    /// </summary>
    private static StereoBuffer Gulls(this StereoBuffer sky, double every) =>
        sky.Scatter(every, 0.03f, 24, chance =>
            Bed.Drone(1.2, t => (1150 + 300 * chance) * (1.15 - t % 0.4), 5, 0.8, t => Bed.Throb(t - 0.2, 2.5, 1.5f) * (1 - (float)t * 0.6f))
        );

    /// <summary>
    /// The three voices differ in rate, so their chirps drift apart instead of pulsing as one.
    /// </summary>
    private static StereoBuffer Crickets(this StereoBuffer grass, float gain)
    {
        foreach (var (hertz, rate, pan) in ((double, double, float)[])[(4300, 2.1, -0.7f), (4750, 2.65, 0.6f), (3950, 1.7, 0.1f)])
            grass.Add(Bed.Drone(Seconds, _ => hertz, 1, level: t => Bed.Throb(t, rate, 5) * Bed.Throb(t, 31, 1)), 0, gain, pan);
        return grass;
    }

    /// <summary>
    /// Falls by 25 * 1.4 = 35 Hz; at chance 0.5 that is from 415 to 380 Hz.
    /// </summary>
    private static float[] Owl(float chance) => Bed.Drone(1.4, t => 400 + 30 * chance - 25 * t, 2, 3, t => Bed.Throb(t - 0.35, 1 / 0.7, 1.5f));

    // A street band some corners away: two bass drums answer each other under bells and shakers.
    private static StereoBuffer Carnival()
    {
        const double step = 0.125;
        // One character per step: h is 880, l is 660 and a dash rests. The index below wraps at
        // 16, so the length must stay 16.
        const string bells = "h-h-l-ll-h-hl-l-";
        var street = Empty();
        // 22 / 0.125 = 176 steps, eleven whole turns of the bell pattern.
        for (int i = 0; i < Seconds / step; i++)
        {
            if (i % 4 == 0)
                street.Add(Layer.Glide(i % 8 == 0 ? 105 : 80, i % 8 == 0 ? 78 : 58, 0.5f, glideSeconds: 0.08f), i * step, 0.4f);
            if (bells[i % 16] != '-')
                street.Add(Bed.Clank(bells[i % 16] == 'h' ? 880 : 660), i * step, 0.06f, 0.5f);
            street.Add(Layer.Burst(5200, 0.8f, 0.008f, 0.09f, (uint)i), i * step, i % 4 is 0 or 3 ? 0.08f : 0.035f, -0.4f);
        }

        // The crowd joins after Room, so it stays dry and near while the band echoes from afar.
        return street.Room(1.4f, 0.3f).Under(Crowd.Murmur(), 0.7f);
    }
}
