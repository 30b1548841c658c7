/*
 * Scores an indie rock song in G around ringing guitar figures. Band writes the loud backing for a
 * passage, and Refrain calls Band and then adds the sung tune with its lower harmony. The verses
 * are written out in Compose with lighter backing, and a quiet section clears the air before the
 * last chorus. The tag uses Band without Refrain, because the lead guitar has the melody there.
 */
using Movaria.SoundTool.Music.Arranging;
using Movaria.SoundTool.Music.Instruments;

namespace Movaria.SoundTool.Music.Songs.Gravel;

/// <summary>Indie for open windows: ringing guitars, and two borrowed chords that turn the chorus homewards.</summary>
public sealed class PaperMaps() : BandSong("Paper Maps", "G", 136)
{
    private const string Verse = "Gadd9 | % | Bm7 | % | Cadd9 | % | Em7 | D";
    private const string Chorus = "C | G/B | Am7 | D | C | G/B | Eb | F";
    /// <summary>
    /// The key of G makes a plain f sharp and a plain b natural, so the B flat over Eb and the F
    /// natural over F need signs. The harmony in Refrain marks its E flat and F natural for the
    /// same reason.
    /// </summary>
    private const string Song = "g4 e2 g2 | g3 f d4 | e4 c2 e2 | f6 z2 | g4 e2 g2 | b4 g4 | _b4 g4 | a4 =f2 a2 |";

