/*
 * Plays one eight-bar circle of chords in C sharp minor over and over, changing the players and
 * the filter around it instead of the harmony. Compose sets up two filtered tracks and the
 * ready-made players, then takes passages from Next: intro, verse, doubled chorus, pause, doubled
 * last chorus and a two-bar ending. The filter curve follows beats from the start of the song, so
 * its limits depend on the lengths of those passages.
 */
using Movaria.SoundTool.Music.Arranging;

namespace Movaria.SoundTool.Music.Songs.Afterglow;

/// <summary>A club two streets away: the chords wander through a whole circle while the beat stays.</summary>
public sealed class StaticHearts() : BandSong("Static Hearts", "C#m", 124)
{
    /// <summary>
    /// Begins and ends on C#m7, so when the circle repeats, that chord simply lasts two bars and
    /// the join is not heard as a change.
    /// </summary>
    private const string Circle = "C#m7 | F#m7 | B9 | Emaj7 | Amaj7 | D#m7b5 | G#7 | C#m7";
    /// <summary>
    /// The ^B in bar seven is the third of G#7; C sharp minor has a plain B, so it must be written
    /// out. Eight full bars let Tune + Tune cover a doubled passage.
    /// </summary>
    private const string Tune = "z g g e g2 z2 | z a a f a2 z2 | z b b f a2 g2 | g4 e4 | z c' c' a c'2 b2 | a2 f2 a4 | g2 f2 d2 ^B2 | c6 z2 |";

    protected override Tonality Tonality => Tonality.Electronic;
    protected override float RoomSeconds => 1.8f;

    protected override void Compose()
    {
        // A filter that closes over the band and opens again: the oldest trick of the dance floor, and still the best.
        static float Door(double beat) =>
            beat switch
            {
                < 32 => 280f * MathF.Pow(40f, (float)(beat / 32)),
                >= 128 and < 160 => 350f * MathF.Pow(32f, (float)((beat - 128) / 32)),
                _ => 12000f,
            };
        var kit = AddKit(KitSound.Machine);
        var bass = Add(Players.AnalogueBass(-18f, 0.55f, 1100f));
        var keys = Add(
            new Track("keys", Instruments.Keys.Piano)
            {
                Loudness = -22f,
                Width = 0.5f,
                Reverb = 0.14f,
                Duck = 0.5f,
                HighPass = 180,
                Sweep = Door,
            }
        );
        var strings = Add(
            new Track("strings", Instruments.Ensemble.Strings(0.06f))
            {
                Loudness = -24f,
                Width = 0.8f,
                Reverb = 0.25f,
                Duck = 0.55f,
                HighPass = 260,
                Sweep = Door,
            }
        );
        var lead = Add(Players.Synth(-19f, 0f, 3400f, 0.22f));
        var voices = Add(Players.Voices(-23f, 0.1f));
        var hand = Hand("C#4");
        var bow = Hand("G#4", 3);
        // Two bars of sixteen steps, so the rhythm comes round four times in each circle.
        const string stabs = "X--x--X---x--x-- x--X--x---X-x---";
        const string beat = "k:X---X---X---X--- c:----X-------X--- h:--o---o---o---oo o:--X---X---X---X- j:xoxoxoxoxoxoxoxo";

        var intro = Next("intro", Circle);
        keys.Comp(intro, stabs, hand);
        kit.Play(intro, "k:X---X---X---X---");
        kit.Play(intro.Part(4, 4), "h:--x---x---x---x-", Fills.Machine);

        var verse = Next("verse", Circle);
        keys.Comp(verse, stabs, hand);
        bass.Bass(verse, "1--1--8-1-1-7-8- 1--1--8-1-5-8-a-");
        lead.Tune(verse, Tune, 0.75f, octave: -1);
        kit.Play(verse, beat, Fills.Machine, crash: true);

        var chorus = Next("chorus", Circle, times: 2);
        keys.Comp(chorus, stabs, hand, 0.9f);
        strings.Hold(chorus, bow, 0.8f);
        bass.Bass(chorus, "1-811-8-1-8117a-");
        kit.Play(chorus, beat + " b:--x---x---x---x-", Fills.Roll, crash: true);
        // The sixteen bars are shared out: lead on the first circle, voices on the second. The
        // last chorus keeps the lead through both and lets the voices join it.
        lead.Tune(chorus.Part(0, 8), Tune, 0.85f);
        voices.Tune(chorus.Part(8, 8), "g4 e4 | a4 f4 | f4 a4 | g6 z2 | c'4 a4 | a4 f4 | g4 ^b4 | c'6 z2 |", 0.85f, octave: -1);

        var pause = Next("pause", Circle);
        keys.Comp(pause, stabs, hand, 0.8f);
        strings.Hold(pause, bow, 0.7f);
        voices.Tune(pause, "z8 | z8 | z8 | z8 | c8 | A8 | G4 ^B4 | c6 z2 |", 0.7f);
        // Drums return for the second half of the pause, together with the rise and the first sung
        // note, while the bass waits for the last chorus.
        kit.Rise(pause.Part(4, 4), 0.9f);
        kit.Play(pause.Part(4, 4), "k:X---X---X---X--- c:------------x---", Fills.Roll);

        var last = Next("last chorus", Circle, times: 2);
        keys.Comp(last, stabs, hand, 0.9f);
        strings.Hold(last, bow, 0.9f);
        bass.Bass(last, "1-811-8-1-8117a-");
        lead.Tune(last, Tune + Tune, 0.9f);
        voices.Tune(last.Part(8, 8), "G8 | F8 | F8 | G8 | E8 | F8 | ^B8 | c6 z2 |", 0.85f);
        kit.Play(last, beat + " b:--x---x---x---x-", Fills.Stumble, crash: true);

        var end = Next("end", "C#m9 | %");
        // One chord held for a bar and then a bar of rest, which leaves the strings to carry the
        // ending out.
        keys.Comp(end, "X_______________ ----------------", hand, 0.9f, 0.01);
        strings.Hold(end, bow, 0.7f);
        bass.Note(end.Start, "C#2", 3, 0.9f);
        kit.Strike(end.Start, "kcx");
    }
}
