using Movaria.SoundTool.Music.Notation;

namespace Movaria.SoundTool.Music.Arranging;

/// <summary>A song written part by part: <see cref="Next"/> opens a passage with its chords, then every player gets something to do in it.</summary>
/// <param name="key">Such as D, F#m or Bb; tunes are read in it.</param>
public abstract class BandSong(string title, string key, double tempo) : Song
{
    private readonly List<Passage> _passages = [];

    public override string Name { get; } = string.Join('-', title.ToLowerInvariant().Replace(",", "").Split(' '));
    public override double Tempo => tempo;
    public string Key => key;

    /// <summary>Known once the song is composed.</summary>
    public override int Bars => _passages.Sum(passage => passage.Bars);

    /// <param name="chords">Bars between '|', chords in a bar share it evenly, '%' repeats the bar before.</param>
    /// <param name="raise">Half-tones above the written key.</param>
    protected Passage Next(string name, string chords, int times = 1, int raise = 0)
    {
        var spans = new List<ChordSpan>();
        double start = Bars * BeatsPerBar,
            beat = start;
        string[] bars = chords.Split('|', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        for (int i = 1; i < bars.Length; i++)
            if (bars[i] == "%")
                bars[i] = bars[i - 1];
        for (int round = 0; round < times; round++)
        {
            foreach (string bar in bars)
            {
                string[] symbols = bar.Split(' ', StringSplitOptions.RemoveEmptyEntries);
                double length = (double)BeatsPerBar / symbols.Length;
                foreach (string symbol in symbols)
                {
                    spans.Add(new ChordSpan(beat, length, Chord.Parse(symbol).Raised(raise)));
                    beat += length;
                }
            }
        }
        var passage = new Passage(name, start, bars.Length * times, BeatsPerBar, Key, raise, spans);
        _passages.Add(passage);
        return passage;
    }

    protected Kit AddKit(KitSound sound) => new(sound, piece => piece.Name == "kick" ? AddKick(piece) : Add(piece));

    /// <summary>Two hands that look for the shortest way from chord to chord around a centre.</summary>
    protected static Voicing Hand(string centre, int voices = 4, bool open = false) => new(Pitch.Midi(centre), voices, open);
}
