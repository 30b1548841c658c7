/*
 * Plays a twelve-bar blues form four times between a short intro and a four-bar ending. Each round
 * goes through the local Band function for bass, guitar and drums, and Compose then adds the organ
 * theme or a trumpet solo and the brass answers. Round and Head must stay equally long, because
 * both are laid over the same passage from its first bar.
 */
using Movaria.SoundTool.Music.Arranging;

namespace Movaria.SoundTool.Music.Songs.Velvet;

/// <summary>Twelve bars of organ, congas and good temper.</summary>
public sealed class CornerShopStrut() : BandSong("Corner Shop Strut", "Bb", 124)
{
    private const string Round = "Bb13 | Eb9 | Bb13 | % | Eb9 | % | Bb13 | G7#9 | Cm9 | F13 | Bb13 G7#9 | Cm9 F13";
    /// <summary>
    /// The twelve bars match Round bar for bar. In bar eight =b cancels the B flat of the key,
    /// giving the major third of G7#9. Bars eleven and twelve are almost empty, which leaves room
    /// for the brass.
    /// </summary>
    private const string Head =
        "z f _a b z b _a f | g3 f _d2 B2 | z f _a b z b _a f | d'4 b4 | z g b _d' z _d' b g | f2 _d2 B4 | z f _a b z b _a f | =b2 f2 d4 | e3 g b2 g2 | a3 f d4 | b2 z6 | z8 |";

    protected override double Swing => 0.16;
    protected override double SwingStep => 0.5;
    protected override float RoomSeconds => 1.2f;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Studio);
        var bass = Add(Players.FingerBass(-18.5f));
        var organ = Add(Players.Organ(-19.5f, "886400000", pan: 0f));
        var swell = Add(Players.Organ(-25f, "668848588", fast: true, pan: 0.3f));
        var guitar = Add(Players.CleanGuitar(-25f, -0.5f, 1.8f));
        var trumpet = Add(Players.Trumpet(-19f, 0.15f, 0.9f));
        var brass = Add(Players.Brass(-21.5f, 0.3f));
        var chop = Hand("D4", 3);
        var low = Hand("F3", 3);
        var horns = Hand("F4", 3);
        const string beat = "k:X-----x-x-----x- s:----X--g-g--X--- h:x-x-x-x-x-x-x-x- n:--x---x-x-x----- u:------------x-x- w:x---x---x---x---";
        const string walk = "1___--1_5___8_7_ 1___--1_5___6_a_";

        void Band(Passage part, string fill)
        {
            bass.Bass(part, walk, 0.88f);
            guitar.Comp(part, "----x-------x--- ------x-----x-x-", chop, 0.8f, 0.004);
            kit.Play(part, beat, fill, crash: true);
        }

        var intro = Next("intro", "Bb13 | % | % | F13");
        bass.Bass(intro, walk, 0.85f);
        kit.Play(intro, "n:--x---x-x-x----- u:------------x-x- w:x---x---x---x--- h:x---x---x---x---", Fills.Stumble);
        guitar.Comp(intro.Part(2, 2), "----x-------x---", chop, 0.8f, 0.004);

        var head = Next("head", Round);
        Band(head, Fills.Short);
        organ.Tune(head, Head, 0.85f);
        // Covers bars eleven and twelve. The theme's last note fills steps 0 to 3 of bar eleven,
        // and the first stab comes on step 4.
        brass.Comp(head.Part(10, 2), "----X--X-------- --------x-x-X---", horns, 0.8f);

        var again = Next("head with horns", Round);
        Band(again, Fills.Stop);
        organ.Tune(again, Head, 0.9f);
        organ.Tune(again, Head, 0.7f, octave: -1);
        brass.Comp(again, "------------x-X- ----------------", horns, 0.75f);
        // Adds to the two-bar brass pattern above instead of replacing it. Bar eleven falls on
        // that pattern's sounding bar, so it gets hits on steps 4, 7, 12 and 14.
        brass.Comp(again.Part(10, 2), "----X--X-------- --------x-x-X---", horns, 0.85f);

        var solo = Next("trumpet", Round);
        Band(solo, Fills.Toms);
        swell.Hold(solo, low, 0.7f);
        trumpet.Tune(
            solo,
            "z4 d2 f2 | g2 f _d B4 | z2 d f _a2 g f | d4 z4 | z2 g b _d'2 b g | f4 g2 b2 | d'3 b _a2 f2 | =b4 z4 | z2 g b d'2 e'2 | d'2 a2 f4 | b2 _a f d4 | z8 |",
            0.82f,
            octave: -1
        );

        var last = Next("last head", Round);
        Band(last, "");
        organ.Tune(last, Head, 0.95f);
        // The trumpet answers in the second half of bars two, four, six and eight, then joins the
        // organ for the close and stops with it in bar eleven.
        trumpet.Tune(last, "z8 | z4 b2 g2 | z8 | z4 f d B2 | z8 | z4 B _d b2 | z8 | z4 =b2 f2 | e4 d4 | a4 f4 | b2 z6 | z8 |", 0.8f);
        swell.Hold(last, low, 0.8f);
        brass.Comp(last.Part(10, 2), "----X--X-------- --------x-x-X---", horns, 0.9f);

        // The ending everybody knows: three times the same four bars, then the lights go out.
        var end = Next("end", "Cm9 | F13 | Bb13 | %");
        // Lengths are in beats and a dash is a rest. After eight beats the third bar runs 0.5, 1,
        // 0.5 and 2, which puts the second short Bb1 at 9.5.
        bass.Line(end.Start, "C2:1 G1:1 Bb1:1 G1:1 F1:1 C2:1 A1:1 F1:1 Bb1:0.5 -:1 Bb1:0.5 -:2 Bb1:2", 0.95f);
        organ.Tune(end, "e3 g b2 g2 | a3 f d4 | b z2 b z4 | b6 z2 |", 0.95f);
        brass.Comp(end.Part(2, 2), "X-----X--------- X_______--------", horns, 0.95f);
        kit.Play(end.Part(0, 2), beat, Fills.Snare);
        kit.Strike(end.Start + 8, "ks");
        // Step 6 of the brass pattern is 1.5 beats into bar three, and so is the organ's second b.
        // Bass, organ, brass and drums therefore share this hit, and shifting one means shifting
        // all four.
        kit.Strike(end.Start + 9.5, "ks");
        kit.Play(end.Part(2, 1), "", "t:xx---- m:--xx-- l:----XX");
        kit.Strike(end.Start + 12, "ksx");
    }
}