    protected override Tonality Tonality => Tonality.Rock;
    protected override float RoomSeconds => 1.8f;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Garage);
        var bass = Add(Players.PickBass(-18.5f, 2f));
        var ringing = Add(Players.CleanGuitar(-21.5f, -0.6f, 2f));
        var strummed = Add(Players.AcousticGuitar(-22f));
        var wall = Add(Players.DrivenGuitars(-22f, 7f));
        var lead = Add(Players.SoloGuitar(-19f, 0.15f, 3f));
        var voices = Add(Players.Voices(-16.5f, 0.1f));
        var bells = Add(Players.Mallet("glockenspiel", Mallets.Glockenspiel, -26f, 0.45f, 0.1f));
        var frets = Hand("D4", 4);
        var open = Hand("A3", 6);
        var power = Hand("G3", 3);
        const string drive = "k:X-----X-X-----x- s:----X-------X--- h:x-x-x-x-x-x-x-x-";
        // Eight plucks spread over sixteen steps, one every half beat.
        const string run = "1-3-4-3-2-4-3-2-";

        void Band(Passage part, string fill)
        {
            wall.Comp(part, "X__x__X_x__x__x_", power, 0.8f, 0.004);
            strummed.Comp(part, "X-x-xox-x-oxx-xo", open, 0.75f, 0.008);
            ringing.Arpeggio(part, run, frets, 0.7f, 0.6);
            bass.Bass(part, "1-1-1-1-1-1-1-a-", 0.9f);
            kit.Play(part, "k:X---X-x-X---X-x- s:----X-------X--- o:x---x---x---x--- b:--x---x---x---x-", fill, crash: true);
        }

        // Strength sets the loudness of the tune and scales the harmony: 0.85 gives about 0.64 for
        // the lower voices.
        void Refrain(Passage part, string fill, float strength)
        {
            Band(part, fill);
            voices.Tune(part, Song, strength, octave: -1, push: true);
            // The test also works as a switch: 0.85 and 0.88 stay below it, and only the last
            // chorus, at 0.92, gets the tune doubled an octave higher. Raising an earlier chorus
            // past 0.9 would bring the doubling in there too.
            if (strength > 0.9f)
                voices.Tune(part, Song, 0.6f, push: true);
            voices.Tune(
                part,
                "e4 c2 e2 | d3 d B4 | c4 A2 c2 | d6 z2 | e4 c2 e2 | g4 d4 | g4 _e4 | =f4 c2 =f2 |",
                strength * 0.75f,
                octave: -1,
                push: true
            );
        }

        var intro = Next("intro", "Gadd9 | % | Cadd9 | %");
        ringing.Arpeggio(intro, run, frets, 0.75f, 0.6);
        strummed.Comp(intro.Part(2, 2), "X-x-xox-x-oxx-xo", open, 0.7f, 0.008);
        kit.Play(intro.Part(2, 2), "k:X---X---X---X---", Fills.Roll);

        var verse = Next("verse", Verse);
        ringing.Arpeggio(verse, run, frets, 0.75f, 0.6);
        strummed.Comp(verse, "X-x-xox-x-oxx-xo", open, 0.7f, 0.008);
        bass.Bass(verse, "1-1-1-1-1-1-1-1-", 0.82f);
        lead.Tune(verse, "d4 B2 d2 | e2 d6 | d4 B2 d2 | f2 d6 | e4 c2 e2 | g4 e4 | g3 f e2 d2 | d4 f4 |", 0.75f, push: true);
        kit.Play(verse, drive, Fills.Toms, crash: true);

        Refrain(Next("chorus", Chorus), Fills.Short, 0.85f);

        var second = Next("verse 2", Verse);
        ringing.Arpeggio(second, run, frets, 0.75f, 0.6);
        strummed.Comp(second, "X-x-xox-x-oxx-xo", open, 0.72f, 0.008);
        bass.Bass(second, "1-1-1-1-1-1-5-a-", 0.84f);
        lead.Tune(second, "d4 B2 d2 | g2 d6 | d4 B2 d2 | a2 f6 | e4 c2 e2 | g4 c'4 | b3 a g2 e2 | f4 a4 |", 0.8f, push: true);
        bells.Tune(second, "z8 | z4 b2 d'2 | z8 | z4 a2 d'2 | z8 | z4 e'2 c'2 | z8 | z8 |", 0.7f);
        kit.Play(second, drive, Fills.Snare);

        Refrain(Next("chorus 2", Chorus), Fills.Stop, 0.88f);

        // Bass and drums stay out for the first four of these eight bars and return with Part(4,
        // 4), so the section builds towards the last chorus.
        var quiet = Next("quiet", "Em7 | % | Cmaj7 | % | G/B | % | Am7 | D7sus4");
        ringing.Arpeggio(quiet, "1---3---4---2---", frets, 0.7f, 1.6);
        bells.Tune(quiet, "b4 g4 | e'6 z2 | b4 g4 | e'4 d'4 | d'4 b4 | g6 z2 | c'4 e'4 | d'4 g'4 |", 0.7f);
        bass.Bass(quiet.Part(4, 4), "1-------1-------", 0.75f);
        kit.Play(quiet.Part(4, 4), "k:X---X---X---X--- t:--x---x---x---x- l:------------x-x-", Fills.Roll);

        Refrain(Next("last chorus", Chorus), Fills.Toms, 0.92f);
        // The last four chords of the chorus once more; Eb and F then climb by whole tones to the
        // G of the ending.
        var tag = Next("tag", "C | G/B | Eb | F");
        Band(tag, Fills.LongToms);
        lead.Tune(tag, "g4 e2 g2 | b4 d'4 | _b4 _e'4 | c'4 a4 |", 0.9f, push: true);

        var end = Next("end", "Gadd9 | %");
        ringing.Comp(end, "X_______________ ----------------", frets, 0.8f, 0.03);
        wall.Comp(end, "X_______________ ----------------", power, 0.75f);
        // Four beats are one bar, so the bass stops halfway through the two-bar ending.
        bass.Note(end.Start, "G1", 4, 0.9f);
        lead.Tune(end, "b8 | >4 z4 |", 0.85f, push: true);
        // The bells wait half a bar, then climb to their last note in the second bar, while the
        // lead holds its B across the barline.
        bells.Tune(end, "z4 d'2 g'2 | b'8 |", 0.6f);
        kit.Strike(end.Start, "kx");
    }
}
