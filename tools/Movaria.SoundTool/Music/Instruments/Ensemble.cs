/*
 * Renders notes of string, brass and vocal groups. A Section supplies the raw sound, the average
 * of several detuned sawtooths with their own vibrato, and each instrument then shapes it with
 * filters for body, bell or vowel. The shared order is: buffer from Notes.Empty, noise from the
 * seed of the tone, section, filters, envelope, Notes.Release. Random values come from one
 * generator in a fixed order, so moving a draw changes how a given seed sounds.
 */
using Movaria.Sound.Effects;

namespace Movaria.SoundTool.Music.Instruments;

/// <summary>People who bow, blow and sing together: each with an own pitch, start and vibrato.</summary>
public static class Ensemble
{
    /// <summary>Sawtooths of several players, before the body of their instrument.</summary>
    private struct Section
    {
        /// <summary>
        /// Next advances the oscillators inside this array, although the method is readonly. A copy
        /// of the struct would share them and move the same phases.
        /// </summary>
        private readonly Oscillator[] _players;
        private readonly float[] _detune,
            _rate,
            _phase;

        /// <summary>
        /// Noise comes by reference, so that the draws made here advance the generator of the
        /// caller and its later noise does not repeat them.
        /// </summary>
        public Section(int players, float cents, ref Noise noise)
        {
            _players = new Oscillator[players];
            (_detune, _rate, _phase) = (new float[players], new float[players], new float[players]);
            for (int i = 0; i < players; i++)
            {
                _players[i] = new Oscillator(noise.Unit());
                // Spreads the players evenly from -1 to 1; one player gets 0, which avoids
                // dividing by zero. Four players at 9 cents sit at -9, -3, 3 and 9 before the
                // random part, a fifth as large, is added.
                float share = players == 1 ? 0f : 2f * i / (players - 1) - 1f;
                _detune[i] = MathF.Pow(2f, (share * cents + noise.Next() * cents * 0.2f) / 1200f);
                // Each player's vibrato runs at its own 4.9 to 6.1 turns a second and starts
                // elsewhere in its cycle, so the group does not wobble as one.
                _rate[i] = MathF.Tau * noise.Between(4.9f, 6.1f);
                _phase[i] = noise.Unit() * 6f;
            }
        }

        /// <param name="depth">Vibrato as a share of the pitch.</param>
        public readonly float Next(float hertz, float t, float depth)
        {
            float sum = 0f;
            for (int i = 0; i < _players.Length; i++)
                sum += _players[i].Saw(hertz * _detune[i] * (1f + depth * MathF.Sin(_phase[i] + t * _rate[i])));
            // The average keeps the level in range however many players there are.
            return sum / _players.Length;
        }
    }

    /// <param name="attack">Seconds: 0.25 for long chords, 0.05 for runs, 0.015 for short hard bows.</param>
    public static Instrument Strings(float attack, float brightness = 4200f) =>
        (in Tone tone) =>
        {
            // A slow bow also leaves slowly: the release grows with the attack.
            float release = 0.12f + attack;
            var output = Notes.Empty(tone, release);
            var noise = new Noise(tone.Seed);
            var section = new Section(4, 9f, ref noise);
            // Softer notes are darker: at half velocity the default 4200 becomes 3255 Hz.
            Biquad tone1 = Biquad.LowPass(brightness * (0.55f + 0.45f * tone.Velocity), 0.6f),
                wood = Biquad.Peak(480f, 1.1f, 3f),
                bridge = Biquad.Peak(2500f, 1.2f, 3.5f),
                rosin = Biquad.BandPass(3800f, 0.8f);
            for (int i = 0; i < output.Length; i++)
            {
                float t = (float)i / AudioFormat.SampleRate;
                // Attack has to be above zero, since the first sample would otherwise divide zero
                // by zero.
                float bow = MathF.Min(1f, t / attack);
                // Vibrato waits 0.1 s and is full after about 0.43 s, so short notes stay
                // straight. The bow noise is strongest at the start and sinks to a faint hiss.
                float raw =
                    section.Next(tone.Hertz, t, 0.0042f * Math.Clamp(t * 3f - 0.3f, 0f, 1f))
                    + rosin.Process(noise.Next()) * (0.03f + 0.12f * MathF.Exp(-t * 18f));
                // The bow factors form a smooth S-curve from 0 to 1, without a corner at either
                // end of the attack.
                output[i] =
                    bridge.Process(wood.Process(tone1.Process(raw)))
                    * 0.5f
                    * tone.Velocity
                    * bow
                    * bow
                    * (3f - 2f * bow)
                    * Notes.Swell(t, tone.Seconds);
            }
            return Notes.Release(output, tone);
        };

