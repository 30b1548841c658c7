/*
 * Scores a country rock song in A for kit, upright bass, guitars, piano, organ and voices. Two
 * local functions write the backing: Ride for the verses and the solo, Refrain for the choruses.
 * Compose takes a section from Next, passes it to one of them and adds whatever else that section
 * needs. Refrain also brings the sung tune, whereas Ride leaves the tune to the caller. The
 * strings Song and Third are sung together and have to stay aligned.
 */
using Movaria.SoundTool.Music.Arranging;

namespace Movaria.SoundTool.Music.Songs.Gravel;

/// <summary>Country roads with the radio on: wooden guitars, an honest piano, everybody sings the chorus.</summary>
public sealed class HalfATank() : BandSong("Half a Tank", "A", 106)
{
    private const string Verse = "A | D/A | A | E | F#m | D | A E | A";
    private const string Chorus = "D | A | G | D | D | A/C# | E | E7";
    private const string Song = "f4 a3 f | e4 c4 | d4 =g3 d | f6 z2 | f4 a3 f | e3 c a4 | b4 g4 | e2 f2 g4 |";
    /// <summary>
    /// The lower voice to Song, note for note in the same rhythm. It lies mostly a third below, but
    /// drops to a fourth where the chord asks for it: in bar 3 the G natural over the G chord gets
    /// a D. A new length in one string needs the same in the other.
    /// </summary>
    private const string Third = "d4 f3 d | c4 A4 | B4 d3 B | d6 z2 | d4 f3 d | c3 A e4 | g4 e4 | B2 d2 e4 |";

    protected override Tonality Tonality => Tonality.Rock;
    protected override double SlowingBeats => 6;
    protected override float RoomSeconds => 1.6f;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Studio);
        var bass = Add(Players.UprightBass(-18.5f));
        var strummed = Add(Players.AcousticGuitar(-21.5f));
        var picked = Add(Players.CleanGuitar(-23f, 0.5f, 1.5f));
        var piano = Add(Players.Piano(-23f, -0.3f));
        var slide = Add(Players.SoloGuitar(-18.5f, 0.1f, 3.5f));
        var voices = Add(Players.Voices(-18.5f, 0.15f));
        var organ = Add(Players.Organ(-26f, "886000000", pan: 0.3f));
        var open = Hand("A3", 6);
        var hand = Hand("E4", 3);
        var low = Hand("A3", 3);
        const string strum = "X-x-xox-x-xox-xo";
        // The capital X steps of the snare fall on the off-beats, at 0.5, 1.5, 2.5 and 3.5 beats,
        // between the quarters.
        const string train = "k:X-------X------- s:ogXgogXgogXgogXx";

        var intro = Next("intro", "A | G | D | A");
        strummed.Comp(intro, strum, open, 0.75f, 0.009);
        slide.Tune(intro, "z2 c e a4 | =g3 d B4 | f3 e d2 f2 | e6 z2 |", 0.65f, push: true);
        kit.Play(intro.Part(2, 2), "b:----x-------x---", "s:--xxXX");

        // Strength reaches only the bass; the guitar stays at 0.78, so the growth from 0.85 to 0.9
        // across the song comes from the bass and the added players.
        void Ride(Passage part, float strength, string fill)
        {
            strummed.Comp(part, strum, open, 0.78f, 0.009);
            bass.Bass(part, "1___----5___--a_", strength);
            kit.Play(part, train, fill);
        }

        var verse = Next("verse", Verse);
        Ride(verse, 0.85f, Fills.Short);
        slide.Tune(verse, "c3 e c2 A2 | A4 F4 | c3 e a2 e2 | g4 e4 | a3 g f2 e2 | f4 d4 | c2 B2 G2 B2 | A6 z2 |", 0.75f, push: true);
        piano.Comp(verse.Part(4, 4), "----x-x-----x-x-", hand, 0.7f, 0.004);

        var chorus = Next("chorus", Chorus);
        Refrain(chorus, Fills.Snare, high: false);

        var second = Next("verse 2", Verse);
        Ride(second, 0.88f, Fills.Toms);
        // The voices take over the slide guitar's tune from the first verse, so a change to the
        // melody belongs in both strings.
        voices.Tune(second, "c3 e c2 A2 | A4 F4 | c3 e a2 e2 | g4 e4 | a3 g f2 e2 | f4 d4 | c2 B2 G2 B2 | A6 z2 |", 0.75f, push: true);
        picked.Tune(second, "z8 | z4 f a d'2 | z8 | z4 g b e'2 | z8 | z4 f a d'2 | z8 | z4 e c A2 |", 0.75f);
        piano.Comp(second, "----x-x-----x-x-", hand, 0.7f, 0.004);

        var solo = Next("solo", "F#m | D | A | E | F#m | D | Bm7 | E7sus4");
        Ride(solo, 0.9f, Fills.Roll);
        organ.Hold(solo, low, 0.8f);
        slide.Tune(
            solo,
            "c'3 a f2 a2 | f3 e d4 | e3 a c'2 e'2 | b6 z2 | c'3 a f2 c'2 | d'3 a f4 | d'2 b2 f2 a2 | b4 e4 |",
            0.88f,
            octave: -1,
            push: true
        );

        var last = Next("last chorus", Chorus);
        Refrain(last, Fills.Toms, high: true);

        var end = Next("end", "D | A/C# | Bm7 E7 | A | %");
        // One group for each of the five bars. The third strikes twice because Bm7 and E7 share
        // that bar, and the last is silent so the final chord is not struck again.
        strummed.Comp(end, "X-x-xox-x-xox-xo X-x-xox-x-xox-xo X_______X_______ X_______________ ----------------", open, 0.75f, 0.012);
        bass.Bass(end, "1_______5_______ 1_______5_______ 1_______________ 1_______________ ----------------", 0.85f);
        voices.Tune(end, "f4 a3 f | e3 c a4 | d4 g4 | a8 | >2 z6 |", 0.85f, octave: -1, push: true);
        voices.Tune(end, "d4 f3 d | c3 A e4 | B4 d4 | c8 | >2 z6 |", 0.65f, octave: -1, push: true);
        piano.Comp(end.Part(3, 2), "x_______________ ----------------", open, 0.65f, 0.03);
        kit.Play(end.Part(0, 2), train);
        // Twelve beats are three bars of four, so the strike meets the final A. The drum pattern
        // stops after two bars, leaving the third without drums.
        kit.Strike(end.Start + 12, "kx", 'o');

        // Declared below its callers, which C# allows, but the tracks and hands it captures must
        // be assigned before the first call.
        void Refrain(Passage part, string fill, bool high)
        {
            strummed.Comp(part, strum, open, 0.85f, 0.009);
            bass.Bass(part, "1___--1_5___--a_", 0.9f);
            organ.Hold(part, low, 0.8f);
            piano.Comp(part, "x___x_x___x_x_x_", hand, 0.7f, 0.004);
            voices.Tune(part, Song, 0.9f, octave: -1, push: true);
            voices.Tune(part, Third, 0.7f, octave: -1, push: true);
            // Adds the tune again without octave: -1, an octave above the other two voices and
            // softer than the lead.
            if (high)
                voices.Tune(part, Song, 0.6f, push: true);
            picked.Tune(part, "z8 | z4 e'2 c'2 | z8 | z4 d'2 a2 | z8 | z8 | z4 e'2 b2 | z8 |", 0.75f);
            kit.Play(part, "k:X-----X-X-----X- s:----X-------X--- h:x-x-x-x-x-x-x-x- b:----x-------x---", fill, crash: true);
        }
    }
}
