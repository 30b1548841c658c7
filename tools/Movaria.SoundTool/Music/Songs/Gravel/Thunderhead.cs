/*
 * Builds a slow rock song from two blocks that return: PlayRiff stacks guitars, bass and drums on
 * the riff, and Sky does the same for the chorus. Compose appends passages with Next in playing
 * order and hands them to these local functions, which write to the tracks made at the top. The
 * verse, the calm part and the closing ring are written out in place. Riff is four bars long,
 * Chorus and Song eight, and the passages they are laid on have to match.
 */
using Movaria.SoundTool.Music.Arranging;

namespace Movaria.SoundTool.Music.Songs.Gravel;

/// <summary>Heavy and slow: one riff, played by everybody, and a chorus like a break in the clouds.</summary>
public sealed class Thunderhead() : BandSong("Thunderhead", "Dm", 92)
{
    private const string Riff = "D2 z D F2 G F | D2 z D _A2 G F | D2 z D F2 G F | c2 A2 G F D2 |";
    private const string Chorus = "Bb5 | F5 | C5 | D5 | Bb5 | F5 | G5 | A5";
    /// <summary>
    /// The chords in Chorus are bare fifths, so this tune decides their colour: d over Bb5 and e
    /// over C5 are major thirds, f over D5 is a minor one. Changing a chord there means checking
    /// the same bar here.
    /// </summary>
    private const string Song = "d4 f2 d2 | c4 A4 | e4 g2 e2 | f4 d4 | d4 f2 b2 | a4 f4 | g3 f d2 g2 | a4 e4 |";

    protected override Tonality Tonality => Tonality.Rock;
    protected override float RoomSeconds => 1.6f;
    protected override float DrumRoomSeconds => 0.8f;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Garage);
        var bass = Add(Players.PickBass(-18.5f, 5f));
        var guitars = Add(Players.DrivenGuitars(-17.5f, 18f));
        var clean = Add(Players.CleanGuitar(-22f, -0.3f));
        var solo = Add(Players.SoloGuitar(-18f, 0.1f, 12f));
        var voices = Add(Players.Voices(-23f, 0.4f));
        // Two voices are enough, because a chord such as D5 has only two different notes.
        var power = Hand("D3", 2);
        var frets = Hand("D4");
        const string heavy = "k:X--x----X-X----- s:----X-------X--- o:x---x---x---x---";
        // The snare falls once, on step 8, the third beat. In heavy it falls on steps 4 and 12, so
        // this groove feels half as fast though the tempo stays the same.
        const string half = "k:X-----x---X-x--- s:--------X------- o:x---x---x---x---";

        void PlayRiff(Passage part, string groove, string fill, bool low = true)
        {
            // Steps by the length of Riff. A part has to be a multiple of four bars, or the last
            // Part would reach past its end; the callers pass four bars, so the body runs once for
            // each of them.
            for (int i = 0; i < part.Bars; i += 4)
            {
                var round = part.Part(i, 4);
                guitars.Tune(round, Riff, 0.9f, octave: -2);
                guitars.Tune(round, "A2 z A c2 d c | A2 z A _e2 d c | A2 z A c2 d c | g2 e2 d c A2 |", 0.8f, octave: -2); // the fifth above makes it a wall
                if (low)
                    bass.Tune(round, Riff, 0.95f, octave: -2);
            }
            kit.Play(part, groove, fill, crash: true);
        }

        var intro = Next("intro", "D5 | % | % | %");
        PlayRiff(intro, "o:x---x---x---x---", Fills.LongToms, low: false);

        PlayRiff(Next("riff", "D5 | % | % | %"), heavy, Fills.Snare);

        var verse = Next("verse", "D5 | % | F5 | G5 | D5 | % | Bb5 | C5");
        guitars.Comp(verse, "X-xx--X-X-xx---- ", power, 0.8f);
        bass.Bass(verse, "1-11--1-1-11--7-", 0.9f, "D1");
        solo.Tune(verse, "z2 d f a2 f2 | d6 z2 | c4 A2 c2 | d6 z2 | z2 d f a2 c'2 | a6 z2 | b4 f4 | g2 e2 c4 |", 0.72f, octave: -1);
        kit.Play(verse, heavy, Fills.Toms);

        var chorus = Next("chorus", Chorus);
        Sky(chorus, Fills.Stumble);

        PlayRiff(Next("riff 2", "D5 | % | % | %"), heavy, Fills.Stop);

        var calm = Next("calm", "Dm | Bbmaj7 | Gm7 | A7 | Dm | Bbmaj7 | Gm7 | A7sus4");
        clean.Arpeggio(calm, "1-2-3-4-5-4-3-2-", frets, 0.75f, 1);
        voices.Tune(calm, "z8 | z8 | z8 | z8 | f4 a4 | f6 z2 | d4 g4 | e8 |", 0.75f, octave: -1);
        solo.Tune(calm, "a6 f2 | d8 | b4 g4 | ^c6 z2 | z8 | z8 | z8 | z8 |", 0.55f);
        // Part takes a first bar counted from zero and a length, so this is bars five to eight,
        // where the voices take over from the solo. The drums split the same stretch into two and
        // two, so that the second half can be busier and carry the roll into the last chorus.
        bass.Bass(calm.Part(4, 4), "1_______1_______", 0.8f, "D1");
        kit.Play(calm.Part(4, 2), "k:X-------X------- l:------x-------x-");
        kit.Play(calm.Part(6, 2), "k:X---X---X---X--- l:x-x-x-x-x-x-x-x-", Fills.Roll);

        var last = Next("last chorus", Chorus);
        Sky(last, Fills.LongToms);
        voices.Tune(last, "d8 | c8 | e8 | d8 | f8 | f8 | g8 | e8 |", 0.85f);

        var end = Next("end", "D5 | % | % | %");
        PlayRiff(end, half, "k:X-X-X--- s:X-X-X---");
        var ring = Next("ring", "D5 | %");
        // Only the first bar is struck. The second holds rests, and the bass note's four beats end
        // with bar one, which leaves a bar for the sound to die away.
        guitars.Comp(ring, "X_______________ ----------------", power, 1f);
        bass.Note(ring.Start, "D1", 4, 1f);
        kit.Strike(ring.Start, "ksx");

        void Sky(Passage part, string fill)
        {
            guitars.Comp(part, "X_______X___x_x_", power, 0.9f);
            bass.Bass(part, "1-1-1-1-1-1-1-a-", 0.92f, "D1");
            solo.Tune(part, Song, 0.9f);
            clean.Arpeggio(part, "1-2-3-2-4-3-2-3-", frets, 0.7f, 0.6);
            kit.Play(part, "k:X---x---X-x----- s:----X-------X--- o:x---x---x---x---", fill, crash: true);
        }
    }
}
