/*
 * Holds two channels of samples and the operations that mix and treat them. Apart from Interleave,
 * which copies, the methods change the buffer itself and return it for chaining, so their order
 * matters. Trim, Loop and FoldTail shorten the sound by replacing both arrays.
 */
using Movaria.Sound.Effects;

namespace Movaria.SoundTool;

/// <summary>Canvas for sounds that are rendered once: layers are added, then treated as a whole.</summary>
public sealed class StereoBuffer(double seconds)
{
    /// <summary>
    /// Left and Right must keep the same length, since Frames reads Left alone. Do not hold on to
    /// an array across a call that shortens the buffer.
    /// </summary>
    public float[] Left { get; private set; } = new float[AudioFormat.Frames(seconds)];
    public float[] Right { get; private set; } = new float[AudioFormat.Frames(seconds)];
    public int Frames => Left.Length;
    public double Seconds => (double)Frames / AudioFormat.SampleRate;

    /// <summary>Adds a mono layer; what does not fit is cut off.</summary>
    public StereoBuffer Add(ReadOnlySpan<float> mono, double at = 0, float gain = 1f, float pan = 0f)
    {
        // Keeps the power equal across the pan range. In the centre both sides get 0.7071 * 1.4142
        // = 1, while at -1 the left gets 1.4142 and the right nothing.
        float angle = (pan + 1f) * MathF.PI / 4f;
        float left = gain * MathF.Cos(angle) * 1.4142f,
            right = gain * MathF.Sin(angle) * 1.4142f;
        int start = (int)(at * AudioFormat.SampleRate);
        int count = Math.Min(mono.Length, Frames - start);
        // With a negative start the loop skips the part of the layer before time zero. A start
        // beyond the end makes count negative, and nothing is added.
        for (int i = Math.Max(0, -start); i < count; i++)
        {
            Left[start + i] += mono[i] * left;
            Right[start + i] += mono[i] * right;
        }
        return this;
    }

    public StereoBuffer Add(StereoBuffer other, double at = 0, float gain = 1f)
    {
        int start = (int)(at * AudioFormat.SampleRate);
        int count = Math.Min(other.Frames, Frames - start);
        for (int i = Math.Max(0, -start); i < count; i++)
        {
            Left[start + i] += other.Left[i] * gain;
            Right[start + i] += other.Right[i] * gain;
        }
        return this;
    }

    public StereoBuffer Filter(Biquad filter)
    {
        // Biquad is a struct, so this copy gives the right channel its own filter memory. Sharing
        // one would smear the channels into each other.
        Biquad right = filter;
        for (int i = 0; i < Frames; i++)
        {
            Left[i] = filter.Process(Left[i]);
            Right[i] = right.Process(Right[i]);
        }
        return this;
    }

    public StereoBuffer Gain(float decibels)
    {
        float gain = Decibels.ToGain(decibels);
        for (int i = 0; i < Frames; i++)
        {
            Left[i] *= gain;
            Right[i] *= gain;
        }
        return this;
    }

    /// <summary>Multiplies with a curve over seconds.</summary>
    public StereoBuffer Shape(Func<double, float> curve)
    {
        for (int i = 0; i < Frames; i++)
        {
            float gain = curve((double)i / AudioFormat.SampleRate);
            Left[i] *= gain;
            Right[i] *= gain;
        }
        return this;
    }

    /// <summary>
    /// The buffer does not grow, so an echo past the end is lost. Callers leave spare time at the
    /// end or close a loop afterwards.
    /// </summary>
    public StereoBuffer Room(float seconds, float wet, float damping = 0.4f, float size = 1f)
    {
        var room = new Reverb(seconds, size, damping);
        Process(block => room.Process(block, wet));
        return this;
    }

    /// <summary>Runs any block effect of the mixer over the whole buffer.</summary>
    public StereoBuffer Process(Action<float[]> effect)
    {
        // The effect gets left and right samples in turn and must write its result into the same
        // array.
        var samples = Interleave();
        effect(samples);
        for (int i = 0; i < Frames; i++)
            (Left[i], Right[i]) = (samples[i * 2], samples[i * 2 + 1]);
        return this;
    }

    public StereoBuffer Normalise(float peakDecibels)
    {
        // The floor keeps the logarithm finite for silence, which stays silent. A peak of 0.5 is
        // about -6 dB, so a target of -3 gives a gain of about +3 dB. Both channels share it,
        // which preserves the balance.
        float peak = 1e-9f;
        for (int i = 0; i < Frames; i++)
            peak = MathF.Max(peak, MathF.Max(MathF.Abs(Left[i]), MathF.Abs(Right[i])));
        return Gain(peakDecibels - 20f * MathF.Log10(peak));
    }

    /// <summary>Removes silence at the end and lands softly on zero.</summary>
    public StereoBuffer Trim(float silenceDecibels = -66f)
    {
        float silence = Decibels.ToGain(silenceDecibels);
        int last = Frames - 1;
        // Both channels must be quiet before a frame is dropped.
        while (last > 0 && MathF.Abs(Left[last]) < silence && MathF.Abs(Right[last]) < silence)
            last--;
        // Keeps 1/50 second after the last audible frame for the fade below. If the sound lasts to
        // the very end, the fade falls on the sound itself.
        int frames = Math.Min(Frames, last + AudioFormat.SampleRate / 50);
        (Left, Right) = (Left[..frames], Right[..frames]);
        int fade = Math.Min(frames, AudioFormat.SampleRate / 50);
        for (int i = 0; i < fade; i++)
        {
            float gain = (float)i / fade;
            Left[frames - 1 - i] *= gain;
            Right[frames - 1 - i] *= gain;
        }
        return this;
    }

    /// <summary>Blends the end into the beginning, so that a noise-like texture repeats without a seam.</summary>
    public StereoBuffer Loop(double overlapSeconds)
    {
        // The overlap may take at most half the buffer, or the blend would read frames it has
        // already changed.
        int overlap = (int)(overlapSeconds * AudioFormat.SampleRate);
        int frames = Frames - overlap;
        for (int i = 0; i < overlap; i++)
        {
            // Sine and cosine keep the power of unrelated noise steady; halfway both are 0.707.
            // Frame 0 becomes the old frame at the cut, which directly follows the new last frame.
            float angle = MathF.PI / 2f * i / overlap;
            float fadeIn = MathF.Sin(angle),
                fadeOut = MathF.Cos(angle);
            Left[i] = Left[i] * fadeIn + Left[frames + i] * fadeOut;
            Right[i] = Right[i] * fadeIn + Right[frames + i] * fadeOut;
        }
        (Left, Right) = (Left[..frames], Right[..frames]);
        return this;
    }

    /// <summary>Adds what rings on after the end to the beginning: for music that repeats on the beat.</summary>
    public StereoBuffer FoldTail(double loopSeconds)
    {
        // The buffer must hold at least one loop and at most two, as the tail is folded back once.
        int frames = (int)Math.Round(loopSeconds * AudioFormat.SampleRate);
        for (int i = frames; i < Frames; i++)
        {
            Left[i - frames] += Left[i];
            Right[i - frames] += Right[i];
        }
        (Left, Right) = (Left[..frames], Right[..frames]);
        return this;
    }

    public float[] Interleave()
    {
        var samples = new float[Frames * 2];
        for (int i = 0; i < Frames; i++)
            (samples[i * 2], samples[i * 2 + 1]) = (Left[i], Right[i]);
        return samples;
    }
}
