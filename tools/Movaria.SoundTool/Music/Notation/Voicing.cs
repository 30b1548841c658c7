namespace Movaria.SoundTool.Music.Notation;

/// <summary>Lays chords on the keyboard so that the hand moves as little as possible from one to the next.</summary>
/// <param name="voices">Notes at once: 2 for power chords, 4 for two hands, 6 for all strings of a guitar.</param>
/// <param name="open">Spreads the chord over more than an octave.</param>
public sealed class Voicing(int centre, int voices = 4, bool open = false)
{
    private const int Strings = 6;

    private int[] _last = [];

    public int[] Next(Chord chord)
    {
        // The bass player has the root: with rich chords it is the first to go, then the fifth.
        if (voices == Strings)
            return Barre(chord);
        bool power = voices == 2; // root and fifth, all that a driven amplifier bears
        var tones = power ? [0, chord.Tones.FirstOrDefault(tone => tone is 6 or 7 or 8, 7)] : chord.Tones.ToList();
        if (tones.Count > voices)
            tones.Remove(0);
        if (tones.Count > voices)
            tones.Remove(7);
        int[] classes = [.. tones.Take(voices).Select(tone => (chord.Root + tone) % 12).Order()];

        int[] best = [];
        double lowestCost = double.MaxValue;
        for (int inversion = 0; inversion < classes.Length; inversion++)
        {
            if (power && classes[inversion] != chord.Root)
                continue;
            for (int octave = centre / 12 - 2; octave <= centre / 12 + 1; octave++)
            {
                var notes = new int[voices]; // more fingers than tones: the lowest ones again an octave higher
                for (int i = 0; i < notes.Length; i++)
                {
                    int place = inversion + i;
                    notes[i] = octave * 12 + classes[place % classes.Length] + 12 * (place / classes.Length);
                }
                if (open && notes.Length > 2)
                    notes[^2] -= 12;
                Array.Sort(notes);
                double cost = 0.8 * Math.Abs(notes.Average() - centre) + Movement(notes) + (notes[^1] - notes[^2] == 1 ? 2 : 0); // no half-tone on top
                if (cost < lowestCost)
                    (best, lowestCost) = (notes, cost);
            }
        }
        return _last = best;
    }

    /// <summary>The shape every guitarist learns first: root and fifth below, the telling notes above. High roots leave out a string.</summary>
    private static int[] Barre(Chord chord)
    {
        int Tone(int otherwise, params ReadOnlySpan<int> choices)
        {
            foreach (int choice in choices)
                if (chord.Tones.Contains(choice))
                    return choice;
            return otherwise;
        }
        int root = 40 + (chord.Root + 8) % 12; // 40 is the lowest string, E2
        int fifth = Tone(7, 7, 6, 8);
        int[] shape = [0, fifth, Tone(12, 10, 11, 9), 12 + Tone(7, 3, 4, 5, 2), 12 + fifth, Tone(12, 14) + 12];
        return [.. shape.Take(root < 45 ? 6 : 5).Select(step => root + step)];
    }

    private double Movement(int[] notes) =>
        _last.Length == 0 ? 0 : notes.Average(note => _last.Min(last => Math.Abs(last - note))) + 0.5 * Math.Abs(notes[^1] - _last[^1]);
}
