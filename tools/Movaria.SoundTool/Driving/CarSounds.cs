/*
 * Synthesises the sounds of a car's controls, horns and crashes as mixes of struck modes, noise
 * bursts, glides and rendered layers. All pairs each name with a builder; relays, horns and
 * collisions have one builder per kind and differ only in the arguments. Most builders hand their
 * mix to Finish for a small room, the trim and the peak. Horn skips it because its loop must stay
 * exactly one second long, and Collision sets a room and a level of its own.
 */
using Movaria.Sound.Effects;

namespace Movaria.SoundTool.Driving;

/// <summary>Levers, doors, horns and accidents.</summary>
public static class CarSounds
{
    public static IEnumerable<SoundRecipe> All() =>
        [
            new("indicator-on", () => Relay(1450f, 1f)),
            new("indicator-off", () => Relay(1130f, 0.75f)),
            new("horn-compact", () => Horn([420f, 500f], 0.55f), Loops: true),
            new("horn-sports", () => Horn([349f, 440f, 523f], 0.75f), Loops: true),
            new("horn-truck", () => Horn([147f, 185f, 220f, 277f], 1f), Loops: true),
            new("door-close", DoorClose),
            new("seat-belt", SeatBelt),
            new("gear-lever", GearLever),
            new("hand-brake-on", HandBrakeOn),
            new("hand-brake-off", HandBrakeOff),
            new("wiper", Wiper),
            new("collision-light", () => Collision(0.15f, 51)),
            new("collision-medium", () => Collision(0.5f, 52)),
            new("collision-heavy", () => Collision(1f, 53)),
            new("kerb", Kerb),
        ];

    /// <summary>
    /// Room comes before Trim so that its tail is part of what is trimmed, and Normalise last so
    /// that the peak holds for the result.
    /// </summary>
    private static StereoBuffer Finish(StereoBuffer sound, float peak, float wet = 0.05f) =>
        sound.Room(0.25f, wet, 0.6f, 0.35f).Trim().Normalise(peak);

    /// <summary>A spring pulls a contact: a hard tick, the plastic box around it, and a tiny bounce.</summary>
    private static StereoBuffer Relay(float hertz, float strength)
    {
        var tick = Layer.Struck(
            new Mode(hertz, 0.6f, 0.035f),
            new Mode(hertz * 2.63f, 0.4f, 0.018f),
            new Mode(hertz * 4.2f, 0.25f, 0.01f),
            new Mode(310f, 0.5f, 0.05f)
        );
        var sound = new StereoBuffer(0.4)
            .Add(tick, 0, strength)
            .Add(tick, 0.0065, strength * 0.3f)
            .Add(Layer.Burst(5200f, 0.8f, 0.0005f, 0.008f, 3), 0, 0.3f * strength);
        // All gains above scale with strength, so Normalise alone would cancel it. The peak puts
        // it back at 6 dB per doubling: 0.75 gives about -16.5. Strength must be above zero for
        // the logarithm.
        return Finish(sound, -14f + 3f * MathF.Log2(strength) * 2f);
    }

    /// <summary>Steel membranes: rich buzzing tones. Every pitch runs whole cycles in a second, so the loop has no seam.</summary>
    private static StereoBuffer Horn(float[] tones, float body)
    {
        const int partials = 24;
        var sound = new StereoBuffer(1.0);
        for (int n = 0; n < tones.Length; n++)
        {
            // A whole number of hertz fits whole cycles into the second, and so do its multiples;
            // a fraction would put a click in the loop.
            double hertz = Math.Round(tones[n]);
            var tone = Layer.Render(1.0, t =>
            {
                double sum = 0;
                // Partials end at the 24th or below 12 kHz, whichever comes first: 523 Hz stops
                // after 22, as the 23rd would lie at 12029 Hz.
                for (int k = 1; k <= partials && k * hertz < 12000; k++)
                {
                    // Two resonances lift the partials near 2300 and 900 Hz. Body scales only the
                    // lower one, which makes the truck the fullest.
                    double formant =
                        1 + 2.2 * Math.Exp(-Math.Pow((k * hertz - 2300) / 900, 2)) + 1.4 * body * Math.Exp(-Math.Pow((k * hertz - 900) / 400, 2));
                    // The term with k squared staggers the phases, so that the partials do not all
                    // peak at the same moment.
                    sum += Math.Sin(Math.Tau * hertz * k * t + k * k * 0.7) * formant / Math.Pow(k, 0.95);
                }
                return (float)(sum * 0.2);
            });
            // Tones spread evenly from -0.3 to 0.3, for the truck in steps of 0.2. Max keeps a
            // single tone from dividing by zero.
            sound.Add(tone, 0, 1f, 0.3f * (2f * n / Math.Max(1, tones.Length - 1) - 1f));
        }
        return sound.Normalise(-6f);
    }

