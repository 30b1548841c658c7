/*
 * Composes a looping bossa nova in five eight-bar passages. The local function Trio writes guitar,
 * bass and drums on a passage, and Compose then adds a lead: flute twice, trumpet in the bridge,
 * electric piano in the third chorus, and flute with trumpet in the tag. The tag ends on A9sus4,
 * which leads back to the opening Dmaj9.
 */
using Movaria.SoundTool.Music.Arranging;

namespace Movaria.SoundTool.Music.Songs.Menu;

/// <summary>Car dealer: a bossa nova that has all afternoon.</summary>
public sealed class ShowroomBlue() : BandSong("Showroom Blue", "D", 124)
{
    public override bool Loops => true;
    protected override Tonality Tonality => Tonality.Soft;
    protected override float RoomSeconds => 1.5f;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Lounge);
        var bass = Add(Players.UprightBass(-19.5f));
        var guitar = Add(Players.NylonGuitar(-21f));
        var flute = Add(Players.Flute(-19.5f));
        var keys = Add(Players.ElectricPiano(-25f, 0.35f));
        var trumpet = Add(Players.Trumpet(-20.5f, -0.1f, 0.25f));
        var strings = Add(Players.Strings(-24f, 0.3f));
        var hand = Hand("C#4");
        var bow = Hand("A4", 3);
        // Two bars of sixteen steps with different accents, matched by the two-bar bass line in
        // Trio. Keep both at an even number of bars, or they drift apart within the eight-bar
        // passages.
        const string bossa = "x--x--x-x--x--x- x-x--x--x--x--xx";
        const string beat = "r:x--x--x---x--x-- j:xoxoxoxoxoxoxoxo k:X-----xoX-----xo";

        void Trio(Passage part, float strength)
        {
            guitar.Comp(part, bossa, hand, strength, 0.006);
            // The bass strikes on steps 0, 6, 8 and 14 of its first bar, where the k lane of beat
            // also has its x strokes. Shifting one without the other breaks that lock.
            bass.Bass(part, "1_____5_5_____1_ 1_____5_5___--a_", 0.85f);
            kit.Play(part, beat);
        }

        const string a = "Dmaj9 | % | E9 | % | Em9 | A13 | Dmaj9 | Bm9";
        var first = Next("first", a);
        Trio(first, 0.75f);
        // Bars 3 and 5 have the same shape, but E9 needs ^g, while Em9 takes the plain g of the
        // key. The electric piano repeats this string in the third chorus, so change both.
        flute.Tune(first, "z2 f a2 c'3 | b a f6 | z2 ^g b2 d'3 | c' b f6 | z2 g b2 d'3 | c' b f6 | e3 f a4 | d4 f4 |", 0.72f);

        var second = Next("second", a);
        Trio(second, 0.75f);
        keys.Comp(second, "------x___----x_", hand, 0.6f, 0.008);
        flute.Tune(second, "z2 f a2 c'3 | e' c' a6 | z2 ^g b2 d'3 | f' d' b6 | z2 g b2 d'3 | c' b f2 a4 | b3 a f4 | e6 z2 |", 0.76f);

        var bridge = Next("bridge", "Gmaj9 | Gm6 | F#m7 | Bm7 | E9 | Em9 A9sus4 | Dmaj9 | %");
        Trio(bridge, 0.7f);
        strings.Hold(bridge, bow, 0.7f);
        trumpet.Tune(bridge, "b4 a2 g2 | _b4 a2 g2 | a4 e4 | d4 f4 | ^g4 b4 | g4 e4 | f8 | z8 |", 0.74f);

        var last = Next("third", a);
        Trio(last, 0.75f);
        keys.Tune(last, "z2 f a2 c'3 | b a f6 | z2 ^g b2 d'3 | c' b f6 | z2 g b2 d'3 | c' b f6 | e3 f a4 | d4 f4 |", 0.7f);
        strings.Hold(last.Part(4, 4), bow, 0.55f);

        var tag = Next("tag", "Gmaj9 | F#m7 | Em9 | A9sus4 | Gmaj9 | F#m7 | Em9 | A9sus4");
        Trio(tag, 0.72f);
        flute.Tune(tag, "z2 b d'2 a3 | a4 e4 | z2 g b2 f3 | e8 | z2 b d'2 f'3 | e'4 c'4 | b3 a g2 f2 | e6 z2 |", 0.7f);
        // Enters late in bars 2 and 4, while the flute holds its e, and then leaves the second
        // half of the tag to the flute.
        trumpet.Tune(tag, "z8 | z4 z c' a2 | z8 | z4 z b a2 | z8 | z8 | z8 | z8 |", 0.6f);
    }
}
