/*
 * Arranges a disco song in which the local Band function provides bass, keys, guitar and drums for
 * the verse and both choruses. The break thins that groove out and brings the parts back in steps.
 * A rising string run, kept as one text inside Compose, closes the intro, verse and break, each
 * time leading into the passage added next. Both choruses run through their chords twice, so their
 * melodies are sixteen bars long.
 */
using Movaria.SoundTool.Music.Arranging;

namespace Movaria.SoundTool.Music.Songs.Velvet;

/// <summary>Disco with strings that race up the stairs before every chorus.</summary>
public sealed class RollerRinkSaturday() : BandSong("Roller Rink Saturday", "Bb", 120)
{
    private const string Verse = "Cm9 | F13 | Cm9 | F13 | Ebmaj9 | Dm7 | Cm9 | F9sus4";
    private const string Chorus = "Bbmaj7 | Dm7 | Ebmaj7 | F9sus4 | Gm7 | C9 | Ebmaj7 F9sus4 | Bbmaj9";
    /// <summary>
    /// Eight bars for the eight bars of Chorus. The final bar line lets the text be joined to
    /// itself for the doubled chorus. Both =e in bar six are the major third of C9, where the key
    /// has E flat.
    /// </summary>
    private const string Song = "d3 f2 d f2 | f3 a2 f d2 | g3 b2 g e2 | f4 c4 | b3 a2 g f2 | =e2 d2 c2 =e2 | g3 f2 e c2 | d6 z2 |";