    /// <summary>What makes a door sound expensive is a deep, short thump with the latch just behind it.</summary>
    private static StereoBuffer DoorClose()
    {
        var sound = new StereoBuffer(1.2);
        sound.Add(Layer.Burst(600f, 0.5f, 0.05f, 0.06f, 62), 0, 0.2f); // air pressed out
        // Glide and burst land together at 50 ms, after the air; the two latch hits follow 8 and
        // 32 ms behind them.
        sound.Add(Layer.Glide(118f, 62f, 0.24f, 0.002f, 0.09f), 0.05, 1.2f);
        sound.Add(Layer.Burst(240f, 0.9f, 0.002f, 0.12f, 63), 0.05, 0.9f);
        sound.Add(Layer.Struck(new Mode(1080, 0.4f, 0.05f), new Mode(2240, 0.25f, 0.035f), new Mode(515, 0.4f, 0.07f)), 0.058, 0.7f);
        sound.Add(Layer.Struck(new Mode(1530, 0.3f, 0.03f), new Mode(2810, 0.2f, 0.02f)), 0.082, 0.6f);
        return Finish(sound, -5f, 0.09f);
    }

    private static StereoBuffer SeatBelt()
    {
        var noise = new Noise(64);
        var cloth = Biquad.BandPass(2600f, 0.7f);
        // Half a sine swells and fades the cloth over the 0.42 s, while the faster sine roughens
        // it about 33 times a second. The buckle starts at 0.50, once the pull is over.
        var pull = Layer.Render(0.42, t =>
            cloth.Process(noise.Next()) * MathF.Sin(MathF.PI * (float)t / 0.42f) * (0.7f + 0.3f * MathF.Sin((float)t * 210f))
        );
        var sound = new StereoBuffer(1.2).Add(pull, 0, 0.4f);
        sound.Add(Layer.Struck(new Mode(1900, 0.4f, 0.03f), new Mode(4300, 0.3f, 0.02f)), 0.50, 0.6f);
        sound.Add(
            Layer.Struck(new Mode(1380, 0.7f, 0.05f), new Mode(3120, 0.5f, 0.035f), new Mode(5600, 0.25f, 0.02f), new Mode(260, 0.6f, 0.05f)),
            0.535
        );
        return Finish(sound, -10f);
    }

    private static StereoBuffer GearLever()
    {
        var sound = new StereoBuffer(0.7);
        sound.Add(Layer.Struck(new Mode(820, 0.5f, 0.05f), new Mode(1940, 0.25f, 0.03f), new Mode(150, 0.7f, 0.07f)), 0, 0.6f);
        sound.Add(Layer.Burst(700f, 0.7f, 0.015f, 0.05f, 65), 0.01, 0.25f);
        sound.Add(Layer.Struck(new Mode(640, 0.6f, 0.06f), new Mode(1510, 0.35f, 0.04f), new Mode(125, 1f, 0.1f)), 0.085);
        return Finish(sound, -11f);
    }

    private static StereoBuffer HandBrakeOn()
    {
        var sound = new StereoBuffer(1.3);
        double at = 0;
        for (int i = 0; i < 8; i++)
        {
            // Pitch and gain rise from click to click, up to 1.175 and 0.97; the 330 Hz mode keeps
            // its pitch as the common body.
            float pitch = 1f + i * 0.025f;
            sound.Add(
                Layer.Struck(new Mode(1650 * pitch, 0.5f, 0.035f), new Mode(3480 * pitch, 0.35f, 0.02f), new Mode(330, 0.5f, 0.05f)),
                at,
                0.55f + i * 0.06f
            );
            // Gaps grow from 34 to about 59 ms, which puts the eighth click at 0.33 s.
            at += 0.034 + i * 0.0042; // the pull gets harder
        }
        return Finish(sound.Add(Layer.Burst(420f, 1.5f, 0.1f, 0.2f, 66), 0.05, 0.2f), -10f);
    }

    private static StereoBuffer HandBrakeOff()
    {
        var sound = new StereoBuffer(0.8);
        sound.Add(Layer.Struck(new Mode(2100, 0.5f, 0.03f), new Mode(3900, 0.3f, 0.02f)), 0, 0.7f);
        sound.Add(Layer.Glide(160f, 95f, 0.12f), 0.13, 0.9f).Add(Layer.Struck(new Mode(540, 0.5f, 0.07f), new Mode(1260, 0.3f, 0.04f)), 0.13);
        return Finish(sound, -11f);
    }

