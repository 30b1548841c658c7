/*
 * Scores a shuffled blues in E from rounds of twelve bars. The local function Band writes guitar,
 * bass and drums for a passage, and Compose adds solo guitar, organ and piano over it. Band takes
 * a ready passage rather than a name, so it can also serve a slice of a round. The guitar figure
 * comes from Boogie, which computes its notes from the chords instead of reading a pattern.
 */
using Movaria.SoundTool.Music.Arranging;

namespace Movaria.SoundTool.Music.Songs.Gravel;

/// <summary>A shuffle in twelve bars: the guitar asks, the organ has an opinion.</summary>
public sealed class DustOnTheMirror() : BandSong("Dust on the Mirror", "E", 122)
{
    private const string Round = "E7 | A7 | E7 | % | A7 | % | E7 | % | B7 | A7 | E7 | B7";
    /// <summary>
    /// The rests in bars 2, 4, 8 and 12 leave room for the organ, whose line in the head and the
    /// last round plays in just those bars. Moving a phrase here means moving its answer in both
    /// places.
    /// </summary>
    private const string Question =
        "z2 B =d e2 =d B | A4 z4 | z2 B =d e2 =g e | e4 z4 | z2 e =g a2 =g e | =d2 c2 A4 | z2 B =d e2 =d B | G4 z4 | f3 f d2 B2 | e3 =g e2 c2 | B2 =d2 e4 | z8 |";

