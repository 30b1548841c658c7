/*
 * Builds three one-shot sounds from many small noise bursts and glides, scattered over time by a
 * seeded Noise. Each method mixes into one StereoBuffer, then trims it and sets the peak, without
 * adding a room.
 */
namespace Movaria.SoundTool.City;

/// <summary>What a car stirs up: water, leaves and pigeons.</summary>
public static class StirredSounds
{
    public static IEnumerable<SoundRecipe> All() => [new("splash", Splash), new("leaves", Leaves), new("wings", Wings)];

    /// <summary>A slap, a hiss, and drops that fall back.</summary>
    private static StereoBuffer Splash()
    {
        var noise = new Noise(71);
        var sound = new StereoBuffer(1).Add(Layer.Burst(500, 0.7f, 0.01f, 0.15f), gain: 0.8f).Add(Layer.Burst(2600, 0.5f, 0.04f, 0.5f, 2));
        for (int i = 0; i < 18; i++)
        {
            float hertz = noise.Between(900, 2600);
            sound.Add(Layer.Glide(hertz, hertz * 1.5f, 0.03f), noise.Between(0.1f, 0.6f), gain: 0.03f);
        }

        return sound.Trim().Normalise(-12);
    }

    private static StereoBuffer Leaves()
    {
        var noise = new Noise(72);
        var sound = new StereoBuffer(2.2).Add(Layer.Burst(3800, 0.5f, 0.08f, 1.4f), gain: 0.5f);
        for (uint i = 0; i < 90; i++)
        {
            // The product of two draws crowds the crackles towards the start. Their gain falls
            // with the time, from 0.5 at the start to 0.05 at 1.8 s.
            float at = noise.Between(0, 1) * noise.Between(0, 1.8f);
            sound.Add(Layer.Burst(noise.Between(2500, 7000), 1.5f, 0.003f, 0.04f, i + 2), at, gain: 0.5f * (1 - at / 2));
        }

        return sound.Trim().Normalise(-14);
    }

    /// <summary>Each bird claps about seven times a second, and fades as it climbs.</summary>
    private static StereoBuffer Wings()
    {
        var noise = new Noise(73);
        var sound = new StereoBuffer(2.8);
        for (uint bird = 0; bird < 8; bird++)
        {
            float beat = noise.Between(0.12f, 0.17f),
                hertz = noise.Between(600, 1400);
            // A bird keeps its beat, pitch and noise seed, so its claps belong together. They stop
            // before 2.5 s, which leaves the last one space in the buffer.
            for (float at = noise.Between(0, 0.5f); at < 2.5f; at += beat)
                sound.Add(Layer.Burst(hertz, 0.8f, 0.008f, 0.07f, bird + 1), at, gain: MathF.Exp(-at * 1.6f));
        }

        return sound.Trim().Normalise(-9);
    }
}
