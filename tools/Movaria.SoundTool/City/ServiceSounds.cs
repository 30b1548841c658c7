/*
 * Synthesises five sounds for garages, car parks and pavements out of struck modes, noise bursts,
 * glides and layers rendered sample by sample. All only pairs names with builder methods, so
 * nothing is rendered until a recipe is run. Each builder mixes its layers into one StereoBuffer,
 * adds the room and sets the peak last, so that no later step moves the level. The two looping
 * sounds are closed by Loop or FoldTail and not trimmed, since a trim could change their length;
 * the other three pass through Trim first.
 */
using Movaria.Sound.Effects;

namespace Movaria.SoundTool.City;

/// <summary>Places where a car is looked after, and the feet of the people who do it.</summary>
public static class ServiceSounds
{
    public static IEnumerable<SoundRecipe> All() =>
        [
            new("fuel-nozzle", FuelNozzle),
            new("car-wash", CarWash, Loops: true),
            new("repair", Repair),
            new("car-alarm", CarAlarm, Loops: true),
            new("footstep", Footstep),
        ];

    /// <summary>The nozzle shuts itself off: the tank is full.</summary>
    private static StereoBuffer FuelNozzle()
    {
        var sound = new StereoBuffer(1.2);
        sound.Add(Layer.Struck(new Mode(520, 0.9f, 0.09f), new Mode(1340, 0.6f, 0.06f), new Mode(3100, 0.35f, 0.03f), new Mode(140, 0.8f, 0.08f)));
        // A second clack at half gain, 75 ms after the first, makes the hit sound like a mechanism
        // with two parts.
        sound.Add(Layer.Struck(new Mode(880, 0.5f, 0.07f), new Mode(2250, 0.3f, 0.04f)), 0.075, 0.5f);
        return sound.Add(Layer.Burst(1200f, 0.7f, 0.004f, 0.22f, 553), 0.01, 0.25f).Room(0.4f, 0.1f).Trim().Normalise(-9f);
    }

    /// <summary>Jets sweep over the bodywork while brushes slap against it.</summary>
    private static StereoBuffer CarWash()
    {
        const double seconds = 14,
            overlap = 2;
        var sound = new StereoBuffer(seconds);
        for (int side = 0; side < 2; side++)
        {
            // Each side has its own seed, 561 or 562, so left and right carry different noise and
            // the wash sounds wide.
            var noise = new Noise(561 + (uint)side);
            Biquad jets = Biquad.HighPass(1500f),
                water = default,
                brush = Biquad.BandPass(320f, 0.6f),
                drum = Biquad.LowPass(140f);
            float offset = side * 1.7f;
            sound.Add(Layer.Render(seconds, time =>
                {
                    float t = (float)time,
                        white = noise.Next();
                    // Retuning on one sample in 64 saves work, and the sweep is slow enough for it
                    // at about six seconds a turn. The test also passes at time 0, which matters
                    // because water starts as a default filter and needs its coefficients before
                    // the first Process.
                    if (((int)(time * AudioFormat.SampleRate) & 63) == 0)
                        water.SetBandPass(1500f + 1100f * MathF.Sin(t * 1.05f + offset), 0.7f);
                    // The cube narrows the sine into short slaps, 2.75 a second: halfway up, 0.5
                    // becomes 0.125.
                    float slap = MathF.Pow(0.5f + 0.5f * MathF.Sin(t * MathF.Tau * 2.75f + offset), 3f);
                    return jets.Process(white) * (0.22f + 0.1f * MathF.Sin(t * 1.05f + offset))
                        + water.Process(white) * 0.8f
                        + (brush.Process(white) * 1.5f + drum.Process(white) * 1.6f) * slap;
                }), 0, 0.6f, side == 0 ? -0.8f : 0.8f);
        }
        sound.Add(Layer.Render(seconds, t => (float)(Math.Sin(Math.Tau * 100 * t) + 0.4 * Math.Sin(Math.Tau * 200 * t)) * 0.05f));
        return sound.Filter(Biquad.HighShelf(6000f, -7f)).Room(1.2f, 0.2f).Loop(overlap).Normalise(-12f);
    }

