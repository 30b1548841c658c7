namespace Movaria.SoundTool.Music.Instruments;

/// <summary>What all instruments do at the start and the end of a note.</summary>
internal static class Notes
{
    public static float[] Empty(in Tone tone, float release) => new float[(int)((tone.Seconds + release) * AudioFormat.SampleRate) + 1];

    /// <summary>Factor per sample for a level that falls with e^(-rate * seconds).</summary>
    public static float Decay(float rate) => MathF.Exp(-rate / AudioFormat.SampleRate);

    /// <summary>Nobody blows or bows a long note evenly: it grows until the middle and then relaxes.</summary>
    public static float Swell(float t, float seconds)
    {
        if (seconds < 0.6f)
            return 1f;
        float part = MathF.Min(1f, t / seconds);
        return 0.84f + 0.22f * MathF.Sin(MathF.PI * MathF.Pow(part, 0.8f));
    }

    /// <summary>Damps the sound from the moment the key comes up, and reaches zero at the end of the array.</summary>
    public static float[] Release(float[] output, in Tone tone)
    {
        int held = (int)(tone.Seconds * AudioFormat.SampleRate);
        for (int i = held; i < output.Length; i++)
        {
            float part = (float)(i - held) / (output.Length - held);
            output[i] *= MathF.Exp(-4f * part) * (1f - part);
        }
        return output;
    }
}
