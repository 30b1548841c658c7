using Movaria.SoundTool.Music.Notation;

namespace Movaria.SoundTool.Music.Arranging;

/// <summary>What a musician makes of a chord sheet: chords in a rhythm, broken chords, bass lines and tunes.</summary>
public static class Parts
{
    /// <summary>Chords in the rhythm of the pattern (see <see cref="Steps"/>).</summary>
    public static void Comp(this Track track, Passage passage, string pattern, Voicing hand, float velocity = 0.8f, double strum = 0)
    {
        Chord? chord = null;
        int[] notes = [];
        bool down = true;
        foreach (var step in Steps.FillChords(passage, pattern))
        {
            var now = passage.ChordAt(step.Beat);
            if (now != chord)
                (chord, notes) = (now, hand.Next(now));
            double late = 0;
            foreach (int note in down || strum == 0 ? notes : notes.Reverse())
            {
                track.Note(step.Beat, note, step.Beats * 0.96, velocity * Steps.Velocity(step.Sign) * Swell(passage, step.Beat), late);
                late += strum;
            }
            down = step.Beat * 2 % 1 > 0.01; // the wrist goes down on eighths and up between them
        }
    }

    /// <summary>One note of the chord at a time: digits count from the lowest note, beyond the highest it goes on an octave up.</summary>
    /// <param name="ring">Beats a note may sound on, if the chord lasts.</param>
    public static void Arpeggio(this Track track, Passage passage, string pattern, Voicing hand, float velocity = 0.75f, double ring = 0)
    {
        Chord? chord = null;
        int[] notes = [];
        foreach (var step in Steps.FillChords(passage, pattern))
        {
            var now = passage.ChordAt(step.Beat);
            if (now != chord)
                (chord, notes) = (now, hand.Next(now));
            int place = step.Sign - '1';
            int note = notes[place % notes.Length] + 12 * (place / notes.Length);
            track.Note(
                step.Beat,
                note,
                Math.Max(step.Beats * 0.95, Math.Min(ring, passage.ChordEnd(step.Beat) - step.Beat)),
                velocity * (step.Beat % 1 < 0.01 ? 1f : 0.8f) * Swell(passage, step.Beat)
            );
        }
    }

    /// <summary>
    /// A line built on the roots: 1 to 7 are steps of the scale above them, 8 the octave, 9 a tenth; a and A lead into the next root
    /// from a half-tone below and above (or to the fifth, if the chord stays), '.' is a note that is touched but does not ring.
    /// </summary>
    public static void Bass(this Track track, Passage passage, string pattern, float velocity = 0.85f, string lowest = "E1")
    {
        int low = Pitch.Midi(lowest);
        int Place(int pitchClass) => low + (pitchClass - low % 12 + 12) % 12;
        foreach (var step in Steps.FillChords(passage, pattern))
        {
            var chord = passage.ChordAt(step.Beat);
            int root = Place(chord.Bass),
                next = Place(passage.ChordAfter(step.Beat).Bass);
            int Scale(int wide, int narrow) => root + (Melody.InKey(passage.Key, root + wide - passage.Raise) ? wide : narrow);
            char sign = next == root && step.Sign is 'a' or 'A' ? '5' : step.Sign;
            int note = sign switch
            {
                '1' or '.' => root,
                '8' => root + 12,
                'a' => next - 1,
                'A' => next + 1,
                '2' => Scale(2, 1),
                '3' => root + Nearest(chord, 4, 3, 5),
                '4' => root + 5,
                '5' => root + Nearest(chord, 7, 8, 6, 9),
                '6' => Scale(9, 8),
                '7' => root + Nearest(chord, 10, 11, 9),
                '9' => root + 12 + Nearest(chord, 4, 3, 5),
                _ => throw new FormatException($"A bass cannot play '{step.Sign}'."),
            };
            bool dead = step.Sign == '.',
                strong = step.Beat % 1 < 0.01;
            track.Note(
                step.Beat,
                note,
                dead ? 0.06 : step.Beats * 0.93,
                velocity
                    * (
                        dead ? 0.35f
                        : strong ? 1f
                        : 0.84f
                    )
                    * Swell(passage, step.Beat)
            );
        }
    }

    /// <summary>Four bars lean towards the next four.</summary>
    private static float Swell(Passage passage, double beat) => 0.93f + 0.1f * (float)((beat - passage.Start) / passage.BeatsPerBar % 4 / 4);

    /// <summary>The first of these steps above the bass that belongs to the chord; the bass note itself if none does.</summary>
    private static int Nearest(Chord chord, params ReadOnlySpan<int> steps)
    {
        foreach (int step in steps)
            if (chord.Holds(chord.Bass + step))
                return step;
        return steps[0] >= 10 ? (chord.Tones.Contains(3) ? 10 : 12) : 0;
    }

    /// <summary>A written tune (see <see cref="Melody"/>). High and long notes are sung out, short ones in between are lighter.</summary>
    /// <param name="push">Comes in half a beat early at every second bar line, as singers do.</param>
    public static void Tune(this Track track, Passage passage, string text, float velocity = 0.8f, int octave = 0, bool push = false)
    {
        var notes = Melody.Read(text, passage.Key, passage.BeatsPerBar, octave);
        if (push)
            Anticipate(notes, passage.BeatsPerBar);
        if (notes.Count == 0)
            return;
        if (notes[^1].Beat >= passage.Beats)
            throw new FormatException($"The tune is longer than the passage '{passage.Name}'.");
        double middle = notes.Average(note => note.Midi);
        for (int i = 0; i < notes.Count; i++)
        {
            var note = notes[i];
            float stress = 0.9f + 0.012f * (float)(note.Midi - middle) + (note.Beats >= 1 ? 0.06f : 0f) + (note.Beat % 1 < 0.01 ? 0.04f : -0.04f);
            bool phraseGoesOn = i + 1 < notes.Count && notes[i + 1].Beat - note.Beat - note.Beats < 0.01;
            track.Note(
                passage.Start + note.Beat,
                note.Midi + passage.Raise,
                note.Beats * (phraseGoesOn ? 0.97 : 0.88),
                Math.Clamp(velocity * stress, 0.05f, 1f)
            );
        }
    }

    private static void Anticipate(List<MelodyNote> notes, int beatsPerBar)
    {
        for (int i = 1; i < notes.Count; i++)
        {
            var (before, note) = (notes[i - 1], notes[i]);
            bool entersBar = Math.Abs(note.Beat / beatsPerBar % 2 - 1) < 0.001;
            if (!entersBar || note.Beats < 1 || note.Beat - before.Beat < 1)
                continue;
            notes[i] = note with { Beat = note.Beat - 0.5, Beats = note.Beats + 0.5 };
            notes[i - 1] = before with { Beats = Math.Min(before.Beats, note.Beat - 0.5 - before.Beat) };
        }
    }

    /// <summary>Long chords, one for each on the sheet.</summary>
    public static void Hold(this Track track, Passage passage, Voicing hand, float velocity = 0.7f)
    {
        foreach (var span in passage.Chords)
        {
            double beat = Math.Max(span.Beat, passage.Start);
            foreach (int note in hand.Next(span.Chord))
                track.Note(beat, note, (Math.Min(span.End, passage.End) - beat) * 0.98, velocity);
        }
    }
}
