/*
 * Composes a looping instrumental from four eight-bar passages over one small band. Compose first
 * adds the players and chord hands, then calls Next for each passage and writes parts into what it
 * returns. Next is given no position, so the order of those calls is the order of the song. Layers
 * pile up until the third passage and thin out in the fourth.
 */
using Movaria.SoundTool.Music.Arranging;
using Movaria.SoundTool.Music.Instruments;

namespace Movaria.SoundTool.Music.Songs.Menu;

/// <summary>Race selection: small wheels that turn against each other, more and more of them.</summary>
public sealed class TallWindows() : BandSong("Tall Windows", "G", 112)
{
    /// <summary>
    /// No closing passage is written. The fourth passage leaves out kit and kalimba, which keeps
    /// the step back to the bare marimba opening small.
    /// </summary>
    public override bool Loops => true;
    protected override Tonality Tonality => Tonality.Pop;
    protected override float RoomSeconds => 2f;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Lounge);
        var marimba = Add(Players.Mallet("marimba", Mallets.Marimba, -19.5f, -0.4f, 0f));
        var kalimba = Add(Players.Mallet("kalimba", Mallets.Kalimba, -22f, 0.45f, 0.1f));
        var strings = Add(Players.Strings(-22f, 0.05f));
        var long1 = Add(Players.Strings(-24f, 0.5f));
        var bass = Add(Players.AnalogueBass(-20f, 0.15f, 500f));
        var hand = Hand("D4");
        var high = Hand("B4", 3);
        const string chords = "Gmaj9 | % | A/G | % | Em9 | % | Cmaj7#11 | D";

        var first = Next("one wheel", chords);
        marimba.Arpeggio(first, "1-3-2-4-1-3-2-4-", hand, 0.65f);
        // A bar is sixteen steps. Notes fall on steps 0, 3, 6 and so on up to 60, and the extra
        // dash at the end fills the 64 steps of four bars, so the figure meets the bar line again
        // only there.
        kalimba.Arpeggio(first.Part(4, 4), "1--2--3--1--2--3 --1--2--3--1--2- -3--1--2--3--1-- 2--3--1--2--3---", high, 0.6f); // threes against fours

        var second = Next("two wheels", chords);
        marimba.Arpeggio(second, "1-3-2-4-1-3-2-4-", hand, 0.68f);
        kalimba.Arpeggio(second, "1--2--3--1--2--3 --1--2--3--1--2- -3--1--2--3--1-- 2--3--1--2--3---", high, 0.62f);
        bass.Bass(second, "1_______--1_5___", 0.8f);
        strings.Tune(second, "b4 d'4 | a8 | e'4 ^c'4 | a8 | b4 g4 | f8 | g4 b4 | a8 |", 0.72f);
        kit.Play(second, "k:X-------X------- j:xoxoxoxoxoxoxoxo");

        var third = Next("all", "Em9 | % | Cmaj9 | % | Gmaj9 | % | Dadd9 | D7sus4");
        marimba.Arpeggio(third, "1-3-2-4-5-4-2-3-", hand, 0.72f);
        // Three groups of five steps make 15, and the last dash completes 16, so this figure
        // restarts on every bar line.
        kalimba.Arpeggio(third, "1-23-1-23-1-23--", high, 0.65f);
        bass.Bass(third, "1_1_--1_1_--5_1_", 0.85f);
        long1.Hold(third, hand, 0.8f);
        strings.Tune(third, "g2 f2 e2 B2 | g4 b4 | e'3 d' b2 g2 | b8 | d'3 b a2 b2 | d'4 f4 | a3 f e2 f2 | g8 |", 0.8f);
        kit.Play(third, "k:X---X---X---X--- r:----x-------x--- j:xoxoxoxoxoxoxoxo h:--x---x---x---x-");

        var fourth = Next("two again", chords);
        marimba.Arpeggio(fourth, "1-3-2-4-1-3-2-4-", hand, 0.66f);
        long1.Hold(fourth, hand, 0.7f);
        bass.Bass(fourth, "1_______--1_5___", 0.75f);
        strings.Tune(fourth, "z8 | z4 d'2 b2 | z8 | z4 e'2 a2 | z8 | z4 b2 g2 | z8 | z4 a2 d'2 |", 0.65f);
    }
}
