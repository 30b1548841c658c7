/*
 * Renders three strengths of looping rain and two single thunderclaps. Rain lays filtered noise
 * under thousands of separately placed drops, closes the loop and sets a measured loudness.
 * Thunder puts rolling noise under a near strike's cracks, then saturates, echoes and trims the
 * mix. Both take their chances from seeded generators in a fixed order, so an added or moved draw
 * changes what follows it.
 */
using Movaria.Sound.Effects;
using Movaria.SoundTool.Music;

namespace Movaria.SoundTool.Weather;

/// <summary>Weather as heard outside the car. Inside, <see cref="RainSynth"/> drums on the roof.</summary>
public static class WeatherSounds
{
    public static IEnumerable<SoundRecipe> All() =>
        [
            new("rain-light", () => Rain(rush: 0.05f, dropsPerSecond: 90, puddles: 0.6f, -38f, 401), Loops: true),
            new("rain-medium", () => Rain(rush: 0.55f, dropsPerSecond: 260, puddles: 0.8f, -31f, 402), Loops: true),
            new("rain-heavy", () => Rain(rush: 1.5f, dropsPerSecond: 420, puddles: 1f, -24f, 403), Loops: true),
            new("thunder-near", () => Thunder(near: true, 411)),
            new("thunder-far", () => Thunder(near: false, 412)),
        ];

    private static StereoBuffer Rain(float rush, int dropsPerSecond, float puddles, float loudness, uint seed)
    {
        // The finished loop lasts 14 - 2 = 12 seconds.
        const double seconds = 14,
            overlap = 2;
        var sound = new StereoBuffer(seconds);
        for (int side = 0; side < 2; side++) // thousands of far drops melt into noise, different for each ear
        {
            var noise = new Noise(seed + (uint)side * 7);
            Biquad leaves = Biquad.BandPass(4200f, 0.35f),
                street = Biquad.BandPass(900f, 0.5f),
                roofs = Biquad.LowPass(260f);
            sound.Add(Layer.Render(seconds, t =>
                {
                    float white = noise.Next();
                    float gust = 0.85f + 0.15f * (float)(Math.Sin(t * 0.9 + side) * Math.Sin(t * 0.37));
                    // Heavier rain gets darker as well as louder, because rush counts once more
                    // for the street and twice more for the roofs. From light to heavy, the weight
                    // of the leaves grows from 0.075 to 0.8, and that of the roofs from about
                    // 0.0002 to 1.8.
                    return (leaves.Process(white) * 0.5f + street.Process(white) * 0.28f * rush + roofs.Process(white) * 0.5f * rush * rush)
                        * gust
                        * (0.1f + rush);
                }), 0, 0.5f, side == 0 ? -0.85f : 0.85f);
        }
        var random = new Noise(seed + 30);
        // Light rain places 90 * 14 = 1260 drops.
        for (int i = 0; i < dropsPerSecond * seconds; i++)
        {
            double at = random.Unit() * (seconds - 0.1);
            // The cube makes near drops rare: a draw of 0.5 becomes 0.125.
            float near = MathF.Pow(random.Unit(), 3f),
                pan = random.Next() * 0.95f;
            // The threshold is 0.18 for light rain and 0.3 for heavy. The branches draw different
            // numbers of values, so changing it rearranges the later drops too.
            if (random.Unit() < 0.3f * puddles) // a drop in a puddle catches a bubble, which sings upwards
            {
                float hertz = random.Between(1100f, 3400f);
                sound.Add(Layer.Glide(hertz, hertz * 1.35f, random.Between(0.012f, 0.03f)), at, 0.015f + 0.08f * near, pan);
            }
            else
                sound.Add(
                    Layer.Burst(random.Between(1800f, 7000f), 1.2f, 0.0004f, random.Between(0.002f, 0.007f), (uint)i + seed),
                    at,
                    0.03f + 0.15f * near,
                    pan
                );
        }
        sound.Loop(overlap).Filter(Biquad.HighPass(60f)).Filter(Biquad.HighShelf(7000f, -5f));
        // Measured after the filters, since they alter the loudness. A target of -31 and a
        // measured -25 give a gain of -6 dB.
        return sound.Gain(loudness - Loudness.Measure(sound));
    }

    /// <summary>The near end of the lightning cracks; the far end arrives seconds later and rolls.</summary>
    private static StereoBuffer Thunder(bool near, uint seed)
    {
        double seconds = near ? 8.5 : 10;
        // The extra 1.5 seconds leave space for the echo added at the end.
        var sound = new StereoBuffer(seconds + 1.5);
        var random = new Noise(seed);
        if (near)
        {
            double at = 0.02;
            // Nine cracks follow at uneven gaps of 12 to 70 ms, their strength falling to 1 - 8 *
            // 0.07 = 0.44 of the drawn value.
            for (int i = 0; i < 9; i++)
            {
                sound.Add(
                    Layer.Burst(random.Between(900f, 4200f), 0.5f, 0.0006f, random.Between(0.05f, 0.22f), seed + (uint)i),
                    at,
                    random.Between(0.5f, 1.2f) * (1f - i * 0.07f),
                    random.Next() * 0.5f
                );
                at += random.Between(0.012f, 0.07f);
            }
            sound.Add(Layer.Glide(120f, 38f, 0.9f, 0.002f, 0.3f), 0.04, 1.4f);
        }
        for (int side = 0; side < 2; side++)
        {
            var noise = new Noise(seed + 50 + (uint)side);
            Biquad deep = Biquad.LowPass(near ? 150f : 95f, 0.8f),
                deeper = Biquad.LowPass(near ? 420f : 160f);
            float roll = 0f,
                target = 1f;
            sound.Add(Layer.Render(seconds, t =>
                {
                    // Picks a new loudness for the roll about 5.5 times a second. The exponent
                    // favours quiet ones: a draw of 0.5 gives about 0.5 out of 1.5.
                    if (random.Unit() < 5.5f / AudioFormat.SampleRate)
                        target = MathF.Pow(random.Unit(), 1.6f) * 1.5f;
                    // Glides towards the target over roughly 11,000 samples, so there are no
                    // audible steps. The factor counts per sample, so another sample rate would
                    // change the speed.
                    roll += (target - roll) * 0.00009f;
                    float white = noise.Next(),
                        part = (float)(t / seconds);
                    // A near strike is at full strength after 0.05 s, while a far one swells for
                    // 1.4 s.
                    float rise = MathF.Min(1f, (float)t / (near ? 0.05f : 1.4f));
                    // The upper band loses an extra 1 - part, so the thunder darkens as it fades.
                    // The last factor reaches zero at the end, which avoids a click.
                    return (deep.Process(white) * 3.2f + deeper.Process(white) * 0.9f * (1f - part))
                        * (0.25f + roll)
                        * rise
                        * MathF.Pow(1f - part, near ? 1.9f : 1.3f);
                }), near ? 0.08 : 0, 0.8f, side == 0 ? -0.6f : 0.6f);
        }
        // Rounds off peaks and keeps samples within -1 to 1. Each sample is treated alone, so the
        // alternating channels do not matter.
        sound.Process(block =>
        {
            for (int i = 0; i < block.Length; i++)
                block[i] = MathF.Tanh(block[i] * 1.2f);
        });
        // Trim must follow Room, or the echo would have no space left to ring in.
        return sound.Room(3.2f, 0.22f, 0.75f, 1.4f).Trim(-52f).Normalise(near ? -5f : -12f);
    }
}
