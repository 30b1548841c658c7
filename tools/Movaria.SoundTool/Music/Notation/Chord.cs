/*
 * Turns a chord symbol into numbers and tells which keys belong to the chord. Parse cuts the
 * symbol into root, quality and bass, finds the quality in a table and leaves note names to
 * Pitch.Midi; Raised and Holds work on the result.
 */
namespace Movaria.SoundTool.Music.Notation;

/// <summary>A chord symbol such as Am9, F#7b9 or C/E: which notes it holds and which one lies in the bass.</summary>
/// <param name="Root">0 is C, 11 is B.</param>
/// <param name="Tones">Steps above the root in half-tones, most telling colours last.</param>
public sealed record Chord(string Symbol, int Root, int Bass, int[] Tones)
{
    /// <summary>
    /// Chords of one quality share the same array, so writing to Tones would change them all.
    /// </summary>
    private static readonly Dictionary<string, int[]> Qualities = new()
    {
        [""] = [0, 4, 7],
        ["m"] = [0, 3, 7],
        ["5"] = [0, 7],
        ["6"] = [0, 4, 7, 9],
        ["m6"] = [0, 3, 7, 9],
        ["69"] = [0, 4, 7, 9, 14],
        ["7"] = [0, 4, 7, 10],
        ["maj7"] = [0, 4, 7, 11],
        ["m7"] = [0, 3, 7, 10],
        ["mmaj7"] = [0, 3, 7, 11],
        ["9"] = [0, 4, 7, 10, 14],
        ["maj9"] = [0, 4, 7, 11, 14],
        ["m9"] = [0, 3, 7, 10, 14],
        ["add9"] = [0, 4, 7, 14],
        ["madd9"] = [0, 3, 7, 14],
        ["m11"] = [0, 3, 7, 10, 17],
        ["13"] = [0, 4, 10, 14, 21],
        ["maj7#11"] = [0, 4, 7, 11, 18],
        ["sus4"] = [0, 5, 7],
        ["sus2"] = [0, 2, 7],
        ["7sus4"] = [0, 5, 7, 10],
        ["9sus4"] = [0, 5, 7, 10, 14],
        ["7b9"] = [0, 4, 7, 10, 13],
        ["7#9"] = [0, 4, 7, 10, 15],
        ["7#5"] = [0, 4, 8, 10],
        ["aug"] = [0, 4, 8],
        ["dim"] = [0, 3, 6],
        ["dim7"] = [0, 3, 6, 9],
        ["m7b5"] = [0, 3, 6, 10],
    };

    public static Chord Parse(string symbol)
    {
        int slash = symbol.IndexOf('/');
        string name = slash < 0 ? symbol : symbol[..slash];
        // Only the second character can bend the root: Bb7 splits into Bb and 7, but F7b9 into F
        // and 7b9.
        int length = name.Length > 1 && name[1] is '#' or 'b' ? 2 : 1;
        if (!Qualities.TryGetValue(name[length..], out var tones))
            throw new FormatException($"'{symbol}' is not a chord.");
        // Pitch.Midi needs an octave, and the remainder removes it again: F#0 is 18, which leaves
        // 6.
        int root = Pitch.Midi(name[..length] + "0") % 12;
        return new Chord(symbol, root, slash < 0 ? root : Pitch.Midi(symbol[(slash + 1)..] + "0") % 12, tones);
    }

    /// <summary>
    /// Adding 12 keeps the remainder from turning negative for shifts down to -12: root 2 lowered
    /// by 5 gives 9. Symbol keeps the old name.
    /// </summary>
    public Chord Raised(int halfTones) => this with { Root = (Root + halfTones + 12) % 12, Bass = (Bass + halfTones + 12) % 12 };

    /// <summary>
    /// Octaves do not matter, and a negative multiple of 12 also leaves 0: for C9, tone 14 matches
    /// key 62.
    /// </summary>
    public bool Holds(int midi) => Tones.Any(tone => (Root + tone - midi) % 12 == 0) || (Bass - midi) % 12 == 0;
}