    /// <summary>Impact wrench, a part dropped on the bench, the wrench again, a hand on the bonnet.</summary>
    private static StereoBuffer Repair()
    {
        var sound = new StereoBuffer(4.2);
        var noise = new Noise(571);
        void Wrench(double start, int blows, float pan)
        {
            for (int i = 0; i < blows; i++)
            {
                // The two middle modes climb with each blow, over 13 blows from 1 to about 1.23
                // times their pitch; 4450 and 210 Hz stay put.
                float tightening = 1f + 0.25f * i / blows;
                double at = start + i * 0.036;
                sound.Add(
                    Layer.Struck(
                        new Mode(1180 * tightening, 0.5f, 0.05f),
                        new Mode(2670 * tightening, 0.4f, 0.035f),
                        new Mode(4450, 0.25f, 0.02f),
                        new Mode(210, 0.6f, 0.05f)
                    ),
                    at,
                    noise.Between(0.5f, 0.75f),
                    pan
                );
            }
            sound.Add(Layer.Burst(3400f, 0.5f, 0.03f, blows * 0.036f + 0.12f, 572), start, 0.3f, pan); // compressed air
        }
        Wrench(0, 13, -0.25f);
        sound.Add(
            Layer.Struck(new Mode(640, 0.6f, 0.35f), new Mode(1730, 0.5f, 0.3f), new Mode(3260, 0.3f, 0.18f), new Mode(160, 0.6f, 0.1f)),
            0.82,
            0.8f,
            0.3f
        );
        sound.Add(Layer.Struck(new Mode(700, 0.4f, 0.2f), new Mode(1850, 0.35f, 0.16f)), 0.95, 0.4f, 0.35f);
        Wrench(1.3, 19, 0.2f);
        sound.Add(Layer.Glide(150f, 84f, 0.16f), 2.35, 1f).Add(Layer.Burst(520f, 0.8f, 0.001f, 0.09f, 573), 2.35, 0.7f);
        return sound.Room(0.9f, 0.16f, 0.45f).Trim().Normalise(-8f);
    }

    /// <summary>Six kinds of annoying, as they come out of the box.</summary>
    private static StereoBuffer CarAlarm()
    {
        const double seconds = 7.2;
        // The phase is summed up instead of computed from the time, so the wave does not jump when
        // the pitch does. The samples must therefore be rendered in order, each once.
        double phase = 0;
        var siren = Layer.Render(seconds, time =>
        {
            // Six patterns of 1.2 s fill the 7.2 s. At 2.5 s the index is 2 and t is 0.1, which
            // gives about 1185 Hz.
            double t = time % 1.2,
                hertz = (int)(time / 1.2) switch
                {
                    0 => 850 + 1000 * (t * 5 % 1),
                    1 => t * 6 % 1 < 0.5 ? 1650 : 1150,
                    2 => 900 + 1100 * Math.Sin(Math.PI * t / 1.2),
                    3 => 1900 - 900 * (t * 7 % 1),
                    4 => t * 9 % 1 < 0.55 ? 1500 : 0,
                    _ => 1000 + 700 * Math.Abs(t * 6 % 2 - 1),
                };
            phase += Math.Tau * hertz / AudioFormat.SampleRate;
            // Fades of 10 ms at both ends of a pattern hide the change, and bring the wave to zero
            // where the loop starts over.
            float edge = MathF.Min(1f, MathF.Min((float)t, 1.2f - (float)t) / 0.01f);
            return hertz < 1 ? 0f : (float)(Math.Sin(phase) + 0.5 * Math.Sin(2 * phase) + 0.33 * Math.Sin(3 * phase)) * 0.5f * edge;
        });
        // The 1.5 s after the siren give the room time to ring out before FoldTail closes the loop
        // at 7.2 s.
        var sound = new StereoBuffer(seconds + 1.5).Add(siren).Filter(Biquad.BandPass(2300f, 0.5f)).Room(1.3f, 0.25f);
        return sound.FoldTail(seconds).Normalise(-8f);
    }

    /// <summary>Heel, sole, and a little grit between them.</summary>
    private static StereoBuffer Footstep()
    {
        const uint seed = 612;
        // Weight, the delay of the sole and the grit draw from this one generator in turn, so an
        // extra draw changes all that follow.
        var noise = new Noise(seed);
        float weight = noise.Between(0.9f, 1.1f);
        var sound = new StereoBuffer(0.6);
        sound
            .Add(Layer.Glide(125f * weight, 72f, 0.08f, 0.0015f, 0.03f), 0, 0.8f)
            .Add(Layer.Burst(480f * weight, 0.9f, 0.001f, 0.05f, seed), 0, 0.7f);
        double sole = noise.Between(0.065f, 0.09f);
        sound.Add(Layer.Burst(900f * weight, 0.7f, 0.004f, 0.06f, seed + 1), sole, 0.35f);
        // Seeds 614 to 620 keep the grains apart from heel (612) and sole (613). They fall within
        // 1.5 times the sole's delay, so 135 ms at the latest.
        for (int i = 0; i < 7; i++)
            sound.Add(
                Layer.Burst(noise.Between(2600f, 6500f), 1.5f, 0.0005f, 0.006f, seed + 2 + (uint)i),
                sole * noise.Unit() * 1.5,
                noise.Between(0.08f, 0.3f),
                noise.Next() * 0.2f
            );
        return sound.Room(0.35f, 0.06f, 0.6f, 0.4f).Trim().Normalise(-15f);
    }
}
