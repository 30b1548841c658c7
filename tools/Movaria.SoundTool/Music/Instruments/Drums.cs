/*
 * Renders drum and cymbal hits from filtered noise, falling sines, square waves and ringing modes.
 * Kick, Snare, HiHat, Tom and GatedSnare are factories: they fix the tuning or length of a drum
 * and return the instrument; the other methods are instruments themselves. The drum decides how
 * long a hit lasts, not the written length of the note. Noise is seeded from the tone, so the same
 * seed repeats the same noise. Filters and oscillators remember earlier samples and are therefore
 * made anew for each hit.
 */
using Movaria.Sound.Effects;

namespace Movaria.SoundTool.Music.Instruments;

/// <summary>Drums ignore the pitch of a note; its velocity changes their colour.</summary>
public static class Drums
{
    /// <summary>
    /// Deepest is the pitch the drum settles on, click the level of the beater noise.
    /// </summary>
    public static Instrument Kick(float deepest, float seconds, float click) =>
        (in Tone tone) =>
        {
            double phase = 0;
            var noise = new Noise(tone.Seed);
            var beater = Biquad.BandPass(3100f, 0.6f);
            var output = new float[(int)(seconds * AudioFormat.SampleRate)];
            for (int i = 0; i < output.Length; i++)
            {
                float t = (float)i / AudioFormat.SampleRate;
                // The pitch falls all the time, so phase is summed step by step; multiplying
                // frequency by time would bend it wrongly. With deepest at 45 it starts at 45 + 95
                // + 240 = 380 Hz. The 240 is gone after some 15 ms, the 95 after about 70.
                phase += Math.Tau * (deepest + 95f * MathF.Exp(-t * 42f) + 240f * MathF.Exp(-t * 260f)) / AudioFormat.SampleRate;
                // Share of the length still left. The body fades over the last sixth and ends near
                // zero, so the cut at the end of the buffer is not heard.
                float left = 1f - t / seconds;
                float body = (float)Math.Sin(phase) * MathF.Exp(-t * 4.5f / seconds) * MathF.Min(1f, left * 6f);
                // Velocity counts twice: inside Tanh it drives the saturation, outside it sets the
                // level. Harder hits are thus thicker as well as louder.
                output[i] =
                    MathF.Tanh((body * 1.35f + beater.Process(noise.Next()) * click * 2.5f * MathF.Exp(-t * 260f)) * (0.7f + 0.5f * tone.Velocity))
                    * 0.85f
                    * tone.Velocity;
            }
            return output;
        };

    /// <summary>
    /// Hertz tunes the skin, brightness is the centre of the noise band for the wires.
    /// </summary>
    public static Instrument Snare(float hertz, float seconds, float brightness) =>
        (in Tone tone) =>
        {
            var noise = new Noise(tone.Seed);
            Biquad wires = Biquad.BandPass(brightness, 0.45f),
                low = Biquad.HighPass(320f);
            var output = new float[(int)(seconds * AudioFormat.SampleRate)];
            for (int i = 0; i < output.Length; i++)
            {
                float t = (float)i / AudioFormat.SampleRate;
                // The skin starts 35 per cent sharp and settles quickly. Its second tone, at 1.72
                // times the pitch, is no whole multiple, which keeps it a drum and not a clear
                // note.
                float bend = 1f + 0.35f * MathF.Exp(-t * 60f);
                float skin = MathF.Sin(MathF.Tau * hertz * bend * t) * 0.75f + MathF.Sin(MathF.Tau * hertz * 1.72f * t) * 0.35f;
                // The wires decay in proportion to seconds, while the skin below has a fixed
                // decay. A longer snare therefore gains rattle, not tone.
                float rattle = low.Process(wires.Process(noise.Next())) * 1.9f * MathF.Exp(-t * 5f / seconds);
                output[i] =
                    MathF.Tanh(skin * MathF.Exp(-t * 17f) + rattle * (0.5f + 0.5f * tone.Velocity))
                    * 0.6f
                    * tone.Velocity
                    * MathF.Min(1f, (1f - t / seconds) * 6f)
                    * MathF.Min(1f, t / 0.0006f);
            }
            return output;
        };

