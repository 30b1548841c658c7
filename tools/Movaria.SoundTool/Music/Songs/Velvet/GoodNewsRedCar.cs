/*
 * Assembles a song with two verses, a chorus, a solo and a doubled last chorus that sounds a
 * semitone higher. The local Band function supplies bass, piano, guitar and drums for these
 * sections, while intro and ending are written out separately. Melodies shared between sections
 * are kept as constants with one bar per chord, so a change to Chorus has to be carried into Song
 * and Choir as well.
 */
using Movaria.SoundTool.Music.Arranging;
using Movaria.SoundTool.Music.Instruments;

namespace Movaria.SoundTool.Music.Songs.Velvet;

/// <summary>Tambourine on every beat, a bass that sings along, and a last chorus half a tone higher.</summary>
public sealed class GoodNewsRedCar() : BandSong("Good News, Red Car", "F", 128)
{
    private const string Verse = "F | % | Am7 | % | Bb | Gm7 | C9sus4 | C7";
    private const string Chorus = "F | A7 | Dm | F7 | Bb | Bbm6 | F/C | C7";
    /// <summary>
    /// The closing bar line is needed because the last chorus joins this text to itself; without it
    /// the last bar would run into the first. Altered notes follow the chords: ^c is the third of
    /// A7, _e the seventh of F7 and _d the minor third of Bbm6.
    /// </summary>
    private const string Song = "a3 a g2 f2 | e3 e ^c2 e2 | f3 f e2 d2 | _e4 c4 | d3 f d2 B2 | _d3 f _d2 B2 | c2 f2 a2 f2 | g4 e4 |";
    /// <summary>
    /// One long note per chord: up in semitones from c to _e, then back down through d, _d and c.
    /// The closing B is B flat in this key, the seventh of C7. A changed chord needs its note here
    /// checked.
    /// </summary>
    private const string Choir = "c8 | ^c8 | d8 | _e8 | d8 | _d8 | c8 | B8 |";

