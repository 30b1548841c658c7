/*
 * Composes a looping waltz for marimba, celesta, flute and strings in five passages, 48 bars in
 * all. Every passage is appended with Next, gets a marimba arpeggio as its ground, and then the
 * layers that set it apart. The celesta leads at first, the flute takes the long middle passage,
 * and the celesta brings the opening tune back before a quiet close without bass or drums.
 */
using Movaria.SoundTool.Music.Arranging;
using Movaria.SoundTool.Music.Instruments;

namespace Movaria.SoundTool.Music.Songs.Menu;

/// <summary>Paint shop: a waltz for wood and metal, played with soft sticks.</summary>
public sealed class PaperLanterns() : BandSong("Paper Lanterns", "Bm", 104)
{
    /// <summary>
    /// Three beats make a bar twelve pattern steps and six eighths long. Patterns and tunes here
    /// are written to those lengths; a sixteen-step pattern from another song would slip against
    /// the barline.
    /// </summary>
    public override int BeatsPerBar => 3;
    public override bool Loops => true;
    protected override Tonality Tonality => Tonality.Soft;
    protected override float RoomSeconds => 2.6f;

    protected override void Compose()
    {
        var marimba = Add(Players.Mallet("marimba", Mallets.Marimba, -20f, -0.3f, 0.1f));
        var celesta = Add(Players.Mallet("celesta", Mallets.Celesta, -19.5f, 0.2f, 0.22f));
        var strings = Add(Players.Strings(-24f, 0.4f));
        var bass = Add(Players.UprightBass(-21f));
        var flute = Add(Players.Flute(-20.5f, -0.1f));
        var kit = AddKit(KitSound.Lounge);
        var hand = Hand("B3", 3);
        var bow = Hand("F#4", 3);
        const string a = "Bm | A/C# | G | D/F# | Em7 | Bm7 | Gmaj7 | A";
        const string b = "G | A | F#m7 | Bm | Em7 | A7sus4 | Dadd9 | %";
        const string tune = "f4 d2 | e4 c2 | d4 B2 | A6 | g4 e2 | f4 d2 | B2 d2 g2 | e6 |";

        var first = Next("first", a);
        marimba.Arpeggio(first, "1-2-3-2-3-2-", hand, 0.6f, 0.5);
        celesta.Tune(first, tune, 0.65f);

        var second = Next("second", a);
        marimba.Arpeggio(second, "1-2-3-2-3-2-", hand, 0.65f, 0.5);
        bass.Bass(second, "1_______5___", 0.8f);
        celesta.Tune(second, "f4 b2 | a4 e2 | g4 d2 | f6 | g4 b2 | a4 f2 | d'2 b2 g2 | a6 |", 0.7f);
        kit.Play(second, "z:x---o---o--- v:----x---x---");

        // The eight chords are played twice, so the passage has sixteen bars and the flute needs a
        // tune of sixteen, unlike the eight-bar tunes around it.
        var third = Next("lanterns up", b, times: 2);
        marimba.Arpeggio(third, "1-2-3-4-3-2-", hand, 0.68f, 0.5);
        bass.Bass(third, "1_______5___", 0.85f);
        strings.Hold(third, bow, 0.8f);
        // Bars 8 and 16 open with >4, which names no pitch but counts as four eighths, so that
        // with z2 the bar still adds up to six.
        flute.Tune(
            third,
            "b4 a2 | a4 e2 | c'4 a2 | f6 | g4 b2 | a4 d'2 | e'6 | >4 z2 | d'4 b2 | e'4 c'2 | c'4 a2 | b6 | g4 b2 | a4 g2 | f6 | >4 z2 |",
            0.75f
        );
        kit.Play(third, "z:x---o---o--- v:----x---x--- j:x-o-x-o-x-o-");

        var last = Next("fourth", a);
        marimba.Arpeggio(last, "1-2-3-2-3-2-", hand, 0.62f, 0.5);
        strings.Hold(last, bow, 0.55f);
        bass.Bass(last, "1___________", 0.75f);
        celesta.Tune(last, tune, 0.66f);
        // Leaves the odd bars to the celesta's tune and enters one beat late in bars 2, 4 and 6.
        // Both settle on e in bar 8.
        flute.Tune(last, "z6 | z2 a2 e'2 | z6 | z2 f2 a2 | z6 | z2 b2 d'2 | z6 | e6 |", 0.6f);

        var rest = Next("rest", "Gmaj7 | % | Em9 | % | Gmaj7 | % | A9sus4 | %");
        marimba.Arpeggio(rest, "1-2-3-2-3-2-", hand, 0.55f, 0.5);
        strings.Hold(rest, bow, 0.6f);
        celesta.Tune(rest, "z2 d'2 b2 | f6 | z2 d'2 b2 | g6 | z2 d'2 b2 | a6 | z2 e2 b2 | a6 |", 0.55f);
    }
}
