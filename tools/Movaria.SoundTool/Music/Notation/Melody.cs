namespace Movaria.SoundTool.Music.Notation;

public readonly record struct MelodyNote(double Beat, double Beats, int Midi);

/// <summary>
/// Tunes as letters, in the manner of folk-song books: C to B are the octave of middle C, c to b the one above,
/// a comma lowers and an apostrophe raises by an octave; ^ _ = are sharp, flat and natural; a number counts eighths
/// (d3, d/ is a sixteenth, d3/ three of them); z rests, > holds on into the next bar, | ends a bar. The key signature applies by itself.
/// </summary>
public static class Melody
{
    private const string Letters = "CDEFGAB";
    private static readonly int[] Naturals = [0, 2, 4, 5, 7, 9, 11];
    private static readonly string[] SharpOrder = ["F", "C", "G", "D", "A", "E", "B"];

    public static List<MelodyNote> Read(string text, string key, double beatsPerBar, int octave = 0)
    {
        var signature = Signature(key);
        var notes = new List<MelodyNote>();
        double beat = 0,
            barStart = 0;
        int bar = 1;
        for (int at = 0; at < text.Length; )
        {
            char c = text[at++];
            if (char.IsWhiteSpace(c))
                continue;
            if (c == '|')
            {
                if (Math.Abs(beat - barStart - beatsPerBar) > 0.01)
                    throw new FormatException($"Bar {bar} holds {beat - barStart} beats: {text}");
                (barStart, bar) = (beat, bar + 1);
                continue;
            }
            int? accidental = null;
            while (c is '^' or '_' or '=')
            {
                accidental =
                    (accidental ?? 0)
                    + (
                        c == '^' ? 1
                        : c == '_' ? -1
                        : 0
                    );
                c = text[at++];
            }
            int letter = Letters.IndexOf(char.ToUpperInvariant(c));
            if (letter < 0 && c is not ('z' or '>'))
                throw new FormatException($"'{c}' in bar {bar} is not a note: {text}");
            int height = char.IsLower(c) ? 1 : 0;
            for (; at < text.Length && text[at] is ',' or '\''; at++)
                height += text[at] == ',' ? -1 : 1;
            double beats = Length(text, ref at);
            if (c == '>')
                notes[^1] = notes[^1] with { Beats = notes[^1].Beats + beats };
            else if (letter >= 0)
            {
                int midi = 12 * (height + 5 + octave) + Naturals[letter] + (accidental ?? signature[letter]);
                notes.Add(new MelodyNote(beat, beats, midi));
            }
            beat += beats;
        }
        return notes;
    }

    public static bool InKey(string key, int midi)
    {
        var signature = Signature(key);
        return Enumerable.Range(0, 7).Any(letter => (Naturals[letter] + signature[letter] - midi) % 12 == 0);
    }

    private static double Length(string text, ref int at)
    {
        int count = 0;
        for (; at < text.Length && char.IsAsciiDigit(text[at]); at++)
            count = count * 10 + text[at] - '0';
        double beats = 0.5 * Math.Max(1, count);
        for (; at < text.Length && text[at] == '/'; at++)
            beats /= 2;
        return beats;
    }

    /// <summary>Sharps and flats of a major or minor key, per letter.</summary>
    private static int[] Signature(string key)
    {
        bool minor = key.EndsWith('m');
        int tonic = Letters.IndexOf(key[0]),
            bend = key.Contains('#') ? 1
            : key.Contains('b') ? -1
            : 0;
        int[] majorFifths = [0, 2, 4, -1, 1, 3, 5];
        int sharps = majorFifths[tonic] + 7 * bend - (minor ? 3 : 0);
        var signature = new int[7];
        for (int i = 0; i < Math.Abs(sharps); i++)
            signature[Letters.IndexOf(SharpOrder[sharps > 0 ? i % 7 : 6 - i % 7], StringComparison.Ordinal)] += Math.Sign(sharps);
        return signature;
    }
}
