/*
 * Builds a funk tune by alternating a two-bar vamp with a four-bar chorus progression, each
 * stretched by the times argument of Next. The local Band function writes the shared rhythm
 * section into a passage, and Compose then lays reed and brass melodies on top. Intro, break and
 * ending skip Band and set their own parts. Passages follow one another in the order Next is
 * called, so moving a block moves that section of the song.
 */
using Movaria.SoundTool.Music.Arranging;

namespace Movaria.SoundTool.Music.Songs.Velvet;

/// <summary>Two chords and a bass that says everything; horns only speak when it is their turn.</summary>
public sealed class ButterOnTheBassline() : BandSong("Butter on the Bassline", "Em", 104)
{
    private const string Vamp = "Em9 | A13";
    private const string Chorus = "Cmaj9 | Bm7 | Am9 | B7#9";
    private const string Walk = "1--.8-.7--5-7-1. 1--.8-.7--5-4-5-";
    private const string Song = "b3 g e2 g2 | a3 f d4 | g3 e c2 e2 | f2 ^d2 B4 | b3 g e2 g2 | d'4 a4 | c'3 b g2 e2 | f2 a2 b4 |";

    /// <summary>
    /// Moves in the same note lengths as Song but lies below it throughout, so a rhythm changed in
    /// one must be changed in the other. The ^d in bars four and eight is the major third of B7#9,
    /// while the plain d in bar two belongs to Bm7.
    /// </summary>
    private const string Second = "g3 e c2 e2 | f3 d B4 | e3 c A2 c2 | ^d2 B2 A4 | g3 e c2 e2 | b4 f4 | a3 g e2 c2 | ^d2 f2 f4 |";