    private static StereoBuffer Wiper()
    {
        var noise = new Noise(67);
        var rubber = Biquad.BandPass(950f, 1.1f);
        var sweep = Layer.Render(0.62, t =>
        {
            float part = (float)t / 0.62f;
            // The band climbs from 700 to 1400 Hz and back within one sweep. Part must stay
            // between 0 and 1: a negative sine would make the Pow below return NaN.
            rubber.SetBandPass(700f + 700f * MathF.Sin(MathF.PI * part), 1.1f);
            return rubber.Process(noise.Next()) * MathF.Pow(MathF.Sin(MathF.PI * part), 0.7f);
        });
        return Finish(new StereoBuffer(1.0).Add(sweep, 0, 0.6f).Add(Layer.Glide(140f, 90f, 0.09f), 0.6, 0.5f), -16f);
    }

    private static StereoBuffer Kerb()
    {
        var sound = new StereoBuffer(0.8);
        foreach (var (at, gain) in new[] { (0.0, 1f), (0.11, 0.7f) })
        {
            sound.Add(Layer.Glide(95f, 52f, 0.18f, 0.002f, 0.08f), at, gain).Add(Layer.Burst(330f, 0.8f, 0.001f, 0.08f, 68), at, 0.7f * gain);
        }
        return Finish(sound, -7f);
    }

    /// <summary>Force adds depth, length, bent metal, and from the middle on broken glass.</summary>
    private static StereoBuffer Collision(float force, uint seed)
    {
        var noise = new Noise(seed);
        var sound = new StereoBuffer(3.2);
        sound.Add(Layer.Glide(150f - 60f * force, 70f - 34f * force, 0.15f + 0.35f * force, 0.001f, 0.1f), 0, 0.7f + 0.7f * force);
        sound.Add(Layer.Burst(420f, 0.5f, 0.0008f, 0.08f + 0.25f * force, seed), 0, 0.8f);
        sound.Add(Layer.Burst(1900f, 0.5f, 0.0008f, 0.04f + 0.16f * force, seed + 9), 0, 0.25f + 0.4f * force);

        // Forces of 0.15, 0.5 and 1 give 7, 17 and 30 bends.
        int bends = 4 + (int)(26 * force);
        for (int i = 0; i < bends; i++) // sheet metal: inharmonic, quickly damped
        {
            // The exponent spreads the pitches evenly by octaves between 180 and 2520 Hz, where a
            // plain range would favour the high ones.
            float hertz = 180f * MathF.Pow(14f, noise.Unit());
            // The power above 1 crowds the hits towards the impact, and a harder crash stretches
            // them over up to 0.28 s.
            double at = 0.28 * force * Math.Pow(noise.Unit(), 1.8);
            var hit = Layer.Struck(
                new Mode(hertz, 0.5f, 0.09f + 0.2f * force * noise.Unit()),
                new Mode(hertz * 1.47f, 0.35f, 0.1f),
                new Mode(hertz * 2.09f, 0.3f, 0.07f)
            );
            sound.Add(hit, at, noise.Between(0.1f, 0.4f), noise.Next() * 0.6f);
        }
        // The cast drops the fraction: force 0.15 gives no glass, 0.5 gives 13 shards and 1 gives
        // 49.
        int shards = force < 0.4f ? 0 : (int)(70 * (force - 0.3f));
        for (int i = 0; i < shards; i++)
        {
            float hertz = noise.Between(2800f, 9500f);
            double at = 0.03 + 0.9 * Math.Pow(noise.Unit(), 2.2);
            sound.Add(
                Layer.Struck(new Mode(hertz, 0.5f, 0.12f), new Mode(hertz * 1.61f, 0.3f, 0.07f)),
                at,
                noise.Between(0.03f, 0.16f) * (1.2f - (float)at),
                noise.Next() * 0.8f
            );
        }
        // Tanh presses the summed peaks together, harder with more force. It runs before Room, so
        // the echo is not distorted itself.
        sound.Process(block =>
        {
            for (int i = 0; i < block.Length; i++)
                block[i] = MathF.Tanh(block[i] * (1f + force));
        });
        // Normalise would make all crashes equally loud, so the peak depends on force: -10.5, -7
        // and -2 for the three recipes.
        return sound.Room(0.6f, 0.1f, 0.5f, 0.7f).Trim(-56f).Normalise(-12f + 10f * force);
    }
}
