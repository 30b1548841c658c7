using Movaria.Sound.Effects;

namespace Movaria.Sound.Synthesis.City;

/// <summary>What a street sounds like when no one drives. All ambiences repeat without a seam.</summary>
public static class CitySounds
{
    public static IEnumerable<SoundRecipe> All() =>
        [
            new("crossing-bell", CrossingBell, Loops: true),
            new("tram-bell", TramBell),
            new("tram-rolling", TramRolling, Loops: true),
            new("city-day", () => CityAmbience(day: true), Loops: true),
            new("city-night", () => CityAmbience(day: false), Loops: true),
            new("birds", Birds, Loops: true),
            new("crowd", () => Crowd.Murmur(), Loops: true),
            new("crowd-cheer", () => Crowd.Cheer()),
            new("pedestrian-signal", PedestrianSignal, Loops: true),
            new("siren", Siren, Loops: true),
        ];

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
                float whine = (float)(Math.Sin(Math.Tau * 232 * t) + 0.5 * Math.Sin(Math.Tau * 464 * t) + 0.3 * Math.Sin(Math.Tau * 1160 * t));
                return steel.Process(white) * 0.7f + deep.Process(white) * 0.9f + sing.Process(white) * 0.5f + whine * 0.035f;
            }));
        for (double at = 0.4; at < 8.6; at += 1.6) // rail joints under both axles of a bogie
        {
            foreach (double axle in new[] { 0.0, 0.16 })
                sound.Add(Layer.Struck(new Mode(84, 1f, 0.2f), new Mode(390, 0.4f, 0.09f), new Mode(1240, 0.2f, 0.06f)), at + axle, 0.5f);
        }
        return sound.Loop(1.0).Normalise(-9f);
    }

    private static StereoBuffer CityAmbience(bool day)
    {
        const double seconds = 26,
            overlap = 4;
        var sound = new StereoBuffer(seconds);
        for (int side = 0; side < 2; side++) // different noise left and right makes it wide
        {
            var noise = new Noise((uint)(81 + side));
            Biquad deep = Biquad.LowPass(day ? 170f : 130f),
                hum = Biquad.BandPass(520f, 0.5f),
                air = Biquad.BandPass(2400f, 0.5f);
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
            sound.Add(new StereoBuffer(3).Add(horn, 0, 0.1f, 0.6f).Filter(Biquad.LowPass(1400f)).Room(1.8f, 0.8f, 0.6f), 14.5, 0.5f);
        }
        return sound
            .Room(1.5f, 0.12f, 0.6f)
            .Filter(Biquad.HighShelf(1100f, -9f))
            .Loop(overlap)
            .Filter(Biquad.HighPass(38f))
            .Normalise(day ? -13f : -17f);
    }

    private static void PassingCar(StereoBuffer street, double at, float gain, bool fromLeft, uint seed)
    {
        const float seconds = 5f;
        var noise = new Noise(seed);
        Biquad tyres = default;
        var left = new float[(int)(seconds * AudioFormat.SampleRate)];
        var right = new float[left.Length];
        for (int i = 0; i < left.Length; i++)
        {
            float t = (float)i / AudioFormat.SampleRate / seconds * 2f - 1f;
            float near = 1f / (1f + 22f * t * t) * (1f - t * t); // passes closest in the middle, gone at both ends
            if ((i & 63) == 0)
                tyres.SetBandPass(280f + 520f * near, 0.7f);
            float sound = tyres.Process(noise.Next()) * near;
            float side = Math.Clamp(t * 2.5f, -1f, 1f) * (fromLeft ? 1f : -1f);
            left[i] = sound * (0.6f - 0.4f * side);
            right[i] = sound * (0.6f + 0.4f * side);
        }
        street.Add(left, at, gain, -1f).Add(right, at, gain, 1f);
    }

    private static StereoBuffer Birds()
    {
        const double seconds = 24;
        var sound = new StereoBuffer(seconds + 3);
        var noise = new Noise(101);
        void Chirp(double at, float from, float to, float length, float gain, float pan) =>
            sound.Add(Layer.Render(length, BirdVoice(from, to, length)), at, gain, pan);

        for (double at = 0.5; at < seconds - 3; at += 4.2 + noise.Unit() * 2) // great tit: two notes, over and over
        {
            float pan = noise.Next() * 0.8f,
                gain = noise.Between(0.25f, 0.6f);
            for (int i = 0; i < 4; i++)
            {
                Chirp(at + i * 0.31, 5100, 4950, 0.1f, gain, pan);
                Chirp(at + i * 0.31 + 0.14, 3750, 3650, 0.12f, gain, pan);
            }
        }
        for (double at = 2.2; at < seconds - 3; at += 5.5 + noise.Unit() * 3) // blackbird: slow flute phrases
        {
            float pan = noise.Next() * 0.7f,
                gain = noise.Between(0.3f, 0.7f);
            double t = at;
            for (int i = 0; i < 6; i++)
            {
                float hertz = noise.Between(1900f, 3100f),
                    length = noise.Between(0.12f, 0.3f);
                Chirp(t, hertz, hertz * noise.Between(0.8f, 1.25f), length, gain, pan);
                t += length + noise.Between(0.02f, 0.1f);
            }
        }
        for (int i = 0; i < 34; i++) // sparrows
        {
            float hertz = noise.Between(3800f, 6200f);
            Chirp(
                noise.Unit() * (seconds - 1),
                hertz,
                hertz * noise.Between(0.7f, 1.3f),
                noise.Between(0.04f, 0.09f),
                noise.Between(0.05f, 0.2f),
                noise.Next()
            );
        }
        return sound.Room(1.6f, 0.3f, 0.35f, 1.2f).FoldTail(seconds).Normalise(-15f);
    }

    private static Func<double, float> BirdVoice(float from, float to, float length)
    {
        double phase = 0;
        return t =>
        {
            float part = (float)t / length;
            float hertz = from + (to - from) * part + 60f * MathF.Sin((float)t * 190f);
            phase += Math.Tau * hertz / AudioFormat.SampleRate;
            float envelope = MathF.Pow(MathF.Sin(MathF.PI * part), 0.8f);
            return (float)(Math.Sin(phase) + 0.08 * Math.Sin(2 * phase)) * envelope;
        };
    }

    private static StereoBuffer PedestrianSignal()
    {
        var sound = new StereoBuffer(1.6);
        for (int i = 0; i < 8; i++)
            sound.Add(Layer.Struck(new Mode(880, 0.6f, 0.07f), new Mode(1760, 0.3f, 0.04f), new Mode(2640, 0.2f, 0.02f)), i * 0.2);
        return sound.Normalise(-12f);
    }

    private static StereoBuffer Siren()
    {
        const double seconds = 3.2; // whole cycles in total, so that it repeats without a seam
        double phase = 0;
        var tone = Layer.Render(seconds, t =>
        {
            double hertz = t % 1.6 < 0.8 ? 440 : 585;
            phase += Math.Tau * hertz / AudioFormat.SampleRate;
            double sum = 0;
            for (int k = 1; k < 12; k++)
                sum += Math.Sin(phase * k) / k * (1 + 1.5 * Math.Exp(-Math.Pow((k * hertz - 1700) / 700, 2)));
            return (float)sum * 0.3f;
        });
        return new StereoBuffer(seconds).Add(tone).Normalise(-8f);
    }
}