    protected override double Swing => 0.12;
    protected override float RoomSeconds => 1.3f;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Studio);
        var bass = Add(Players.SlapBass(-18f));
        var clavichord = Add(Players.Clavichord(-23.5f));
        var guitar = Add(Players.FunkGuitar(-25f));
        var keys = Add(Players.ElectricPiano(-24f, 0.2f));
        var reed = Add(Players.Reed(-18.5f));
        var brass = Add(Players.Brass(-20f));
        var hand = Hand("D4");
        var frets = Hand("A4", 3);
        var horns = Hand("G4", 3);
        const string beat = "k:X--x--x---x-x--- s:----X--g-g--X--g h:x-xoxoxox-xoxox- o:--------------x-";
        const string scratch = "--g-x-gx--g-X-g-";
        const string clav = "x-xg--x-gx-x--xg";

        var intro = Next("intro", Vamp, times: 2);
        bass.Bass(intro, Walk);
        kit.Play(intro.Part(0, 2), "k:X--------------- h:x---x---x---x---");
        kit.Play(intro.Part(2, 2), beat, Fills.Short);
        clavichord.Comp(intro.Part(2, 2), clav, frets, 0.8f);

        // The chorus flag picks the bass, keys and percussion patterns and also the crash. The
        // percussion text is glued onto beat, so it has to begin with a space or its first lane
        // would run into the last lane of beat.
        void Band(Passage part, bool chorus, string fill)
        {
            bass.Bass(part, chorus ? "1--1--8-.-7-5-a-" : Walk, 0.88f);
            clavichord.Comp(part, clav, frets, 0.8f);
            guitar.Comp(part, scratch, frets, 0.9f);
            keys.Comp(part, chorus ? "X_____x_--x_--o_" : "------x___------", hand, 0.7f, 0.006);
            kit.Play(
                part,
                beat + (chorus ? " b:--x---x---x---x- n:---x--x---xx---- u:x---------------" : " n:--x---x----x-x-- u:x-------x-------"),
                fill,
                crash: chorus
            );
        }

        var verse = Next("verse", Vamp, times: 4);
        Band(verse, chorus: false, Fills.Snare);
        reed.Tune(
            verse,
            "z e g a b2 a g | e4 z4 | z e g a b2 d' b | a3 f z4 | z b d' b a2 g2 | f3 e ^c2 e2 | g2 e d B2 A B | ^c4 e4 |",
            0.78f,
            octave: -1
        );
        // Part takes a zero-based bar and a bar count, so these stabs land in bars two and four.
        // They sit on steps 8 and 11, inside the z4 that ends the reed phrase in both bars; bars
        // six and eight have no such rest and get no stab.
        brass.Comp(verse.Part(1, 1), "--------x--X----", horns, 0.7f);
        brass.Comp(verse.Part(3, 1), "--------x--X----", horns, 0.7f);

        var chorus = Next("chorus", Chorus, times: 2);
        Band(chorus, chorus: true, Fills.Stop);
        brass.Tune(chorus, Song, 0.85f);
        brass.Tune(chorus, Second, 0.72f);

        var pause = Next("break", Vamp, times: 4);
        bass.Bass(pause, "1-.8-.1-7-.5-4.a 1-.8-.1---------", 0.95f);
        kit.Play(
            pause,
            "k:X-----x---x----- s:----X--g-g--X--g n:x-x--x-xx--x-x-- u:--x-x-----x---x- p:-x-x--x--x--x-xx w:x---x---x---x---",
            Fills.LongToms
        );
        guitar.Comp(pause.Part(4, 4), scratch, frets, 0.9f);
        // The bass figure plays its last note on step 6 of its second bar, which leaves steps 12
        // and 14 open for these two hits.
        brass.Comp(pause, "---------------- ------------X-X-", horns, 0.85f);
        reed.Tune(pause.Part(4, 4), "z4 b2 a g | e ^c e4 z2 | z2 d' b a g e g | f4 e4 |", 0.8f, octave: -1);

        var verse2 = Next("verse 2", Vamp, times: 2);
        Band(verse2, chorus: false, Fills.Toms);
        reed.Tune(verse2, "z e g a b2 d' b | e'4 z4 | z b d' b a2 g e | ^c2 e2 a4 |", 0.85f, octave: -1);
        brass.Comp(verse2.Part(1, 1), "--------x--X----", horns, 0.75f);

        var last = Next("last chorus", Chorus, times: 2);
        Band(last, chorus: true, Fills.Stop);
        brass.Tune(last, Song, 0.9f);
        brass.Tune(last, Second, 0.76f);
        // The part begins at bar three, so its second bar is bar four of the chorus. That is why
        // ^d' appears there and in bar eight, both B7#9, while bar six over Bm7 keeps a plain d'.
        reed.Tune(last.Part(2, 6), "z8 | z2 ^d' f' b4 | z8 | z4 f' e' d' b | z8 | z4 b ^d' f'2 |", 0.75f, octave: -1);

        var end = Next("end", "Em9 | A13 | Em9");
        // Line takes a start and lengths in beats instead of a passage and steps. The first two
        // bars add up to four beats each and the final E1 lasts two, so the line stops halfway
        // through bar three.
        bass.Line(
            end.Start,
            "E1:0.75 E2:0.25 D2:0.5 E2:0.5 B1:0.5 D2:0.5 E1:1 A1:0.75 A2:0.25 G2:0.5 F#2:0.5 E2:0.5 D2:0.5 B1:0.5 D2:0.5 E1:2",
            0.95f
        );
        clavichord.Comp(end.Part(0, 2), clav, frets, 0.8f);
        kit.Play(end.Part(0, 2), beat, "s:x--x--XX k:X--X--X-", crash: true);
        brass.Comp(end, "---------------- --------X--X--X- X_____----------", horns, 0.95f);
        keys.Comp(end.Part(2, 1), "X______________-", hand, 0.75f, 0.01);
        // Eight beats are two bars of four, so this hit meets the final chord just after the drum
        // pattern of the first two bars has ended.
        kit.Strike(end.Start + 8, "ksx");
    }
}
