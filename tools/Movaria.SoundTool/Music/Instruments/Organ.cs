namespace Movaria.SoundTool.Music.Instruments;

/// <summary>Tone-wheel organ: nine pure tones per key, mixed with drawbars (0 to 8 each). Needs a rotating speaker behind it.</summary>
public static class Organ
{
    private static readonly float[] Pipes = [0.5f, 1.4983f, 1f, 2f, 2.9966f, 4f, 5.0397f, 5.9932f, 8f];

    public static Instrument Drawbars(string bars, bool percussive = false) =>
        (in Tone tone) =>
        {
            var output = Notes.Empty(tone, release: 0.025f);
            for (int i = 0; i < Pipes.Length; i++)
            {
                float hertz = tone.Hertz * Pipes[i];
                while (hertz > 6000f)
                    hertz *= 0.5f; // the wheels end there, and fold back an octave
                if (bars[i] > '0')
                    Layer.Ring(output, new Mode(hertz, 0.16f * MathF.Pow(10f, (bars[i] - '8') * 0.15f), 10000f));
            }
            if (percussive)
                Layer.Ring(output, new Mode(tone.Hertz * 2.9966f, 0.3f, 0.45f));
            var click = Layer.Burst(3200f, 0.7f, 0.0004f, 0.006f, tone.Seed); // contacts never close all at once
            for (int i = 0; i < click.Length && i < output.Length; i++)
                output[i] += click[i] * 0.05f;
            float level = 0.75f + 0.25f * tone.Velocity;
            for (int i = 0; i < output.Length; i++)
                output[i] *= level * MathF.Min(1f, i / 160f);
            return Notes.Release(output, tone);
        };
}
