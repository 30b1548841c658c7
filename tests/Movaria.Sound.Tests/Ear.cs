using Movaria.Sound.Output;
using Movaria.Sound.Sources;

namespace Movaria.Sound.Tests;

/// <summary>Listens to a mixer frame by frame, as the game runs it.</summary>
internal static class Ear
{
    public static SoundClip Sine(float hertz, double seconds, int skipped = 0) =>
        new([.. Wave(hertz, seconds).Skip(skipped).Select(sample => (short)(sample * short.MaxValue))], 1);

    public static float[] Wave(float hertz, double seconds) =>
        [.. Enumerable.Range(0, (int)AudioFormat.Frames(seconds)).Select(i => 0.5f * MathF.Sin(MathF.Tau * hertz * i / AudioFormat.SampleRate))];

    public static float[] Hear(this AudioEngine audio, double seconds)
    {
        const int frame = AudioFormat.SampleRate / 60 * 2;
        var output = new float[AudioFormat.Frames(seconds) * 2];
        for (int at = 0; at < output.Length; at += frame)
        {
            audio.Update(1 / 60f);
            audio.Render(output.AsSpan(at, Math.Min(frame, output.Length - at)));
        }

        return output;
    }

    public static LevelMeter Level(this float[] sound)
    {
        var meter = new LevelMeter();
        meter.Add(sound);
        return meter;
    }

    /// <summary>The sharpest corner in the left channel. A low tone has none; a click is one.</summary>
    public static float WorstBend(this float[] sound) =>
        Enumerable.Range(2, sound.Length / 2 - 2).Max(i => MathF.Abs(sound[2 * i] - 2 * sound[2 * i - 2] + sound[2 * i - 4]));
}
