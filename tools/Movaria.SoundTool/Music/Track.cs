using System.Globalization;
using Movaria.Sound.Effects;

namespace Movaria.SoundTool.Music;

public readonly record struct PlayedNote(double Beat, int Midi, double Beats, float Velocity, double LateSeconds);

/// <summary>One player of the band: notes, and a place in the mix.</summary>
public sealed class Track(string name, Instrument instrument)
{
    private readonly List<PlayedNote> _notes = [];

    public string Name => name;

    /// <summary>dB.</summary>
    public float Level { get; init; }

    /// <summary>How loud the track is while it plays, in LUFS. Replaces <see cref="Level"/>: instruments then need no calibration.</summary>
    public float? Loudness { get; init; }
    public float Pan { get; init; }

    /// <summary>Above 0 every note is played twice, a little differently, on both sides.</summary>
    public float Width { get; init; }
    public float Reverb { get; init; }
    public float Echo { get; init; }

    /// <summary>Share sent to the small room in which the drums stand.</summary>
    public float Ambience { get; init; }

    /// <summary>How far the kick drum pushes this track down: makes room for it and lets the music breathe.</summary>
    public float Duck { get; init; }
    public float HighPass { get; init; } = 30f;

    /// <summary>Cutoff in Hz over beats.</summary>
    public Func<double, float>? Sweep { get; init; }

    /// <summary>What hangs between the instrument and the desk: an amplifier, a rotating speaker, a chorus.</summary>
    public Action<StereoBuffer>? Pedal { get; init; }

    /// <summary>Largest random shift of a note in seconds.</summary>
    public double Looseness { get; init; } = 0.004;

    /// <summary>Plays behind the beat by this many seconds, or before it if negative.</summary>
    public double Late { get; init; }

    public IReadOnlyList<PlayedNote> Notes => _notes;

    public void Note(double beat, int midi, double beats, float velocity = 0.8f, double lateSeconds = 0) =>
        _notes.Add(new PlayedNote(beat, midi, beats, velocity, lateSeconds));

    public void Note(double beat, string name, double beats, float velocity = 0.8f) => Note(beat, Pitch.Midi(name), beats, velocity);

    /// <summary>Notes one after the other as name:beats, with '-' for a rest. Returns the beat after the last one.</summary>
    public double Line(double beat, string notes, float velocity = 0.8f)
    {
        foreach (string note in notes.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            int colon = note.IndexOf(':');
            double beats = double.Parse(note[(colon + 1)..], CultureInfo.InvariantCulture);
            bool strong = Math.Abs(beat - Math.Round(beat)) < 0.01;
            if (note[0] != '-')
                Note(beat, note[..colon], beats * 0.94, velocity * (strong ? 1f : 0.88f));
            beat += beats;
        }
        return beat;
    }

    /// <param name="strum">Seconds between the strings.</param>
    public void Chord(double beat, string notes, double beats, float velocity = 0.7f, double strum = 0)
    {
        double late = 0;
        foreach (string name in notes.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            Note(beat, Pitch.Midi(name), beats, velocity, late);
            late += strum;
        }
    }

    /// <summary>One character per step: X loud, x normal, o soft, anything else is a rest.</summary>
    public void Pattern(double beat, string steps, double step = 0.25, double beats = 0.2, string note = "C4")
    {
        foreach (char c in steps)
        {
            if (c == ' ')
                continue;
            float velocity = c switch
            {
                'X' => 1f,
                'x' => 0.78f,
                'o' => 0.45f,
                _ => 0f,
            };
            if (velocity > 0f)
                Note(beat, note, beats, velocity);
            beat += step;
        }
    }

    internal StereoBuffer Render(Song song, double seconds, uint seed)
    {
        var sound = new StereoBuffer(seconds);
        var noise = new Noise(seed * 7919 + 3);
        double drift = 0; // people do not jump about: they run ahead a little and come back
        foreach (var note in _notes.OrderBy(note => note.Beat))
        {
            drift = drift * 0.85 + Looseness * 0.5 * noise.Next();
            float held = (float)(song.SecondsAt(note.Beat + note.Beats) - song.SecondsAt(note.Beat));
            for (int side = -1; side <= 1; side += 2)
            {
                float velocity = Math.Clamp(note.Velocity * (1f + 0.07f * noise.Next()), 0f, 1f);
                var tone = new Tone(Pitch.Hertz(note.Midi), held, velocity, (uint)(noise.Unit() * 1e6f));
                double at = Math.Max(0, song.SecondsAt(note.Beat) + note.LateSeconds + Late + drift + Looseness * 0.6 * noise.Next());
                float pan = Width > 0f ? Math.Clamp(Pan + side * Width, -1f, 1f) : Pan;
                sound.Add(instrument(tone), at, Width > 0f ? 0.7071f : 1f, pan);
                if (Width <= 0f)
                    break;
            }
        }
        if (Sweep != null)
            ApplySweep(sound, song);
        Pedal?.Invoke(sound);
        sound.Filter(Biquad.HighPass(HighPass));
        return sound.Gain(Loudness is { } loudness ? loudness - Music.Loudness.Measure(sound) : Level);
    }

    private void ApplySweep(StereoBuffer sound, Song song)
    {
        Biquad left = default,
            right = default;
        for (int i = 0; i < sound.Frames; i++)
        {
            if ((i & 63) == 0)
            {
                float cutoff = Sweep!((double)i / AudioFormat.SampleRate * song.Tempo / 60.0);
                left.SetLowPass(cutoff, 0.9f);
                right.SetLowPass(cutoff, 0.9f);
            }
            sound.Left[i] = left.Process(sound.Left[i]);
            sound.Right[i] = right.Process(sound.Right[i]);
        }
    }
}
