/*
 * Makes the sounds of a level crossing, a tram and a passing train, each as a recipe that All
 * hands out. The bells add up struck modes, while the rolling sounds filter noise and lay a motor
 * whine and knocks from the rails over it. Pass is the most involved: loudness, pitch, tone and
 * stereo all follow from where the train is at each moment, and the knocks are timed by the same
 * speed and middle. The recipe then adds Horn on top.
 */
using Movaria.Sound.Effects;

namespace Movaria.SoundTool.City;

/// <summary>Vehicles on rails that pass the listener: they come, are suddenly there, and their pitch drops.</summary>
public static class RailSounds
{
    /// <param name="Speed">Metres per second.</param>
    /// <param name="Distance">Between ear and track, in metres.</param>
    private sealed record Train(float Seconds, float Speed, float Distance, float Length, float AxleGap, float Weight, float Motor);

    public static IEnumerable<SoundRecipe> All() =>
        [
            new("crossing-bell", CrossingBell, Loops: true),
            new("tram-bell", TramBell),
            new("tram-rolling", TramRolling, Loops: true),
            new("train-passing", () =>
                Pass(new Train(13f, 27f, 9f, 150f, 12.5f, 1f, 88f), 502).Add(Horn(), 0.9, 0.16f).Room(1.4f, 0.1f).Trim(-50f).Normalise(-5f)
            ),
        ];