    /// <summary>Trumpets and trombones: the louder, the brighter, and the pitch is reached from just below.</summary>
    public static Instrument Brass(int players = 3, float brightness = 1f) =>
        (in Tone tone) =>
        {
            var output = Notes.Empty(tone, release: 0.07f);
            var noise = new Noise(tone.Seed);
            var section = new Section(players, 7f, ref noise);
            Biquad lips = default,
                second = default,
                bell = Biquad.Peak(1250f, 0.9f, 4f);
            // Loud notes speak faster: 22 ms at full velocity, up to 42 ms for the softest.
            float attack = 0.022f + 0.02f * (1f - tone.Velocity);
            for (int i = 0; i < output.Length; i++)
            {
                float t = (float)i / AudioFormat.SampleRate;
                // Retuned every 16 samples; sample 0 is included, so the empty filters are set
                // before they are used.
                if ((i & 15) == 0)
                {
                    // Pressure rises a little longer than the volume, then sinks to 0.62: the
                    // bright bite at the front of a brass note.
                    float pressure = MathF.Min(1f, t / (attack * 1.6f)) * (0.62f + 0.38f * MathF.Exp(-t * 5f));
                    // Squared velocity makes loud notes much brighter. At 440 Hz and brightness 1
                    // the velocity part adds at most 5200 Hz at full force, but 1300 at half.
                    float cutoff = 350f + tone.Hertz + 5200f * brightness * tone.Velocity * tone.Velocity * pressure;
                    lips.SetLowPass(cutoff, 0.75f);
                    second.SetLowPass(cutoff * 1.5f, 0.6f);
                }
                // Begins about half a semitone flat and arrives within some 50 ms.
                float hertz = tone.Hertz * (1f - 0.028f * MathF.Exp(-t * 55f));
                float raw = section.Next(hertz, t, 0.005f * Math.Clamp(t * 2f - 0.7f, 0f, 1f));
                output[i] =
                    bell.Process(second.Process(lips.Process(raw))) * 0.6f * tone.Velocity * MathF.Min(1f, t / attack) * Notes.Swell(t, tone.Seconds);
            }
            return Notes.Release(output, tone);
        };

    /// <summary>Voices without words. Warmth 0 sings "ah", 1 sings "oo".</summary>
    public static Instrument Voices(float warmth, float attack = 0.07f) =>
        (in Tone tone) =>
        {
            float release = 0.22f;
            var output = Notes.Empty(tone, release);
            var noise = new Noise(tone.Seed);
            var section = new Section(3, 10f, ref noise);
            // Each note shifts its vowel a little at random; the clamp keeps it between "ah" and
            // "oo".
            float vowel = Math.Clamp(warmth + 0.12f * noise.Next(), 0f, 1f);
            float Mix(float ah, float oo) => ah + (oo - ah) * vowel;
            // The two resonances of the vowel must not fall below the sung note, or high notes
            // would lose their fundamental. With a pure "ah" at 880 Hz the low one moves from 740
            // to 924, while the high one stays at 1180, just above its limit of 1155.
            float low = MathF.Max(Mix(740f, 340f), tone.Hertz * 1.05f),
                high = MathF.Max(Mix(1180f, 800f), low * 1.25f);
            Biquad first = default,
                second = default,
                third = Biquad.BandPass(2750f, 6f),
                breath = Biquad.BandPass(3000f, 0.8f);
            var chest = new Oscillator(0f);
            for (int i = 0; i < output.Length; i++)
            {
                float t = (float)i / AudioFormat.SampleRate;
                // After a quarter of a second the opening is practically complete, so the filters
                // then keep their last setting.
                if ((i & 63) == 0 && i < AudioFormat.SampleRate / 4) // the mouth opens into the vowel: "wa", not "a"
                {
                    float open = 1f - 0.5f * MathF.Exp(-t * 32f);
                    // The resonance starts at half its height, but is held at or above the pitch
                    // while the mouth is still closed.
                    first.SetBandPass(MathF.Max(low * open, tone.Hertz), 3.2f);
                    second.SetBandPass(high * open, 5f);
                }
                float scoop = 1f - 0.012f * MathF.Exp(-t * 22f);
                float throat = section.Next(tone.Hertz * scoop, t, 0.0065f * Math.Clamp(t * 2.5f - 0.5f, 0f, 1f));
                // The resonances run side by side on the same throat sound. Towards "oo" the upper
                // two get much quieter, which darkens the vowel.
                float sound =
                    first.Process(throat) * 1.2f
                    + second.Process(throat) * Mix(0.9f, 0.28f)
                    + third.Process(throat) * Mix(0.35f, 0.08f)
                    + breath.Process(noise.Next()) * 0.012f;
                // The sine adds the fundamental past the filters, so the voice keeps its body when
                // the resonances lie far above the note.
                output[i] =
                    (sound + chest.Sine(tone.Hertz * scoop) * 0.16f)
                    * 0.8f
                    * tone.Velocity
                    * MathF.Min(1f, t / attack)
                    * Notes.Swell(t, tone.Seconds);
            }
            return Notes.Release(output, tone);
        };
}
