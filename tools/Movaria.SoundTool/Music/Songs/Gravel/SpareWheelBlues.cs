/*
 * Writes a twelve-bar blues for five band tracks and a kit: three rounds over the same changes,
 * then a two-bar ending. The local function Round appends a passage and lays bass, piano and drums
 * on it before handing it back, so Compose adds only what differs, the reed or guitar tune and the
 * held organ. Passages follow one another in the order of the Next calls, so moving a call moves
 * that music in the song.
 */
using Movaria.SoundTool.Music.Arranging;

namespace Movaria.SoundTool.Music.Songs.Gravel;

/// <summary>Twelve bars on the hard shoulder: the reed complains, the guitar agrees.</summary>
public sealed class SpareWheelBlues() : BandSong("Spare Wheel Blues", "G", 104)
{
    private const string Twelve = "G7 | C7 | G7 | % | C7 | % | G7 | E7 | A7 | D7 | G7 C7 | G7 D7";
    /// <summary>
    /// Twelve bars of eight eighths, one for each bar of Twelve. The key of G sharpens a plain f,
    /// so =f is needed for the seventh of G7 in bar 4, while the f over D7 in bar 10 stays sharp.
    /// </summary>
    private const string Complaint =
        "z d g _b g2 d2 | e2 g2 z4 | z d g _b d'2 b g | =f4 z4 | z e g _b c'2 _b g | g2 e2 z4 | z d =f g b2 g2 | ^g4 e2 z2 | a3 g e2 ^c2 | d2 f2 a2 c'2 | b2 g2 _b2 g2 | g4 z4 |";

    protected override Tonality Tonality => Tonality.Rock;
    protected override double Swing => 0.32;
    protected override double SwingStep => 0.5;
    protected override double SlowingBeats => 4;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Garage);
        var bass = Add(Players.FingerBass(-18.5f, 0.05f));
        var piano = Add(Players.Piano(-22f, -0.3f));
        var organ = Add(Players.Organ(-25f, "888600000", pan: 0.35f));
        var reed = Add(Players.Reed());
        var guitar = Add(Players.SoloGuitar(-18f, 0.15f, 5f));
        var hand = Hand("D4");
        var low = Hand("G3", 3);

        Passage Round(string name, string cymbal)
        {
            var part = Next(name, Twelve);
            bass.Bass(part, "1___3___5___6___ 8___6___5___a___", 0.86f);
            piano.Comp(part, "--x_--x_--x_--x_", hand, 0.65f, 0.005);
            kit.Play(part, $"k:X-------X-----x- s:----X-------X--- {cymbal}:x-o-x-o-x-o-x-o-", "s:x-x-X-X-");
            return part;
        }

        reed.Tune(Round("complaint", "h"), Complaint, 0.78f, octave: -1);
        var answer = Round("answer", "d");
        organ.Hold(answer, low, 0.7f);
        guitar.Tune(
            answer,
            "d'4 _b g3 | _b g e g2 z3 | d' =f' g'4 d'2 | c' _b g2 z4 | g'3 e' c'2 _b2 | c' _b g e g4 | z g b d' =f'2 d'2 | e'3 d' b4 | ^c'2 e'2 a4 | c' a f d c'4 | b g d2 e2 g2 | g4 a4 |",
            0.88f,
            octave: -1
        );
        var last = Round("once more", "d");
        organ.Hold(last, low, 0.85f);
        reed.Tune(last, Complaint, 0.9f, octave: -1);
        var end = Next("end", "Ab9 G9 | G9");
        organ.Hold(end, low, 0.8f);
        bass.Bass(end, "1_______1_______ ----------------");
        // Start counts in beats. Ab9 and G9 share the first bar, two beats each, so + 2 lands on
        // the change to G9, together with the bass's second root.
        kit.Strike(end.Start + 2, "kx");
    }
}
