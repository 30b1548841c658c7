/*
 * Scores a rock anthem in B minor with three beats to the bar. Compose goes from intro through
 * verses, chorus and a calm section to a doubled last chorus, taking sections from Next in playing
 * order. The local function Refrain writes the full backing for both choruses and sings whatever
 * tune it is given. Tunes here hold six eighths a bar and patterns twelve sixteenths, and strings
 * of another length would not line up.
 */
using Movaria.SoundTool.Music.Arranging;

namespace Movaria.SoundTool.Music.Songs.Gravel;

/// <summary>An anthem that rocks in six like a boat; the tune climbs one step higher each time.</summary>
public sealed class PostcardsFromTheCoast() : BandSong("Postcards from the Coast", "Bm", 138)
{
    private const string Verse = "Bm | % | G | % | D | % | A/C# | A";
    private const string Chorus = "G | A | F#m7 | Bm | Em7 | G | D/F# | A";
    /// <summary>
    /// Eight bars, closed by a bar sign so that more bars can be joined on. Without that sign the
    /// e6 would share a bar with the next phrase.
    /// </summary>
    private const string Song = "b4 a2 | a4 e2 | a3 f3 | f6 | g3 e3 | g3 b3 | a3 f3 | e6 |";

    /// <summary>
    /// Pattern lengths, tune lengths and the beat offsets of the final strikes all rest on this 3.
    /// </summary>
    public override int BeatsPerBar => 3;
    protected override Tonality Tonality => Tonality.Rock;
    protected override double SlowingBeats => 6;
    protected override float RoomSeconds => 2.4f;
    protected override float DrumRoomSeconds => 0.7f;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Garage);
        var bass = Add(Players.PickBass(-18.5f, 2f));
        var picked = Add(Players.CleanGuitar(-21.5f, -0.5f, 1.6f));
        var wall = Add(Players.DrivenGuitars(-21f, 8f));
        var lead = Add(Players.SoloGuitar(-18f, 0.1f, 5f));
        var voices = Add(Players.Voices(-16.5f, 0.2f));
        var strings = Add(Players.Strings(-23f));
        var piano = Add(Players.Piano(-24f, 0.3f));
        var frets = Hand("D4");
        var power = Hand("B2", 2);
        var bow = Hand("F#4", 3);
        // The snare on the seventh of twelve steps splits the bar into two halves of three
        // eighths, which gives the rocking motion.
        const string six = "k:X-------x--- s:------X----- h:x-x-x-x-x-x-";
        const string big = "k:X---X-----X- s:------X----- o:x-----x----- b:x-x-x-x-x-x-";

        void Refrain(Passage part, string fill, float strength, string song)
        {
            wall.Comp(part, "X_____x___x_", power, 0.85f);
            picked.Arpeggio(part, "1-2-3-4-3-2-", frets, 0.7f, 0.7);
            strings.Hold(part, bow, 0.8f);
            bass.Bass(part, "1-1-1-1-1-a-", 0.9f);
            voices.Tune(part, song, strength, octave: -1);
            // The same tune an octave up at 0.55 of the strength: 0.86 gives about 0.47.
            voices.Tune(part, song, strength * 0.55f);
            kit.Play(part, big, fill, crash: true);
        }

        var intro = Next("intro", "Bm | % | G | %");
        picked.Arpeggio(intro, "1-2-3-4-3-2-", frets, 0.75f, 0.7);
        piano.Tune(intro, "z6 | z3 f3 | d6 | z3 B3 |", 0.6f);

        var verse = Next("verse", Verse, times: 2);
        picked.Arpeggio(verse, "1-2-3-4-3-2-", frets, 0.75f, 0.7);
        bass.Bass(verse, "1___________ 1_____5_____", 0.8f);
        lead.Tune(verse, "f3 d3 | B6 | d3 g3 | d6 | f3 a3 | f4 d2 | e3 c3 | e6 | f3 d3 | B4 f2 | g3 b3 | g6 | a3 d'3 | a4 f2 | e3 a3 | c'6 |", 0.74f);
        kit.Play(verse, six, "s:x-xxXX", crash: true);

        // Chorus played twice makes sixteen bars, filled by the eight of Song and eight that climb
        // higher. The last chorus spells out the same second half, so edits belong in both.
        Refrain(
            Next("chorus", Chorus, times: 2),
            "t:XX---- m:--XX-- l:----XX k:X---X-",
            0.86f,
            Song + "b4 d'2 | c'4 a2 | a3 f3 | d'6 | b3 g3 | b3 d'3 | a3 f3 | e6 |"
        );

        var second = Next("verse 2", Verse);
        picked.Arpeggio(second, "1-2-3-4-3-2-", frets, 0.75f, 0.7);
        piano.Comp(second, "x_____x_____", frets, 0.65f, 0.008);
        bass.Bass(second, "1_____1___5_", 0.85f);
        // These are the last eight bars of the first verse's tune, since this verse runs through
        // the chords only once.
        lead.Tune(second, "f3 d3 | B4 f2 | g3 b3 | g6 | a3 d'3 | a4 f2 | e3 a3 | c'6 |", 0.8f);
        kit.Play(second, six, "k:X----- s:X-----");

        var calm = Next("calm", "Em7 | % | G | % | D/F# | % | A7sus4 | A", times: 1);
        piano.Comp(calm, "x___________", frets, 0.65f, 0.02);
        strings.Hold(calm, bow, 0.85f);
        voices.Tune(calm, "g4 f2 | e6 | d4 g2 | b6 | a4 f2 | d6 | e6 | e6 |", 0.7f, octave: -1);
        // Drums and bass wait for bar 5, and the fill is twelve steps long, a whole bar leading
        // into the last chorus.
        kit.Play(calm.Part(4, 4), "l:x-x-x-x-x-x- k:X-----X-----", "s:ooxxxxXXXXXX k:X---X---X---");
        bass.Bass(calm.Part(4, 4), "1___________", 0.8f);

        var last = Next("last chorus", Chorus, times: 2);
        Refrain(last, "t:XX---- m:--XX-- l:----XX k:X---X-", 0.92f, Song + "b4 d'2 | c'4 a2 | a3 f3 | d'6 | b3 g3 | b3 d'3 | a3 f3 | e6 |");
        // A second melody of sixteen bars over the sung one, written an octave above where it
        // sounds.
        lead.Tune(
            last,
            "d'6 | c'6 | c'4 a2 | b6 | b6 | d'4 b2 | f'6 | e'4 c'2 | d'6 | e'6 | c'4 a2 | f'6 | e'4 b2 | d'6 | f'4 d'2 | e'6 |",
            0.75f,
            octave: -1
        );

        var end = Next("end", "G | A | Bm | %");
        picked.Arpeggio(end.Part(0, 2), "1-2-3-4-3-2-", frets, 0.7f, 0.7);
        picked.Comp(end.Part(2, 2), "x___________ ------------", frets, 0.7f, 0.04);
        strings.Hold(end, bow, 0.7f);
        wall.Comp(end.Part(2, 2), "X___________ ------------", power, 0.7f);
        bass.Bass(end, "1___________ 1___________ 1___________ ------------", 0.85f);
        voices.Tune(end, "b4 a2 | c'4 a2 | b6 | >4 z2 |", 0.8f, octave: -1);
        kit.Strike(end.Start, "kx");
        // Six beats are two bars of three, so this strike lands on the closing Bm with the guitar
        // chords.
        kit.Strike(end.Start + 6, "kx");
    }
}
