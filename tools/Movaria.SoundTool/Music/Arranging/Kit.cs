namespace Movaria.SoundTool.Music.Arranging;

/// <summary>The drummer. Grooves are text: a letter for the piece (see <see cref="KitSound"/>), a colon, one character per sixteenth.</summary>
public sealed class Kit(KitSound sound, Func<Track, Track> add)
{
    private readonly Dictionary<char, Track> _tracks = [];
    private Noise _mood = new(77);

    /// <param name="groove">Such as "k:X---x--- s:----X--g"; each piece repeats its own pattern of whole bars.</param>
    /// <param name="fill">Replaces the last steps of the passage for the whole kit.</param>
    public void Play(Passage passage, string groove, string fill = "", bool crash = false, float strength = 1f)
    {
        var fills = Read(fill).ToList();
        double fillStart = passage.End - 0.25 * fills.Select(part => part.Steps.Length).DefaultIfEmpty(0).Max();
        foreach (var (piece, steps) in Read(groove))
        {
            foreach (var step in Steps.Fill(passage, steps))
            {
                if (step.Beat > fillStart - 0.01 || step.Sign == 'g' && _mood.Unit() < 0.2f)
                    continue;
                Hit(piece, step.Beat, step.Sign, strength);
            }
        }
        Turn(passage, groove, fillStart, strength);
        foreach (var (piece, steps) in fills)
        {
            for (int i = 0; i < steps.Length; i++)
                Hit(piece, passage.End - (steps.Length - i) * 0.25, steps[i], strength);
        }
        if (crash)
            Hit('x', passage.Start, 'X', strength);
    }

    /// <summary>After every fourth bar a small breath: an open hat, and now and then a foot that comes early.</summary>
    private void Turn(Passage passage, string groove, double before, float strength)
    {
        if (!groove.Contains("h:") || !groove.Contains("k:") || groove.Contains("o:"))
            return;
        for (double bar = passage.Start + 4 * passage.BeatsPerBar; bar < before - 0.01; bar += 4 * passage.BeatsPerBar)
        {
            Hit('o', bar - 0.5, 'o', strength);
            if (_mood.Unit() < 0.5f)
                Hit('k', bar - 0.25, 'o', strength);
        }
    }

    /// <summary>A rush of air that grows over the whole passage and stops where the next one begins.</summary>
    public void Rise(Passage passage, float strength = 0.8f) => Piece('y').Note(passage.Start, 60, passage.Beats, strength);

    /// <summary>One stroke of several pieces together, for endings and accents.</summary>
    public void Strike(double beat, string pieces, char sign = 'X')
    {
        foreach (char piece in pieces)
            Hit(piece, beat, sign, 1f);
    }

    private void Hit(char piece, double beat, char sign, float strength)
    {
        float velocity = Steps.Velocity(sign) * strength;
        if (velocity > 0f)
            Piece(piece).Note(beat, 60, 0.2, velocity);
    }

    /// <summary>Pieces that never play take no place in the mix.</summary>
    private Track Piece(char letter) => _tracks.TryGetValue(letter, out var track) ? track : _tracks[letter] = add(sound.Build(letter));

    private static IEnumerable<(char Piece, string Steps)> Read(string text) =>
        text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(part => (part[0], part[2..]));
}