    /// <summary>
    /// The two lowest modes lie 0.6% apart and beat against each other, about 4.5 times a second at
    /// 742 Hz. Higher modes die away sooner, as they do in metal.
    /// </summary>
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
        // Eight strokes make a loop of 2.88 seconds. The 2 seconds added to the buffer hold the
        // last ringing, which FoldTail takes back into the loop. The number of strokes must stay
        // even, or two equal ones meet at the seam.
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
                // All three tones are whole hertz, so the whine repeats after every full second
                // and stays in step when the loop is cut to whole seconds.
                float whine = (float)(Math.Sin(Math.Tau * 232 * t) + 0.5 * Math.Sin(Math.Tau * 464 * t) + 0.3 * Math.Sin(Math.Tau * 1160 * t));
                return steel.Process(white) * 0.7f + deep.Process(white) * 0.9f + sing.Process(white) * 0.5f + whine * 0.035f;
            }));
        // Rail joints under both axles of a bogie.
        for (double at = 0.4; at < 8.6; at += 1.6)
        {
            // Joints come at 0.4, 2.0 and so on up to 8.4, five whole steps after the first, so
            // the rhythm holds across a loop of eight seconds.
            foreach (double axle in new[] { 0.0, 0.16 })
                sound.Add(Layer.Struck(new Mode(84, 1f, 0.2f), new Mode(390, 0.4f, 0.09f), new Mode(1240, 0.2f, 0.06f)), at + axle, 0.5f);
        }

        return sound.Loop(1.0).Normalise(-9f);
    }

    private static StereoBuffer Pass(Train train, uint seed)
    {
        var sound = new StereoBuffer(train.Seconds + 1);
        float middle = train.Seconds / 2f;

        // The nearest part of the train counts: while it passes, that is always right in front.
        float Offset(float t) => (t - middle) * train.Speed;
        // Zero as long as some part of the train is beside the listener. For 150 metres at 27
        // metres per second that lasts from about 3.7 to 9.3 seconds.
        float Nearest(float t) => MathF.Max(0f, MathF.Abs(Offset(t)) - train.Length / 2f);
        // 1 beside the train, less with distance: at the start the front is 100.5 metres away,
        // which gives 9 / 100.9 = 0.09. The loudness below uses its square.
        float Nearness(float t) => train.Distance / MathF.Sqrt(train.Distance * train.Distance + Nearest(t) * Nearest(t));

        for (int side = 0; side < 2; side++)
        {
            // Each side has noise of its own. The same noise on both would sound like one point in
            // the middle.
            var noise = new Noise(seed + (uint)side);
            Biquad steel = default,
                deep = Biquad.LowPass(120f),
                sing = Biquad.BandPass(1900f, 9f);
            double phase = 0;
            sound.Add(Layer.Render(train.Seconds, time =>
                {
                    float t = (float)time,
                        near = Nearness(t),
                        white = noise.Next();
                    if (((int)(time * AudioFormat.SampleRate) & 63) == 0)
                        steel.SetBandPass(260f + 700f * near, 0.5f);
                    // Between -1 and 1: positive while the train comes, 0 beside it, negative once
                    // it leaves. Dividing by the distance as well makes the change gradual.
                    float approach = -MathF.Sign(Offset(t)) * Nearest(t) / (Nearest(t) + train.Distance);
                    // Doppler shift, with 343 metres per second as the speed of sound. At the
                    // start approach is 0.92, so the 88 Hz motor is heard at about 94; beside the
                    // listener it is 88, and at the end about 82.
                    phase += Math.Tau * train.Motor * (1 + approach * train.Speed / 343f) / AudioFormat.SampleRate;
                    float whine = (float)(Math.Sin(phase) + 0.5 * Math.Sin(2 * phase) + 0.35 * Math.Sin(5 * phase)) * 0.05f;
                    // Mirrored for the left side, so its weight below falls from 1 to 0.3 while
                    // the right one rises from 0.3 to 1: the train goes from left to right.
                    float pan = Math.Clamp(Offset(t) / (train.Length / 2f + train.Distance), -1f, 1f) * (side == 0 ? -1f : 1f);
                    // Fades over 1.2 seconds at both ends, since the train is still faintly heard
                    // there.
                    float edge = MathF.Min(1f, MathF.Min(t, train.Seconds - t) / 1.2f);
                    return (steel.Process(white) * 1.1f + deep.Process(white) * 1.5f * train.Weight + sing.Process(white) * 0.25f * near + whine)
                        * near
                        * near
                        * edge
                        * (0.65f + 0.35f * pan);
                }), 0, 1f, side == 0 ? -0.9f : 0.9f);
        }

        // Every axle knocks on the rail joint in front of the listener; two axles to a bogie.
        var knock = Layer.Struck(new Mode(78, 1f, 0.22f), new Mode(205, 0.7f, 0.12f), new Mode(430, 0.5f, 0.09f), new Mode(1350, 0.3f, 0.05f));
        // AxleGap is the step from one bogie to the next and must be above zero, or the loop never
        // ends. Here it gives 12 bogies, from -73 to 64.5 metres.
        for (float place = -train.Length / 2f + 2f; place < train.Length / 2f; place += train.AxleGap)
        {
            foreach (float axle in new[] { 0f, 2.4f })
            {
                // The first axle, at -73 metres, knocks 73 / 27 = 2.7 seconds before the middle,
                // just after the front has arrived.
                double at = middle + (place + axle) / train.Speed;
                // The second, quieter knock sounds 25 metres of travel later and to one side, like
                // another joint further along.
                sound.Add(knock, at, 0.16f + 0.2f * train.Weight).Add(knock, at + 25 / train.Speed, 0.06f, 0.7f);
            }
        }
        return sound.Filter(Biquad.HighShelf(2600f, -9f));
    }

    private static StereoBuffer Horn()
    {
        var sound = new StereoBuffer(2.2);
        foreach (var (hertz, pan) in new[] { (311f, -0.2f), (370f, 0f), (466f, 0.2f) })
        {
            var reed = new Oscillation(hertz);
            // Rises in 0.06 and falls in 0.12 seconds to avoid clicks. The note ends at 1.3 of 2.2
            // seconds, which leaves space for the reverberation.
            sound.Add(Layer.Render(1.3, t => reed.Next() * MathF.Min(1f, MathF.Min((float)t / 0.06f, (1.3f - (float)t) / 0.12f))), 0, 0.5f, pan);
        }
        return sound.Filter(Biquad.LowPass(2200f)).Filter(Biquad.Peak(800f, 0.9f, 5f)).Room(2.2f, 0.5f);
    }

    /// <summary>
    /// Holds the phase of one note and moves on by one sample with each call, so every note needs
    /// its own and must call it once per sample.
    /// </summary>
    private sealed class Oscillation(float hertz)
    {
        private double _phase;

        public float Next()
        {
            _phase += Math.Tau * hertz / AudioFormat.SampleRate;
            double sum = 0;
            // Ten harmonics at 1/k come close to a sawtooth, but stop at ten times the pitch: 4660
            // Hz for the highest note.
            for (int k = 1; k <= 10; k++)
                sum += Math.Sin(_phase * k) / k;
            return (float)sum * 0.5f;
        }
    }
}
