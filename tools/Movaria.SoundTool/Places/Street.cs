/*
 * Makes the looping city hum and the single passing car that both Hum and the traffic of
 * PlaceSounds are built from. Hum lays filtered noise left and right, adds cars and by day a
 * distant horn, then treats the mix and closes the loop. PassingCar writes into the buffer it is
 * given.
 */
using Movaria.Sound.Effects;

namespace Movaria.SoundTool.Places;

/// <summary>The hum of a city, and cars that pass somewhere in it.</summary>
internal static class Street
{
    public static StereoBuffer Hum(bool day)
    {
        // The loop loses the overlap, so 26 - 4 = 22 seconds remain.
        const double seconds = 26,
            overlap = 4;
        var sound = new StereoBuffer(seconds);
        for (int side = 0; side < 2; side++) // different noise left and right makes it wide
        {
            var noise = new Noise((uint)(81 + side));
            Biquad deep = Biquad.LowPass(day ? 170f : 130f),
                hum = Biquad.BandPass(520f, 0.5f),
                air = Biquad.BandPass(2400f, 0.5f);
            // Shifts the slow swell of the right side, so the two sides do not rise together. The
            // swell stays between 0.5 and 1.
            double drift = side * 2.1;
            sound.Add(Layer.Render(seconds, t =>
                {
                    float white = noise.Next();
                    float swell = 0.75f + 0.25f * (float)(Math.Sin(t * 0.7 + drift) * Math.Sin(t * 0.31 + 1));
                    return (deep.Process(white) * 1.5f + hum.Process(white) * 0.24f + air.Process(white) * 0.03f) * swell;
                }), 0, 1f, side == 0 ? -0.8f : 0.8f);
        }
        var random = new Noise(day ? 83u : 84u);
        int cars = day ? 9 : 3;
        // Cars start in equal slots. At night, car 1 with a draw of 0.5 starts at 0.5 + 19 * 1.35
        // / 3 = 9.05 s.
        for (int i = 0; i < cars; i++)
            PassingCar(
                sound,
                0.5 + (seconds - 7) * (i + random.Unit() * 0.7) / cars,
                random.Between(0.12f, 0.34f),
                random.Next() > 0,
                (uint)(90 + i)
            );
        if (day)
        {
            var horn = Layer.Render(0.35, t =>
                (float)(Math.Sin(Math.Tau * 415 * t) + Math.Sin(Math.Tau * 494 * t))
                * 0.5f
                * MathF.Min(1f, MathF.Min((float)t, 0.35f - (float)t) / 0.02f)
            );
            // The horn gets its own 3-second buffer, so the dulling and the strong echo touch
            // nothing else.
            sound.Add(new StereoBuffer(3).Add(horn, 0, 0.1f, 0.6f).Filter(Biquad.LowPass(1400f)).Room(1.8f, 0.8f, 0.6f), 14.5, 0.5f);
        }
        // Room runs before Loop, so the echo ringing at the end is blended into the beginning.
        // Normalise is last because the filters change the peak.
        return sound
            .Room(1.5f, 0.12f, 0.6f)
            .Filter(Biquad.HighShelf(1100f, -9f))
            .Loop(overlap)
            .Filter(Biquad.HighPass(38f))
            .Normalise(day ? -13f : -17f);
    }

    public static void PassingCar(StereoBuffer street, double at, float gain, bool fromLeft, uint seed)
    {
        const float seconds = 5f;
        var noise = new Noise(seed);
        Biquad tyres = default;
        var left = new float[(int)(seconds * AudioFormat.SampleRate)];
        var right = new float[left.Length];
        for (int i = 0; i < left.Length; i++)
        {
            // Time runs from -1 to 1 with the car closest at 0.
            float t = (float)i / AudioFormat.SampleRate / seconds * 2f - 1f;
            float near = 1f / (1f + 22f * t * t) * (1f - t * t); // passes closest in the middle, gone at both ends
            // New filter coefficients every 64 samples save work. The first pass, at 0, sets up
            // the still empty filter.
            if ((i & 63) == 0)
                tyres.SetBandPass(280f + 520f * near, 0.7f);
            float sound = tyres.Process(noise.Next()) * near;
            // Reaches full side 1 second before and after the middle. Coming from the left, the
            // car starts with 1.0 left and 0.2 right.
            float side = Math.Clamp(t * 2.5f, -1f, 1f) * (fromLeft ? 1f : -1f);
            left[i] = sound * (0.6f - 0.4f * side);
            right[i] = sound * (0.6f + 0.4f * side);
        }
        street.Add(left, at, gain, -1f).Add(right, at, gain, 1f);
    }
}
