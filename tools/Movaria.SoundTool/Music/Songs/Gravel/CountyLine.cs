/*
 * Scores a mid-tempo song in F for kit, bass, two guitars, organ and voices. Band opens a section
 * through Next, writes the backing and returns the section for a tune to be laid over it. The
 * intro skips Band and has strummed guitar alone. Verses and choruses use the same chord and tune
 * strings throughout, and the key change comes from the raise given to Next.
 */
using Movaria.SoundTool.Music.Arranging;

namespace Movaria.SoundTool.Music.Songs.Gravel;

/// <summary>Windows down, an acoustic guitar, and a last chorus on the other side of the sign, a tone higher.</summary>
public sealed class CountyLine() : BandSong("County Line", "F", 116)
{
    private const string Verse = "F | Am | Bb | F | Dm | Am | Bb | C";
    private const string Chorus = "Bb | F | C | Dm | Bb | F | Gm7 C | F";
    /// <summary>
    /// A plain b is B flat here, taken from the key of F, which is why it fits the Bb chords
    /// without a sign.
    /// </summary>
    private const string Hook = "f2 b2 b3 a | a4 f4 | g2 g a g2 e2 | f6 z2 | d2 f2 b3 a | a2 c'2 a2 f2 | g4 e4 | f6 z2 |";

    protected override Tonality Tonality => Tonality.Pop;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Studio);
        var bass = Add(Players.FingerBass(-19f, 0.08f));
        var strummed = Add(Players.AcousticGuitar(-21f));
        var twang = Add(Players.CleanGuitar(-18.5f, 0.15f, 2f));
        var organ = Add(Players.Organ(-25f, pan: -0.35f));
        var voices = Add(Players.Voices(-18.5f, 0.4f));
        var neck = Hand("A3", 5);
        var low = Hand("C4", 3);

        // With full set, the organ joins and a snare with a b lane replaces the r lane. A raise of
        // 2 lifts the section by a tone, so a written F sounds as G.
        Passage Band(string name, string chords, bool full, int raise = 0)
        {
            var part = Next(name, chords, raise: raise);
            strummed.Comp(part, "X___x_o___o_x_o_", neck, 0.75f, 0.012);
            bass.Bass(part, "1_____1_5_____a_", 0.85f);
            kit.Play(
                part,
                "k:X-----x-X------- h:x-o-x-o-x-o-x-o- " + (full ? "s:----X-------X--- b:--x---x---x---x-" : "r:----X-------X---"),
                Fills.Short,
                full
            );
            if (full)
                organ.Hold(part, low, 0.75f);
            return part;
        }

        strummed.Comp(Next("intro", "F | Bb"), "X___x_o___o_x_o_", neck, 0.7f, 0.012);
        twang.Tune(
            Band("verse", Verse, full: false),
            "z2 A2 c2 c d | e3 c A4 | z2 B2 d2 f2 | c6 z2 | z2 d2 f2 f g | a3 e c4 | d3 c B2 d2 | c6 z2 |",
            0.8f
        );
        voices.Tune(Band("chorus", Chorus, full: true), Hook, 0.82f, octave: -1);
        twang.Tune(
            Band("verse 2", Verse, full: false),
            "c2 f2 a2 g f | e3 a e4 | d2 f2 b2 a g | a6 z2 | a2 f2 d2 e f | e3 c A4 | B2 d2 f2 d2 | e4 g4 |",
            0.85f
        );
        twang.Tune(Band("chorus 2", Chorus, full: true), Hook, 0.88f);
        voices.Tune(Band("last chorus", Chorus, full: true, raise: 2), Hook, 0.92f, octave: -1);
        // The raise belongs to one section and defaults to 0, so it is repeated here; otherwise
        // the ending would fall back to F.
        var end = Next("end", "Bb | F", raise: 2);
        strummed.Comp(end, "X_______________", neck, 0.7f, 0.03);
        bass.Bass(end, "1_______________", 0.75f);
    }
}
