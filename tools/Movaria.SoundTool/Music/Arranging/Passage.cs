using Movaria.SoundTool.Music.Notation;

namespace Movaria.SoundTool.Music.Arranging;

/// <summary>A stretch of the song with its chords: everybody who plays in it reads from here.</summary>
/// <param name="Raise">Half-tones by which tunes are lifted: for a last chorus in a higher key.</param>
public sealed record Passage(string Name, double Start, int Bars, int BeatsPerBar, string Key, int Raise, IReadOnlyList<ChordSpan> Chords)
{
    public double Beats => Bars * BeatsPerBar;
    public double End => Start + Beats;
    public int StepsPerBar => BeatsPerBar * 4;

    public Chord ChordAt(double beat) => Span(beat).Chord;

    public double ChordEnd(double beat) => Math.Min(Span(beat).End, End);

    public Chord ChordAfter(double beat)
    {
        double end = Span(beat).End;
        return end < End - 0.01 ? ChordAt(end) : Chords[0].Chord;
    }

    /// <summary>Only some of the bars, counted from 0.</summary>
    public Passage Part(int bar, int bars) =>
        this with
        {
            Start = Start + bar * BeatsPerBar,
            Bars = bars,
            Chords = [.. Chords.Where(span => span.End > Start + bar * BeatsPerBar + 0.01 && span.Beat < Start + (bar + bars) * BeatsPerBar - 0.01)],
        };

    private ChordSpan Span(double beat) => Chords.LastOrDefault(span => span.Beat <= beat + 0.01) ?? Chords[0];
}

public sealed record ChordSpan(double Beat, double Beats, Chord Chord)
{
    public double End => Beat + Beats;
}
