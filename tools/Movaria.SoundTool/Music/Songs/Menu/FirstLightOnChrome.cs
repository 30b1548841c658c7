/*
 * Composes a slow looping title piece of three eight-bar passages that thickens as it goes. Each
 * passage is appended with Next and then given its layers: held pad, piano arpeggio and bass, with
 * strings and bells joining from the second. The piano carries arpeggio and tune on one track
 * until the third passage, where the tune moves to the strings. The breeze is laid under the whole
 * song at the end.
 */
using Movaria.SoundTool.Music.Arranging;
using Movaria.SoundTool.Music.Instruments;

namespace Movaria.SoundTool.Music.Songs.Menu;

/// <summary>Title screen: a piano in an empty showroom, the sun comes up over two chords.</summary>
public sealed class FirstLightOnChrome() : BandSong("First Light on Chrome", "D", 72)
{
    private const string Morning = "Dmaj9 | E/D | Dmaj9 | E/D | Bm9 | Gmaj7#11 | Em9 | A9sus4";

    public override bool Loops => true;
    protected override Tonality Tonality => Tonality.Soft;
    protected override float RoomSeconds => 3.8f;

    protected override void Compose()
    {
        var piano = Add(Players.Piano(-19f, 0f, 0.35f));
        var pad = Add(Players.Pad(-23f, 1500f, 1.4f, 0f));
        var strings = Add(Players.Strings(-25f, 0.6f));
        var bass = Add(Players.SubBass(-24f, 0f));
        var bells = Add(Players.Mallet("celesta", Mallets.Celesta, -26f, 0.4f, 0.4f));
        var breeze = Add(Players.Texture("breeze", Textures.Breeze, -43f));
        var low = Hand("A3", 4, open: true);
        var high = Hand("D4");

        var first = Next("dawn", Morning);
        pad.Hold(first, low, 0.6f);
        piano.Arpeggio(first, "1---2---3---2---", low, 0.42f, 2.5);
        piano.Tune(first, "f4 a4 | b4 e4 | f4 a2 d'2 | b6 z2 | d'4 c'2 a2 | b4 f4 | g4 f2 d2 | e6 z2 |", 0.62f);
        bass.Bass(first, "1_______________", 0.7f, "A1");

        var second = Next("morning", Morning);
        pad.Hold(second, low, 0.75f);
        strings.Hold(second, high, 0.6f);
        piano.Arpeggio(second, "1-2-3-4-5-4-3-2-", low, 0.42f, 2);
        piano.Tune(second, "f4 a4 | b4 e'4 | d'4 a2 f2 | e6 z2 | f4 a2 c'2 | d'4 b4 | b4 a2 g2 | a6 z2 |", 0.66f);
        // The bells sound only in bars 4 and 8, from the third beat, while the piano holds the
        // last long note of its phrase. Moving the piano's phrase ends means moving these too.
        bells.Tune(second, "z8 | z8 | z8 | z4 b2 e'2 | z8 | z8 | z8 | z4 d'2 e'2 |", 0.5f);
        bass.Bass(second, "1_______5_______", 0.75f, "A1");

        var third = Next("doors open", "Gmaj9 | F#m7 | Em9 | Dmaj9 | Gmaj9 | F#m7 | Bm9 | A9sus4");
        pad.Hold(third, low, 0.85f);
        // One note a bar, falling from b to f and then climbing to e'. The closing A9sus4 leads
        // back to the Dmaj9 that opens the loop.
        strings.Tune(third, "b8 | a8 | g8 | f8 | b8 | c'8 | d'8 | e'4 b4 |", 0.7f);
        piano.Arpeggio(third, "1---3---2---4---", high, 0.45f, 2);
        bells.Tune(third, "z4 d'2 a2 | z4 e'2 a2 | z4 d'2 b2 | z4 a2 e'2 | z4 d'2 a2 | z4 e'2 c'2 | z4 f'2 d'2 | z4 e'2 a2 |", 0.55f);
        bass.Bass(third, "1_______________", 0.8f, "A1");

        // Has to come after the last Next, since the length of the song is the sum of its
        // passages: 24 bars of 4 beats give one note of 96 beats.
        breeze.Note(0, 60, Bars * BeatsPerBar);
    }
}