    protected override double Swing => 0.06;
    protected override float RoomSeconds => 1.7f;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Studio);
        var bass = Add(Players.FingerBass(-18f, 0.3f));
        var keys = Add(Players.ElectricPiano(-23f, 0.15f, 0.2f));
        var guitar = Add(Players.FunkGuitar(-25f, 0.5f));
        var strings = Add(Players.Strings(-21.5f, 0.06f, 0.25f));
        var voices = Add(Players.Voices(-19f, 0.1f));
        var brass = Add(Players.Brass(-22f, -0.3f));
        var hand = Hand("D4");
        var frets = Hand("Bb4", 3);
        var bow = Hand("G4", 3);
        const string beat = "k:X---X---X---X--- s:----X-------X--- h:x-oox-oox-oox-oo o:--X---X---X---X-";
        const string octaves = "1-8-1-8-1-8-1-8- 1-8-1-8-1-8-7-a-";
        const string scratch = "x-gxg-x-gxg-X-g-";
        // Two bars long, so it has to be placed on the last two bars of a passage to reach its top
        // note just before the change. A slash halves a note: after z2, eight half-length notes
        // fill four units, and g'2 completes the eight.
        const string stairs = "z8 | z2 f/g/a/b/ c'/d'/=e'/f'/ g'2 |";

        void Band(Passage part, float strength, string fill, string extra = "")
        {
            bass.Bass(part, octaves, strength);
            keys.Comp(part, "x__x__x___x__x__", hand, 0.72f, 0.006);
            guitar.Comp(part, scratch, frets, 0.85f);
            kit.Play(part, beat + extra, fill, crash: true);
        }

        var intro = Next("intro", "Cm9 | F13 | Cm9 | F13");
        guitar.Comp(intro, scratch, frets, 0.85f);
        kit.Play(intro, "k:X---X---X---X--- h:x-oox-oox-oox-oo", Fills.Snare);
        strings.Tune(intro.Part(2, 2), stairs, 0.75f);

        var verse = Next("verse", Verse);
        Band(verse, 0.82f, Fills.Toms);
        voices.Tune(verse, "G2 B2 c d3 | c4 A4 | G2 B2 c d3 | f4 d4 | e3 d B2 G2 | A2 c2 d4 | e2 d2 c2 B2 | c6 z2 |", 0.78f, push: true);
        // Three bars starting at bar two. The two-bar pattern sounds, rests and sounds again, so
        // the hits fall in bars two and four only.
        brass.Comp(verse.Part(1, 3), "-----------x--X- ----------------", bow, 0.7f);
        strings.Tune(verse.Part(6, 2), stairs, 0.75f);

        var chorus = Next("chorus", Chorus, times: 2);
        Band(chorus, 0.9f, Fills.Stop, " c:----x-------x--- b:--x---x---x---x-");
        voices.Tune(chorus, Song + Song, 0.88f, push: true);
        voices.Tune(chorus, Song + Song, 0.6f, octave: -1, push: true);
        strings.Hold(chorus.Part(0, 8), bow, 0.7f);
        // Bars nine to sixteen, the second time through the chords. The strings only hold chords
        // in the first eight, so this countermelody is what sets the repeat apart.
        strings.Tune(chorus.Part(8, 8), "f'4 d'4 | a'4 f'4 | g'4 b'4 | c''6 z2 | b'3 a'2 g' f'2 | =e'4 g'4 | g'4 f'4 | d'8 |", 0.8f, octave: -1);

        var pause = Next("break", "Gm7 | C9 | Gm7 | C9 | Ebmaj9 | Dm7 | Cm9 | F9sus4");
        bass.Bass(pause, "1-.1-8.-7-8-5-.a", 0.92f);
        kit.Play(pause, "k:X---X---X---X--- c:----x-------x--- n:x-x--x-xx--x-x-- u:--x-x-----x---x- w:x---x---x---x---", Fills.Roll);
        keys.Comp(pause.Part(4, 4), "x_______x_______", hand, 0.7f, 0.012);
        // Leaves bars one and three to bass and percussion and answers in the second half of bars
        // two and four, then plays on through the second half of the break.
        brass.Tune(pause, "z8 | z4 g2 b2 | z8 | z4 =e2 g2 | g4 b4 | a4 f4 | e4 g4 | f4 g4 |", 0.8f);
        strings.Tune(pause.Part(6, 2), stairs, 0.85f);

        var last = Next("last chorus", Chorus, times: 2);
        Band(last, 0.92f, Fills.Toms, " c:----x-------x--- b:--x---x---x---x- j:xoxoxoxoxoxoxoxo");
        voices.Tune(last, Song + Song, 0.92f, push: true);
        voices.Tune(last, Song + Song, 0.65f, octave: -1, push: true);
        strings.Tune(
            last,
            "f'4 d'4 | a'4 f'4 | g'4 b'4 | c''6 z2 | b'3 a'2 g' f'2 | =e'4 g'4 | g'4 f'4 | d'8 | f'4 d'4 | a'4 f'4 | g'4 b'4 | c''6 z2 | b'3 a'2 g' f'2 | =e'4 g'4 | g'4 f'4 | d'8 |",
            0.85f,
            octave: -1
        );
        brass.Comp(last, "X__x--X--------- ----------X-x-X-", bow, 0.75f);

        var end = Next("end", "Ebmaj7 F9sus4 | Bbmaj9 | %");
        // Takes up the last two bars of Song over the same chords and lets the final note ring on
        // into a third bar.
        voices.Tune(end, "g3 f2 e c2 | d8 | >4 z4 |", 0.9f, push: true);
        strings.Hold(end, bow, 0.85f);
        // Two beats of Eb octaves and two beats leading up from F fill the bar that holds two
        // chords. Bb1 then arrives at beat 4, the start of bar two, where the kit strikes as well.
        bass.Line(end.Start, "Eb2:0.5 Eb1:0.5 Eb2:0.5 Eb1:0.5 F2:0.5 F1:0.5 G1:0.5 A1:0.5 Bb1:4", 0.95f);
        keys.Comp(end, "x___x___x___x___ X_______________ ----------------", hand, 0.75f, 0.01);
        kit.Play(end.Part(0, 1), beat, Fills.Toms);
        kit.Strike(end.Start + 4, "ksx");
    }
}