    /// <summary>Several hands that never meet exactly.</summary>
    public static float[] Clap(in Tone tone)
    {
        var noise = new Noise(tone.Seed);
        Biquad hands = Biquad.BandPass(1350f, 0.9f),
            air = Biquad.HighPass(700f);
        var output = new float[(int)(0.28f * AudioFormat.SampleRate)];
        for (int i = 0; i < output.Length; i++)
        {
            float t = (float)i / AudioFormat.SampleRate,
                envelope = 0f;
            // Three quick bursts at 0, 9 and 19 ms. The first has dropped to about 0.15 when the
            // second begins, so they stay separate. Max instead of a sum keeps overlapping bursts
            // from growing louder than one.
            foreach (float start in (ReadOnlySpan<float>)[0f, 0.009f, 0.019f])
                if (t >= start)
                    envelope = MathF.Max(envelope, MathF.Exp(-(t - start) * 210f));
            // From 27 ms a slower tail takes over as the room around the hands.
            if (t >= 0.027f)
                envelope = MathF.Max(envelope, 0.85f * MathF.Exp(-(t - 0.027f) * 24f));
            // The last factor fades out over the final 33 ms.
            output[i] = air.Process(hands.Process(noise.Next())) * envelope * 2.4f * tone.Velocity * MathF.Min(1f, (0.28f - t) * 30f);
        }
        return output;
    }

    /// <summary>Six square waves that fit nowhere make metal; the length decides between closed and open.</summary>
    public static Instrument HiHat(float seconds) =>
        (in Tone tone) =>
        {
            var noise = new Noise(tone.Seed);
            Biquad metal = Biquad.BandPass(8600f, 0.9f),
                high = Biquad.HighPass(6800f);
            float[] hertz = [2050f, 3150f, 3700f, 5230f, 5990f, 8000f];
            var squares = new Oscillator[6];
            var output = new float[(int)(seconds * AudioFormat.SampleRate)];
            for (int i = 0; i < output.Length; i++)
            {
                float t = (float)i / AudioFormat.SampleRate,
                    sum = 0f;
                // The oscillators are called in the array itself, because each call must move on
                // the phase stored there; a copy would stand still.
                for (int n = 0; n < 6; n++)
                    sum += squares[n].Pulse(hertz[n], 0.5f);
                float sound = high.Process(metal.Process(sum * 0.22f + noise.Next() * 2f));
                // Velocity sets the level more than proportionally: half velocity leaves about
                // 0.34. Decay and closing fade both follow seconds, so open and closed hats keep
                // the same shape at different lengths.
                output[i] =
                    sound
                    * MathF.Exp(-t * 6f / seconds)
                    * (0.35f + 0.65f * tone.Velocity)
                    * tone.Velocity
                    * MathF.Min(1f, (1f - t / seconds) * 8f)
                    * MathF.Min(1f, t / 0.0005f);
            }
            return output;
        };

    public static float[] Shaker(in Tone tone)
    {
        var noise = new Noise(tone.Seed);
        Biquad seeds = Biquad.BandPass(6200f, 1.2f);
        var output = new float[(int)(0.11f * AudioFormat.SampleRate)];
        for (int i = 0; i < output.Length; i++)
        {
            // Here t is the share of the whole length, 0 to 1, not seconds.
            float t = (float)i / AudioFormat.SampleRate / 0.11f;
            // The power of 0.6 moves the peak of the sine forward to about 0.31 of the length, or
            // 35 ms, so the seeds rush in and trail off. The cube narrows the swell, and squared
            // velocity sets soft strokes well back.
            output[i] = seeds.Process(noise.Next()) * MathF.Pow(MathF.Sin(MathF.PI * MathF.Pow(t, 0.6f)), 3f) * tone.Velocity * tone.Velocity * 0.8f;
        }
        return output;
    }

    public static float[] Rim(in Tone tone)
    {
        // Three fixed modes and no noise, so the seed has no effect. Velocity scales only the
        // level, not the colour.
        var output = Layer.Struck(new Mode(1720f, 0.8f, 0.05f), new Mode(480f, 0.9f, 0.07f), new Mode(2650f, 0.4f, 0.03f));
        for (int i = 0; i < output.Length; i++)
            output[i] *= tone.Velocity;
        return output;
    }

    public static Instrument Tom(float hertz) =>
        (in Tone tone) =>
        {
            // The pitch drops from 1.7 times the tuning to the tuning itself: a tom at 100 starts
            // at 170 Hz.
            var output = Layer.Glide(hertz * 1.7f, hertz, 0.42f, 0.001f, 0.12f);
            // Velocity stays outside Tanh, so soft and hard hits saturate alike.
            for (int i = 0; i < output.Length; i++)
                output[i] = MathF.Tanh(output[i] * 1.6f) * 0.7f * tone.Velocity;
            return output;
        };

    public static float[] Crash(in Tone tone)
    {
        var noise = new Noise(tone.Seed);
        Biquad high = Biquad.HighPass(3800f),
            shine = Biquad.Peak(7600f, 0.8f, 5f);
        var output = new float[(int)(2.6f * AudioFormat.SampleRate)];
        for (int i = 0; i < output.Length; i++)
        {
            float t = (float)i / AudioFormat.SampleRate;
            // Two decays are added: the quick one is the stroke, gone after about 0.1 s, the slow
            // one the long wash. The closing fade takes the last quarter of a second.
            output[i] =
                shine.Process(high.Process(noise.Next()))
                * (MathF.Exp(-t * 2.1f) * 0.32f + MathF.Exp(-t * 30f) * 0.25f)
                * tone.Velocity
                * MathF.Min(1f, (2.6f - t) * 4f)
                * MathF.Min(1f, t / 0.001f);
        }
        return output;
    }

