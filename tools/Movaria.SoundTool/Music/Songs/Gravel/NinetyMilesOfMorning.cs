/*
 * Scores a slow rock ballad in C that builds by adding players. Piano and voices begin alone, the
 * verse comes round again with organ, bass and drums, and the choruses go through Sunrise. That
 * local function writes the full backing but no melody, so each chorus lays its own lines over it.
 * The ending thins out again to piano, organ, bass and voices.
 */
using Movaria.SoundTool.Music.Arranging;

namespace Movaria.SoundTool.Music.Songs.Gravel;

/// <summary>Starts alone at the piano while the bass line climbs down the stairs; ends with the sun in the windscreen.</summary>
public sealed class NinetyMilesOfMorning() : BandSong("Ninety Miles of Morning", "C", 78)
{
    /// <summary>
    /// The note after a slash is the bass, which steps down by semitones through C, B, Bb, A, Ab
    /// and G, then goes to F and back to G. Dropping the slashes would break that descent.
    /// </summary>
    private const string Verse = "C | G/B | Bb | F/A | Ab | Eb/G | F | G7sus4 G";
    private const string Chorus = "F | C/E | Dm7 | C | Ab | Bb | C | %";
    /// <summary>
    /// The key of C has no flats, so the E flat over Ab and the B flat over Eb/G carry their own
    /// signs.
    /// </summary>
    private const string Tune = "e4 g2 e2 | d6 z2 | d4 f2 d2 | c6 z2 | c4 _e2 c2 | _B6 z2 | A2 c2 f4 | c4 B4 |";
    private const string Song = "a4 c'2 a2 | g4 e4 | f4 a2 f2 | e4 g4 | _a4 c'2 _e'2 | d'4 f4 | e8 | z8 |";

    protected override Tonality Tonality => Tonality.Rock;
    protected override double SlowingBeats => 6;
    protected override float RoomSeconds => 2.6f;
    protected override float DrumRoomSeconds => 0.8f;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Garage);
        var bass = Add(Players.FingerBass(-18.5f, 0.08f));
        var piano = Add(Players.Piano(-20f, 0f, 0.2f));
        var organ = Add(Players.Organ(-24f, "888600000", pan: -0.3f));
        var wall = Add(Players.DrivenGuitars(-20f, 8f));
        var solo = Add(Players.SoloGuitar(-17.5f, 0f, 9f));
        var voices = Add(Players.Voices(-18f, 0.5f));
        var strings = Add(Players.Strings(-22.5f));
        var hand = Hand("E4");
        var low = Hand("G3", 3);
        var power = Hand("C3", 2);
        var bow = Hand("G4", 3);
        const string slow = "k:X-----x-X------- s:----X-------X--- h:x-x-x-x-x-x-x-x-";

        var first = Next("alone", Verse);
        piano.Comp(first, "x___x___x___x___", hand, 0.55f, 0.006);
        // The piano supplies its own low notes here, since the bass track does not enter until the
        // next section.
        piano.Bass(first, "1_______________", 0.5f, "E2");
        voices.Tune(first, Tune, 0.7f, octave: -1);

        var verse = Next("verse", Verse);
        piano.Comp(verse, "x___x___x___x_o_", hand, 0.65f, 0.006);
        organ.Hold(verse, low, 0.6f);
        bass.Bass(verse, "1_____1_1___5_1_", 0.82f);
        voices.Tune(verse, "e4 g2 e2 | d2 g6 | d4 f2 _b2 | a2 f6 | c4 _e2 _a2 | g2 _e6 | f2 a2 c'4 | c'4 b4 |", 0.8f, octave: -1);
        kit.Play(verse, slow, Fills.Toms);

        void Sunrise(Passage part, string fill)
        {
            piano.Comp(part, "X___x___x___x___", hand, 0.75f, 0.004);
            organ.Hold(part, low, 0.85f);
            wall.Comp(part, "X_______X_______", power, 0.85f);
            strings.Hold(part, bow, 0.85f);
            bass.Bass(part, "1___--1_1___5_8_", 0.9f);
            kit.Play(part, "k:X-----x-X-x----- s:----X-------X--- o:x---x---x---x--- b:--x---x---x---x-", fill, crash: true);
        }

        var chorus = Next("chorus", Chorus);
        Sunrise(chorus, Fills.LongToms);
        solo.Tune(chorus, Song, 0.88f, octave: -1);
        // Song holds one note in bar 7 and rests in bar 8; the voices enter halfway through bar 7
        // to fill that gap.
        voices.Tune(chorus.Part(6, 2), "z4 g2 c'2 | e'4 d'2 c'2 |", 0.75f, octave: -1);

        var last = Next("last chorus", Chorus);
        Sunrise(last, Fills.Snare);
        solo.Tune(
            last,
            "c'3 a f2 c'2 | e'3 d' c'2 g2 | a3 f d2 a2 | g2 c'2 e'4 | _e'3 c' _a2 c'2 | f'3 d' _b2 d'2 | g'6 e'2 | c'4 g4 |",
            0.93f,
            octave: -1
        );
        // One long note a bar, taken from the chord beneath it, such as C over F and D over Bb,
        // which leaves the movement to the solo guitar.
        voices.Tune(last, "c8 | c8 | A8 | G8 | c8 | d8 | e8 | >4 z4 |", 0.9f);

        var end = Next("end", "F | Fm6 | C | %");
        piano.Comp(end, "x___x___x___x___ x___x___x___x___ x_______________ ----------------", hand, 0.55f, 0.012);
        organ.Hold(end, low, 0.5f);
        bass.Bass(end, "1_______________ 1_______________ 1_______________ ----------------", 0.75f);
        // The A falls to A flat exactly where F turns to Fm6, so this tune and the chords have to
        // change together.
        voices.Tune(end, "a4 f4 | _a4 f4 | e8 | >4 z4 |", 0.65f, octave: -1);
        // The only drum hit of the ending: no pattern is played under it.
        kit.Strike(end.Start, "kx", 'x');
    }
}
