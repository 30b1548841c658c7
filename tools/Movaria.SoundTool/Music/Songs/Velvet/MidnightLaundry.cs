/*
 * Arranges a slow soul song as verse, chorus, trumpet solo over the verse chords, and a last
 * chorus, framed by a sparse intro and ending. The local Band function lays down keys, bass and
 * drums with a comping pattern chosen per section, and Compose adds the lead lines afterwards.
 * Intro and ending share the same four chords but write their parts without Band.
 */
using Movaria.SoundTool.Music.Arranging;
using Movaria.SoundTool.Music.Instruments;

namespace Movaria.SoundTool.Music.Songs.Velvet;

/// <summary>Modern soul after closing time: everything a little behind the beat, a flute, warm voices.</summary>
public sealed class MidnightLaundry() : BandSong("Midnight Laundry", "F#m", 86)
{
    private const string Verse = "Dmaj9 | C#m7 | F#m9 | % | Bm9 | C#7#9 | F#m9 | E9sus4";
    private const string Chorus = "Bm9 | E13 | Amaj9 | Dmaj9 | G#m7b5 | C#7b9 | F#m9 | %";

    protected override Tonality Tonality => Tonality.Warm;
    protected override double Swing => 0.2;
    protected override float RoomSeconds => 1.9f;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Lounge);
        var bass = Add(Players.FingerBass(-18f, 0.2f));
        var keys = Add(Players.ElectricPiano(-20.5f, pump: 0.15f));
        var guitar = Add(Players.CleanGuitar(-24.5f, -0.5f, 1.1f));
        var flute = Add(Players.Flute(-19f));
        var voices = Add(Players.Voices(-21f, 0.6f));
        var trumpet = Add(Players.Trumpet(-20f, -0.15f, 0.3f));
        var bells = Add(Players.Mallet("vibraphone", Keys.Vibraphone, -26f, 0.4f, 0.3f));
        var hand = Hand("C#4");
        var open = Hand("F#3", 4, open: true);
        const string beat = "k:X--o---x--x----- s:----X--g-g--X--g h:x-oxxoxox-oxxoxo";

        // The extra text is joined straight onto beat, so each caller starts it with a space to
        // keep the drum lanes apart. Bass and basic beat are the same in every section; comping,
        // fill and added lanes give each its character.
        void Band(Passage part, string comp, string fill, string extra = "")
        {
            keys.Comp(part, comp, hand, 0.68f, 0.014);
            bass.Bass(part, "1_---1-8--7_5-a- 1_---1--5_--7-a-", 0.86f);
            kit.Play(part, beat + extra, fill);
        }

        var intro = Next("intro", "Dmaj9 | C#m7 | F#m9 | %");
        keys.Comp(intro, "X______x--x_____", hand, 0.6f, 0.02);
        kit.Play(intro.Part(2, 2), "h:x-oxxoxox-oxxoxo q:----x-------x---", "k:X--X s:--xX");

        var verse = Next("verse", Verse);
        Band(verse, "X______x--x_____ x__-----x__x____", "s:-gxgxX", " q:----x-------x---");
        // Plain f, c and g are sharp in this key. The ^e in bar six is E sharp, the major third of
        // C#7#9, and has to change if that chord does.
        flute.Tune(verse, "z2 f a c'3 a | b3 g e4 | z2 c e a2 g f | c6 z2 | z2 d f a3 c' | b3 ^e g4 | a3 g f2 c2 | e6 z2 |", 0.72f);
        // Enters on step 8 of bar four, while the flute is holding its long c, and runs on through
        // the rest after it.
        guitar.Arpeggio(verse.Part(3, 1), "--------1-2-3-4-", Hand("E4", 4), 0.6f, 0.8);

        var chorus = Next("chorus", Chorus);
        Band(chorus, "X___--x_x___--x_", Fills.Stop, " j:xoxoxoxoxoxoxoxo");
        voices.Tune(chorus, "f4 d2 f2 | g4 e4 | e4 c2 e2 | c6 z2 | d4 B2 d2 | d4 B4 | A8 | z8 |", 0.8f, push: true);
        // The lower voice of a pair: same note lengths as the line above, lower pitches and less
        // strength. The same pairing returns in the last chorus, so edit such lines two at a time.
        voices.Tune(chorus, "d4 B2 d2 | e4 B4 | c4 A2 c2 | A6 z2 | B4 G2 B2 | B4 G4 | F8 | z8 |", 0.65f, push: true);
        bells.Tune(chorus.Part(6, 2), "z2 c' e' g'4 | z4 e'2 c'2 |", 0.6f);

        var solo = Next("trumpet", Verse);
        Band(solo, "x___--x___--x___", "s:xgxgXX", " q:----x-------x---");
        guitar.Comp(solo, "------x-----x---", Hand("A4", 3), 0.7f, 0.01);
        trumpet.Tune(
            solo,
            "c'4 a f3 | e2 g b4 z | z c e f a2 c'2 | b2 a f c4 | d'3 c' a2 f2 | ^e2 g2 b4 | a2 f c e4 | f2 e2 B4 |",
            0.78f,
            push: true
        );

        var last = Next("last chorus", Chorus);
        Band(last, "X___--x_x___--x_", "", " j:xoxoxoxoxoxoxoxo q:----x-------x---");
        voices.Tune(last, "f4 a2 f2 | g4 b4 | g4 e2 c2 | e6 z2 | d4 f2 d2 | d4 ^e4 | f8 | z8 |", 0.88f, push: true);
        voices.Tune(last, "d4 f2 d2 | e4 g4 | e4 c2 A2 | c6 z2 | B4 d2 B2 | B4 B4 | c8 | z8 |", 0.68f, push: true);
        // Stays silent for the first half of bars one to six, where the voices begin their
        // phrases, and gets a full bar only over the held notes of bar seven.
        flute.Tune(last, "z4 c'2 d'2 | z4 c'2 b2 | z4 b2 e'2 | z4 c'2 a2 | z4 b2 f2 | z4 g2 b2 | a2 g f c4 | z8 |", 0.68f);

        var end = Next("end", "Dmaj9 | C#m7 | F#m9 | %");
        // Written out for all four bars, so the last can be empty and the chord of bar three is
        // the final one struck. It is also the only part played with the open hand.
        keys.Comp(end, "X______x--x_____ X______x--x_____ X_______________ ----------------", open, 0.6f, 0.03);
        bass.Bass(end, "1_______________ 1_______________ 1_______________ ----------------", 0.75f);
        flute.Tune(end, "z2 f a c'3 a | b3 g e4 | f8 | >4 z4 |", 0.62f);
        kit.Play(end.Part(0, 2), "h:x-oxxoxox-oxxoxo q:----x-------x---");
        // Begins in bar three, after the drums have stopped, and its g' fills the last bar, in
        // which keys and bass are silent.
        bells.Tune(end.Part(2, 2), "z4 c'2 e'2 | g'8 |", 0.5f);
    }
}
