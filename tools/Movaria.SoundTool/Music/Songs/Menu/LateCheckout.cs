/*
 * Composes a swung lounge tune in three eight-bar choruses, the middle one on other chords. The
 * local function Trio writes bass, piano and brushes on a passage, and the melody is added
 * afterwards: vibraphone, then reed, then both. The chorus ends on A9sus4, which leads back to the
 * opening Dmaj9 when the song loops.
 */
using Movaria.SoundTool.Music.Arranging;
using Movaria.SoundTool.Music.Instruments;

namespace Movaria.SoundTool.Music.Songs.Menu;

/// <summary>Shop and results: a trio in a hotel bar that has forgotten to go home.</summary>
public sealed class LateCheckout() : BandSong("Late Checkout", "D", 92)
{
    public override bool Loops => true;
    protected override Tonality Tonality => Tonality.Warm;
    protected override double Swing => 0.3;
    protected override double SwingStep => 0.5;
    protected override float RoomSeconds => 1.5f;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Lounge);
        var bass = Add(Players.UprightBass(-18.5f));
        var piano = Add(Players.Piano(-20f, -0.15f, 0.14f));
        var vibraphone = Add(Players.Mallet("vibraphone", Keys.Vibraphone, -19f, 0.3f, 0.1f));
        var reed = Add(Players.Reed(-20f));
        var hand = Hand("C4");
        const string a = "Dmaj9 | Bm9 | Em9 | A13 | F#m7 | Bm7 | Em9 | A9sus4";
        const string b = "Gmaj9 | C9 | F#m7 | B7#5 | Em9 | A13 | Dmaj9 | A9sus4";
        // Three bars only; Trio adds a fourth, here and to comp, so that the pattern is four bars
        // long and fits twice into a chorus. Without that bar it would drift against the chords.
        const string walk = "1___3___5___a___ 1___5___3___a___ 1___2___3___A___";
        const string brushes = "z:x---X-o-x---X-o- d:x---x-o-x---x-o- h:----x-------x---";
        const string comp = "x-----x_-------- ------x_----x_-- x_--------x_----";

        void Trio(Passage part)
        {
            bass.Bass(part, walk + " 1___5___6___a___", 0.85f);
            piano.Comp(part, comp + " ----x_------x___", hand, 0.6f, 0.006);
            kit.Play(part, brushes);
        }

        var first = Next("first", a);
        Trio(first);
        vibraphone.Tune(first, "z2 f a2 f3 | e d B6 | z2 g b2 g3 | f e c6 | z2 a c'2 a3 | f d B4 z2 | g3 f e2 d2 | B6 z2 |", 0.7f);

        var second = Next("bridge", b);
        Trio(second);
        // The accidentals follow the chords: _b is the seventh of C9, ^d the third of B7#5 and =g
        // its raised fifth.
        reed.Tune(second, "b3 a f2 d2 | e4 _b4 | a3 f e2 c2 | ^d4 =g4 | g3 f e2 B2 | c4 f4 | a6 f2 | e6 z2 |", 0.72f, octave: -1);

        var third = Next("last", a);
        Trio(third);
        vibraphone.Tune(third, "z2 f a2 c'3 | b a f6 | z2 g b2 d'3 | c' b f6 | e'3 c' a2 f2 | d'3 b f4 | g2 b2 d'2 f2 | e6 z2 |", 0.72f);
        // The reed stays out until the last beat of bars 2 and 4, where the vibraphone is holding
        // its f, and returns for the final bar.
        reed.Tune(third, "z8 | z4 z2 d f | z8 | z4 z2 e c | z8 | z8 | z8 | z4 B2 A2 |", 0.6f, octave: -1);
    }
}
