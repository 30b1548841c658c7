/*
 * Creates the missing voice files from voice-lines.json, which maps a line's id to its text per
 * language. For each one, Build has Speak run a synthesiser into a temporary WAV file, which
 * ReadWave and Resample turn into samples at the mixer's rate. FromLoudspeaker colours them and
 * OggFile writes the result. A failing synthesiser throws and ends the run, but files already
 * written stay and are skipped next time.
 */
using System.Buffers.Binary;
using System.ComponentModel;
using System.Diagnostics;
using System.Text.Json;
using Movaria.Sound.Effects;
using Movaria.SoundTool.Rendering;

namespace Movaria.SoundTool;

/// <summary>
/// Has the instructor's lines spoken by a speech synthesiser, once, and shapes them into a calm voice from the car's
/// loudspeaker. Only who changes a line needs the synthesisers: Debian's packages flite and espeak-ng.
/// </summary>
internal static class VoiceLines
{
    private const float Quality = 0.1f;

    private static readonly TimeSpan LongestLine = TimeSpan.FromMinutes(1);

    // flite sounds more like a person, but speaks English only.
    private static readonly Dictionary<string, string> Voices = new()
    {
        ["ja"] = "ja",
        ["fr"] = "fr",
        ["de"] = "de",
        ["it"] = "it",
        ["ko"] = "ko",
        ["pt"] = "pt-br",
        ["es"] = "es",
    };

    /// <summary>Speaks what has no file yet, and returns the new files.</summary>
    public static IReadOnlyList<string> Build(string folder)
    {
        // The texts lie beside the program, not in the sound folder.
        string texts = Path.Combine(AppContext.BaseDirectory, "voice-lines.json");
        var lines = JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, string>>>(File.ReadAllBytes(texts))!;
        var spoken = new List<string>();
        foreach (var (id, languages) in lines)
        {
            foreach (var (language, text) in languages)
            {
                string path = Path.Combine(folder, "voice", language, $"{id}.ogg");
                // Existence alone decides, so after changing a text, delete its file to have it
                // spoken again.
                if (File.Exists(path))
                    continue;

                Directory.CreateDirectory(Path.GetDirectoryName(path)!);
                OggFile.Write(path, FromLoudspeaker(Speak(language, text)), quality: Quality);
                spoken.Add(path);
            }
        }

        return spoken;
    }

    private static float[] Speak(string language, string text)
    {
        string file = Path.GetTempFileName();
        try
        {
            // A language missing from Voices goes to flite, so a new one other than English needs
            // an entry there.
            if (Voices.TryGetValue(language, out string? voice))
                Run("espeak-ng", "-v", voice, "-s", "148", "-p", "36", "-g", "3", "-w", file, text);
            else
                Run("flite", "-voice", "rms", "--setf", "duration_stretch=1.06", "-t", text, "-o", file);
            // The bytes are in memory before the finally block deletes the file, which also
            // happens when the synthesiser fails.
            return ReadWave(File.ReadAllBytes(file));
        }
        finally
        {
            File.Delete(file);
        }
    }

    /// <summary>
    /// Arguments go over as a list without a shell, so quotes and spaces in a text need no
    /// escaping.
    /// </summary>
    private static void Run(string program, params string[] arguments)
    {
        try
        {
            using var process = Process.Start(program, arguments);
            if (!process.WaitForExit(LongestLine))
                process.Kill();
            // Kill does not wait, and ExitCode may be read only after the process has ended. A
            // killed process has a code other than 0 and so ends in the exception below.
            process.WaitForExit();
            if (process.ExitCode != 0)
                throw new InvalidOperationException($"{program} could not speak: {string.Join(' ', arguments)}");
        }
        catch (Win32Exception)
        {
            throw new InvalidOperationException($"New voice lines need the program \"{program}\"; Debian has it as a package.");
        }
    }

    /// <summary>One channel of 16 bits, at the mixer's rate.</summary>
    private static float[] ReadWave(ReadOnlySpan<byte> file)
    {
        int rate = 0;
        // Skips the 12-byte RIFF header, then walks the chunks, each with a 4-byte name and a
        // 4-byte length. The rate must be known before the data chunk is reached.
        for (int at = 12; at + 8 <= file.Length; )
        {
            int length = BinaryPrimitives.ReadInt32LittleEndian(file[(at + 4)..]);
            var chunk = file[(at + 8)..];
            if (file.Slice(at, 4).SequenceEqual("fmt "u8))
                rate = BinaryPrimitives.ReadInt32LittleEndian(chunk[4..]);
            // Limits the stated length to the bytes present and to whole 16-bit samples: 1001
            // bytes give 500 samples.
            if (file.Slice(at, 4).SequenceEqual("data"u8))
                return Resample(chunk[..Math.Min(length & ~1, chunk.Length & ~1)], rate);
            // Chunks are padded to an even length: 5 bytes of content take 8 + 5 + 1 = 14.
            at += 8 + length + (length & 1);
        }

        throw new InvalidDataException("The synthesiser has written no sound");
    }

    private static float[] Resample(ReadOnlySpan<byte> samples, int rate)
    {
        int count = samples.Length / 2;
        // Multiplies as long, because the product outgrows an int within seconds of speech.
        var result = new float[(int)((long)count * AudioFormat.SampleRate / rate)];
        for (int i = 0; i < result.Length; i++)
        {
            double place = (double)i * rate / AudioFormat.SampleRate;
            // Stops at the last pair so that a right neighbour exists, which takes at least two
            // samples. If the mixer's rate is twice the file's, result 3 lies at place 1.5,
            // halfway between samples 1 and 2.
            int first = Math.Min((int)place, count - 2);
            float from = BinaryPrimitives.ReadInt16LittleEndian(samples[(first * 2)..]),
                to = BinaryPrimitives.ReadInt16LittleEndian(samples[(first * 2 + 2)..]);
            result[i] = float.Lerp(from, to, (float)(place - first)) / short.MaxValue;
        }

        return result;
    }

    private static StereoBuffer FromLoudspeaker(float[] voice)
    {
        // The voice must contain a sample other than zero, since it is divided by the loudest. A
        // sample at a quarter of that rises to tanh(0.55) = 0.5, while the loudest becomes 0.98.
        float loudest = voice.Max(MathF.Abs);
        // Evens out the syllables, as the amplifier of a small loudspeaker does.
        var even = Array.ConvertAll(voice, sample => MathF.Tanh(2.2f * sample / loudest));
        // The extra 0.25 s gives the echo room to ring out, and Trim removes what stays silent.
        // Normalise follows last, as the steps before it change the peak.
        return new StereoBuffer((double)even.Length / AudioFormat.SampleRate + 0.25)
            .Add(even)
            .Filter(Biquad.HighPass(150))
            .Filter(Biquad.Peak(320, 0.8f, 2.5f))
            .Filter(Biquad.Peak(2600, 0.9f, 2))
            .Filter(Biquad.LowPass(5200))
            .Room(0.12f, 0.09f, damping: 0.7f, size: 0.3f)
            .Trim()
            .Normalise(-3);
    }
}
