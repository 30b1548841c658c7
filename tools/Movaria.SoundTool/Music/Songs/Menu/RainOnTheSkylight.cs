/*
 * Composes a looping slow waltz of five eight-bar passages over a constant piano arpeggio. The
 * form is a, a, b, b, a, with the chords of each half kept in one string. The melody passes from
 * the piano to the cello, is shared by cello and strings in the second clearing, and returns to
 * the piano at the end. Rain runs under the whole song.
 */
using Movaria.SoundTool.Music.Arranging;
using Movaria.SoundTool.Music.Instruments;

namespace Movaria.SoundTool.Music.Songs.Menu;

/// <summary>Profile and photo album: piano and strings on a wet Sunday.</summary>
public sealed class RainOnTheSkylight() : BandSong("Rain on the Skylight", "Em", 84)
{
    public override int BeatsPerBar => 3;
    public override bool Loops => true;
    protected override Tonality Tonality => Tonality.Soft;
    protected override float RoomSeconds => 3.2f;

    protected override void Compose()
    {
        var piano = Add(Players.Piano(-18.5f, 0f, 0.3f));
        var strings = Add(Players.Strings(-22.5f, 0.45f));
        // Built by hand, not through Players, so its level, place and room are set here and a
        // change to the shared strings does not reach it.
        var cello = Add(
            new Track("cello", Ensemble.Strings(0.14f, 2400f))
            {
                Loudness = -20.5f,
                Pan = 0.25f,
                Reverb = 0.34f,
                HighPass = 70,
                Looseness = 0.01,
            }
        );
        var bass = Add(Players.UprightBass(-24f));
        var rain = Add(Players.Texture("rain", Textures.Rain, -41f));
        var hand = Hand("G3", 4, open: true);
        var bow = Hand("E4", 3);
        const string a = "Em9 | Cmaj7 | G/B | D | Am9 | Em/G | Cmaj7 | D";
        const string b = "Cmaj7 | D/C | Bm7 | Em7 | Am7 | D7sus4 | Gmaj7 | B7sus4";
        // Twelve steps, one bar of three beats. It is shared by the five passages, so an edit is
        // heard from start to end.
        const string drops = "1-2-3-4-3-2-";

        var first = Next("first", a);
        piano.Arpeggio(first, drops, hand, 0.42f, 1.5);
        // The last passage repeats this string, so the two have to be changed together. In bar 7,
        // g3 e3 divides the three beats into two equal halves.
        piano.Tune(first, "b4 g2 | g4 e2 | d4 g2 | f6 | c'4 b2 | b4 g2 | g3 e3 | f6 |", 0.64f);

        var second = Next("second", a);
        piano.Arpeggio(second, drops, hand, 0.45f, 1.5);
        strings.Hold(second, bow, 0.6f);
        bass.Bass(second, "1___________", 0.7f);
        piano.Tune(second, "b4 e'2 | e'4 b2 | d'4 b2 | a6 | c'4 e'2 | b4 g2 | e3 g3 | a6 |", 0.68f);

        var third = Next("clearing", b);
        piano.Arpeggio(third, drops, hand, 0.45f, 1.5);
        strings.Hold(third, bow, 0.75f);
        cello.Tune(third, "e4 d2 | d4 A2 | d4 B2 | G6 | A4 c2 | A4 G2 | F6 | E6 |", 0.8f);
        bass.Bass(third, "1_______5___", 0.75f);

        var fourth = Next("clearing again", b);
        piano.Arpeggio(fourth, drops, hand, 0.48f, 1.5);
        // Here the strings stop holding chords and take a line of one note a bar, above the moving
        // cello.
        strings.Tune(fourth, "b6 | a6 | f6 | g6 | e'6 | d'6 | d'6 | b6 |", 0.75f);
        cello.Tune(fourth, "G4 B2 | A4 d2 | B4 A2 | G6 | c4 A2 | G4 A2 | B6 | A6 |", 0.8f);
        bass.Bass(fourth, "1_______5___", 0.78f);

        var last = Next("last", a);
        piano.Arpeggio(last, drops, hand, 0.4f, 1.5);
        cello.Tune(last, "B6 | G6 | G6 | F6 | A6 | G6 | E6 | D6 |", 0.65f);
        piano.Tune(last, "b4 g2 | g4 e2 | d4 g2 | f6 | c'4 b2 | b4 g2 | g3 e3 | f6 |", 0.6f);

        // Comes last because the length depends on the passages appended so far: 40 bars of 3
        // beats make 120 beats.
        rain.Note(0, 60, Bars * BeatsPerBar);
    }
}
