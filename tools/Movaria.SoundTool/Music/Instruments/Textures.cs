using Movaria.Sound.Effects;

namespace Movaria.SoundTool.Music.Instruments;

/// <summary>Air around quiet music. A note lasts a whole passage; the ends overlap, so that it may lead round a loop.</summary>
public static class Textures
{
    private const float Edge = 2f;

    /// <summary>Rain on glass, two rooms away.</summary>
    public static float[] Rain(in Tone tone)
    {
        var noise = new Noise(tone.Seed);
        Biquad hiss = Biquad.BandPass(5200f, 0.5f),
            glass = Biquad.BandPass(3100f, 3f);
        float drop = 0f,
            decay = Notes.Decay(700f);
        return Shape(tone, _ =>
        {
            if (noise.Unit() < 45f / AudioFormat.SampleRate)
                drop += MathF.Pow(noise.Unit(), 3f) * 5f;
            drop *= decay;
            float white = noise.Next();
            return hiss.Process(white) * 0.3f + glass.Process(white * drop);
        });
    }

    /// <summary>Wind in an open hall, in long breaths.</summary>
    public static float[] Breeze(in Tone tone)
    {
        var noise = new Noise(tone.Seed);
        Biquad air = Biquad.BandPass(6500f, 0.6f),
            hall = Biquad.BandPass(1900f, 1.2f);
        float phase = noise.Unit() * 6f;
        return Shape(tone, t =>
        {
            float breath = 0.55f + 0.45f * MathF.Sin(phase + t * 0.42f) * MathF.Sin(t * 0.13f + phase);
            float white = noise.Next();
            return (air.Process(white) * 0.8f + hall.Process(white) * 0.35f) * breath;
        });
    }

    private static float[] Shape(in Tone tone, Func<float, float> sound)
    {
        float seconds = tone.Seconds,
            velocity = tone.Velocity;
        return Layer.Render(seconds + Edge, time =>
        {
            float t = (float)time,
                inside = Math.Clamp(MathF.Min(t, seconds + Edge - t) / Edge, 0f, 1f);
            return sound(t) * velocity * MathF.Sin(inside * MathF.PI / 2f);
        });
    }
}