    protected override float RoomSeconds => 1.6f;
    protected override float DrumRoomSeconds => 0.6f;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Studio);
        var bass = Add(Players.FingerBass(-18f, 0.08f));
        var piano = Add(Players.Piano(-23f, -0.25f, 0.1f));
        var guitar = Add(Players.CleanGuitar(-25f, 0.5f, 1.6f));
        var voices = Add(Players.Voices(-18.5f, 0f, 0f, 0.25f));
        var choir = Add(Players.Voices(-23.5f, 0.5f, 0f, 0.8f));
        var strings = Add(Players.Strings(-24f, 0.1f));
        var reed = Add(Players.Reed(-19f, 0.2f));
        var bells = Add(Players.Mallet("vibraphone", Keys.Vibraphone, -26f, -0.4f));
        var hand = Hand("C4");
        var chop = Hand("F4", 3);
        var bow = Hand("A4", 3);
        const string stomp = "k:X---X-x-X---X-x- s:X---X---X---X--- b:x---x---x---x--- h:x-x-x-x-x-x-x-x-";
        const string beat = "k:X--x--x-X--x--x- s:----X-------X-g- b:----X-------X--- h:x-x-x-x-x-x-x-x-";

        // The chorus flag swaps the drum pattern and turns on the crash, while bass, piano and
        // guitar stay the same. The solo passes false and so gets the verse groove.
        void Band(Passage part, bool chorus, string fill)
        {
            bass.Bass(part, "1--1--5-8-7-5-a- 1--1--3-5-6-5-a-", 0.9f);
            piano.Comp(part, "x-x-x-x-x-x-x-x-", hand, 0.68f);
            guitar.Comp(part, "----X-------X---", chop, 0.85f, 0.003);
            kit.Play(part, chorus ? stomp : beat, fill, crash: chorus);
        }

        var intro = Next("intro", "F | % | Bb | C7");
        // Each bar is spelled out in beats. The first is 1.5 + 0.5 + 0.5 + 0.5 + 1 = 4, and the
        // four bars fill the intro's sixteen beats exactly.
        bass.Line(
            intro.Start,
            "F1:1.5 A1:0.5 C2:0.5 D2:0.5 F2:1 F1:1.5 A1:0.5 C2:0.5 D2:0.5 F2:1 Bb1:1.5 D2:0.5 F2:0.5 G2:0.5 F2:1 C2:1 Bb1:1 G1:1 E1:1",
            0.9f
        );
        kit.Play(intro, "s:X---X---X---X--- b:x---x---x---x---", Fills.Toms);
        bells.Tune(intro.Part(2, 2), "z4 d'2 f'2 | e'4 g'4 |", 0.6f);

        var verse = Next("verse", Verse);
        Band(verse, chorus: false, Fills.Snare);
        voices.Tune(verse, "c3 d c2 A2 | F6 z2 | c3 d e2 c2 | A6 z2 | d3 c B2 d2 | f3 d B4 | c4 d4 | e4 c4 |", 0.78f, push: true);
        bells.Tune(verse, "z8 | z4 a c' f'2 | z8 | z4 c' e' a'2 | z8 | z8 | z8 | z8 |", 0.6f);

        var chorus = Next("chorus", Chorus);
        Band(chorus, chorus: true, Fills.Short);
        voices.Tune(chorus, Song, 0.88f);
        voices.Tune(chorus, Song, 0.55f, octave: -1);
        choir.Tune(chorus, Choir, 0.75f);
        strings.Hold(chorus, bow, 0.7f);

        var verse2 = Next("verse 2", Verse);
        Band(verse2, chorus: false, Fills.Stop);
        voices.Tune(verse2, "c3 d c2 A2 | F6 z2 | c3 d e2 g2 | e6 z2 | d3 c B2 d2 | f3 g b4 | a4 g4 | e4 g4 |", 0.82f, push: true);
        choir.Tune(verse2, "z8 | z4 A2 c2 | z8 | z4 c2 e2 | d8 | d8 | c8 | B8 |", 0.7f, push: true);

        var solo = Next("solo", "Dm | Gm7 | C7 | F | Dm | Gm7 | C7 | %");
        Band(solo, chorus: false, Fills.Roll);
        reed.Tune(
            solo,
            "z2 d f a2 f d | b3 a g2 d2 | z2 =e g b2 g e | a4 f4 | d'3 c' a2 f2 | b3 d' b2 g2 | c'2 b g e4 | g2 b2 c'4 |",
            0.85f,
            octave: -1
        );

        // Eight chords played twice give sixteen bars, hence the doubled melody texts below.
        // Chords and tunes are still written in F, and raise moves them up by one semitone.
        var last = Next("last chorus", Chorus, times: 2, raise: 1);
        Band(last, chorus: true, Fills.Toms);
        voices.Tune(last, Song + Song, 0.93f);
        voices.Tune(last, Song + Song, 0.6f, octave: -1);
        choir.Tune(last, Choir + Choir, 0.85f);
        strings.Hold(last, bow, 0.8f);
        reed.Tune(
            last.Part(8, 8),
            "z4 c'2 a2 | z4 ^c'2 e'2 | z4 d'2 a2 | z4 c'2 _e'2 | z4 f'2 d'2 | z4 f'2 _d'2 | z8 | z4 b2 g2 |",
            0.7f,
            octave: -1
        );

        var end = Next("end", "F | Bb | F | %", raise: 1);
        // These pitches are absolute, so the raise has to be written in by hand: F# and B here
        // stand under the F and Bb of the chord text. Changing raise means rewriting this line,
        // but not the tune below it.
        bass.Line(end.Start, "F#1:1.5 A#1:0.5 C#2:0.5 D#2:0.5 F#2:1 B1:1.5 D#2:0.5 F#2:0.5 G#2:0.5 A#2:1 F#1:3", 0.92f);
        voices.Tune(end, "a3 a g2 f2 | d2 f6 | f8 | >2 z6 |", 0.9f);
        piano.Comp(end, "x-x-x-x-x-x-x-x- x-x-x-x-x-x-x-x- X_______________ ----------------", hand, 0.7f);
        strings.Hold(end.Part(0, 3), bow, 0.8f);
        kit.Play(end.Part(0, 2), stomp, Fills.Toms);
        kit.Strike(end.Start + 8, "ksxb");
    }
}