    protected override Tonality Tonality => Tonality.Rock;
    protected override double Swing => 0.3;
    protected override double SwingStep => 0.5;
    protected override float RoomSeconds => 1.3f;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Garage);
        var bass = Add(Players.PickBass(-18.5f));
        var rhythm = Add(Players.DrivenGuitars(-21.5f, 5f, 0f, -0.55f));
        var organ = Add(Players.Organ(-21.5f, "888800000", fast: true, pan: 0.45f));
        var solo = Add(Players.SoloGuitar(-17.5f, 0.05f, 6f));
        var piano = Add(Players.Piano(-24f, 0.5f, 0.1f));
        var hand = Hand("E4", 3);
        const string shuffle = "k:X-----x-X-----x- s:----X-------X--- h:x-x-x-x-x-x-x-x-";

        void Band(Passage part, string fill)
        {
            Boogie(rhythm, part);
            // A pattern of two bars, so a twelve-bar round takes it six times; an odd number of
            // bars would cut it halfway.
            bass.Bass(part, "1_1_3_3_5_5_6_6_ 8_8_7_7_5_5_3_a_", 0.88f);
            kit.Play(part, shuffle, fill, crash: true);
        }

        var intro = Next("intro", "E7 | % | B7 | %");
        Boogie(rhythm, intro);
        kit.Play(intro.Part(2, 2), "h:x---x---x---x--- k:X-------X-------", Fills.Snare);
        solo.Tune(intro.Part(2, 2), "z8 | z2 f a =d'2 b2 |", 0.7f, octave: -1);

        var head = Next("head", Round);
        Band(head, Fills.Short);
        solo.Tune(head, Question, 0.85f);
        organ.Tune(head, "z8 | z4 A c e2 | z8 | z4 E G B2 | z8 | z8 | z8 | z4 B G E2 | z8 | z8 | z8 | z2 F A B4 |", 0.8f);

        var second = Next("second round", Round);
        Band(second, Fills.Stop);
        organ.Comp(second, "------x-----x--- ------x-x---x---", hand, 0.8f);
        solo.Tune(
            second,
            "e2 =g a b2 a =g | e2 c2 A4 | e2 =g a b2 =d' b | =d'2 b2 e4 | a2 =g e a2 =c' a | e'3 c' a4 | b2 a =g e2 =d2 | B2 G2 E4 | d'3 b f2 a2 | c'3 a e2 =g2 | =g2 e =d B2 G2 | z4 f2 a2 |",
            0.9f,
            octave: -1
        );

        var stops = Next("stops", Round); // the band plays only the first beat, the soloist has the rest of the bar
        rhythm.Comp(stops.Part(0, 4), "X-X-------------", Hand("E3", 2), 0.95f);
        bass.Bass(stops.Part(0, 4), "1-1-------------", 0.95f);
        kit.Play(stops.Part(0, 4), "k:X-X------------- s:X-X------------- h:----x---x---x---", Fills.Toms);
        solo.Tune(stops.Part(0, 4), "z2 e' =d' b =g e2 | z2 e =g a ^a b2 | z2 =d' b a =g e =d | B2 =d2 e4 |", 0.9f, octave: -1);
        // The first four bars were stops, so the full band gets only the remaining eight, starting
        // at the A7 of bar 5.
        Band(stops.Part(4, 8), Fills.LongToms);
        solo.Tune(
            stops.Part(4, 8),
            "e'3 c' a2 e2 | =g2 a2 e'4 | =d'3 b =g2 e2 | b4 G4 | f'3 d' b2 a2 | e'3 c' a2 =g2 | e2 =g2 b4 | a2 f2 d4 |",
            0.93f,
            octave: -1
        );
        piano.Comp(stops.Part(4, 8), "x-x-x-x-x-x-x-x-", hand, 0.75f);

        var last = Next("last round", Round);
        Band(last, Fills.Snare);
        solo.Tune(last, Question, 0.92f);
        piano.Comp(last, "x-x-x-x-x-x-x-x-", hand, 0.75f);
        organ.Tune(last, "z8 | z4 A c e2 | z8 | z4 E G B2 | z8 | z8 | z8 | z4 B G E2 | z8 | z8 | z8 | z2 F A B4 |", 0.85f);

        var end = Next("end", "E7 | B7 | E7 | %");
        // The lengths are in beats and add up to 4 + 4 + 4, which puts the low E on beat 8,
        // together with the drum strike below. The fourth bar stays empty.
        bass.Line(end.Start, "E2:1 D2:1 C#2:1 C2:1 B1:1 -:1 B1:0.5 C2:0.5 B1:1 E1:4", 0.95f);
        rhythm.Comp(end, "X___X___X___X___ X-------X-x-X--- X_______________ ----------------", Hand("E3", 3), 0.9f);
        solo.Tune(end, "e'2 =d'2 c'2 =c'2 | b4 =d'2 b2 | e8 | >4 z4 |", 0.92f, octave: -1);
        kit.Play(end.Part(0, 2), shuffle, Fills.Toms);
        kit.Strike(end.Start + 8, "ksx");
        organ.Comp(end.Part(2, 2), "X_______________ ----------------", hand, 0.9f);
    }

    /// <summary>Two strings in eighths, the upper one walking fifth, sixth, seventh and back: the left foot of every bar band.</summary>
    private static void Boogie(Track guitar, Passage part)
    {
        // Semitones above the root, one entry for each eighth of a bar: 7 is the fifth, 9 the
        // sixth, 10 the minor seventh.
        int[] upper = [7, 7, 9, 9, 10, 10, 9, 9];
        // Eight eighths a bar assumes four beats to the bar, and keeps i % 8 at 0 on each barline.
        for (int i = 0; i < part.Bars * 8; i++)
        {
            double beat = part.Start + i * 0.5;
            // Folds the root into the octave from 40 to 51, with 40 as E2 in MIDI numbers.
            // Counting from C, E is 4 and gives 40, A is 9 and gives 45, while D sharp is 3 and
            // wraps up to 51. Adding 12 before the remainder keeps it from going negative for
            // roots 0 to 3.
            int root = 40 + (part.ChordAt(beat).Root - 4 + 12) % 12;
            float velocity = i % 2 == 0 ? 0.9f : 0.6f;
            // At 0.4 beats the note ends before the next one starts, half a beat later.
            guitar.Note(beat, root, 0.4, velocity);
            guitar.Note(beat, root + upper[i % 8], 0.4, velocity);
        }
    }
}