    /// <summary>The snare of big records of the eighties: a long room that a gate cuts off.</summary>
    public static Instrument GatedSnare(float hertz, float seconds) =>
        (in Tone tone) =>
        {
            var noise = new Noise(tone.Seed);
            Biquad wires = Biquad.BandPass(2900f, 0.4f),
                room = Biquad.BandPass(1100f, 0.45f),
                low = Biquad.HighPass(260f);
            // 50 ms more than the gate stays open, so that its steep fall fits in: by the end of
            // the buffer it is down to less than a thousandth.
            var output = new float[(int)((seconds + 0.05f) * AudioFormat.SampleRate)];
            for (int i = 0; i < output.Length; i++)
            {
                float t = (float)i / AudioFormat.SampleRate;
                // The shrinking time offset makes the pitch start 24 per cent sharp. It also means
                // that the sine does not begin at zero, which the short rise at the end of the
                // formula hides.
                float skin = MathF.Sin(MathF.Tau * hertz * (t - 0.004f * MathF.Exp(-t * 60f))) * MathF.Exp(-t * 15f);
                float gate = t < seconds ? 0.55f + 0.45f * MathF.Exp(-t * 9f) : MathF.Exp(-(t - seconds) * 150f);
                // One noise value feeds both wires and room, so they sound like a single hit. A
                // second call to Next would give the room a noise of its own.
                float white = noise.Next();
                output[i] =
                    MathF.Tanh(skin * 0.9f + low.Process(wires.Process(white)) * 1.8f * MathF.Exp(-t * 16f) + room.Process(white) * 0.9f * gate)
                    * 0.6f
                    * tone.Velocity
                    * MathF.Min(1f, t / 0.0006f);
            }
            return output;
        };

    /// <summary>A large cymbal played with the tip of the stick: a clear ping over a wash.</summary>
    public static float[] Ride(in Tone tone)
    {
        var noise = new Noise(tone.Seed);
        var output = new float[(int)(1.1f * AudioFormat.SampleRate)];
        // Each mode is shifted by up to 0.2 per cent and gets its own ring time, so hits with
        // different seeds vary slightly. These draws come before the wash noise; reordering them
        // changes the sound of a given seed.
        foreach (float hertz in (ReadOnlySpan<float>)[2840f, 3790f, 4730f, 6150f, 7420f, 9300f])
            Layer.Ring(output, new Mode(hertz * noise.Between(0.998f, 1.002f), 0.09f, noise.Between(0.35f, 0.8f)));
        var wash = Biquad.HighPass(5200f);
        for (int i = 0; i < output.Length; i++)
        {
            float t = (float)i / AudioFormat.SampleRate;
            // The output already holds the ringing modes, so velocity and fades shape ping and
            // wash together. The term that decays at 120 is the touch of the stick.
            output[i] =
                (output[i] + wash.Process(noise.Next()) * (0.12f * MathF.Exp(-t * 4f) + 0.25f * MathF.Exp(-t * 120f)))
                * tone.Velocity
                * MathF.Min(1f, (1.1f - t) * 6f)
                * MathF.Min(1f, t / 0.0005f);
        }
        return output;
    }

    /// <summary>Wire brush on the snare: a stroke when loud, a sweep when soft.</summary>
    public static float[] Brush(in Tone tone)
    {
        var noise = new Noise(tone.Seed);
        Biquad wires = Biquad.BandPass(3600f, 0.5f),
            skin = Biquad.BandPass(330f, 1f);
        // Velocity is copied because a lambda cannot capture an in parameter.
        float seconds = 0.3f,
            stroke = tone.Velocity;
        // Noise and filters are captured as variables and keep their state between calls, so the
        // samples have to be asked for in order of time.
        return Layer.Render(seconds, time =>
        {
            float t = (float)time,
                white = noise.Next();
            // The hit is multiplied by stroke here and once more below, the sweep only below. At
            // full velocity the hit peaks near 1.6 against 0.35 for the sweep; at 0.25 both are
            // about 0.1.
            float sweep = MathF.Sin(MathF.PI * t / seconds) * 0.35f,
                hit = MathF.Exp(-t * 26f) * stroke * 1.6f * MathF.Min(1f, t / 0.002f);
            return (wires.Process(white) * (sweep + hit) + skin.Process(white) * hit * 0.7f) * stroke;
        });
    }
}
