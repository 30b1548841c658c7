/*
 * Builds a funk song whose sections share one groove. The local Band function both appends the
 * next passage and fills in its rhythm parts, then returns the passage so that a melody can be
 * laid over it. Only the one-bar ending calls Next directly. The order of the Band calls therefore
 * sets the form of the song.
 */
using Movaria.SoundTool.Music.Arranging;

namespace Movaria.SoundTool.Music.Songs.Velvet;

/// <summary>Every light turns green just in time: slapped bass, a scratching guitar and brass that can't believe its luck.</summary>
public sealed class GreenWave() : BandSong("Green Wave", "Dm", 108)
{
    private const string Verse = "Dm9 | G13 | Dm9 | G13 | Dm9 | G13 | Bbmaj7 | A7#9";
    private const string Chorus = "Gm9 | C9 | Fmaj9 | Bbmaj7 | Gm9 | Am7 | Bbmaj7 | A7#9";
    private const string Hook = "b3 a g2 f2 | e2 g4 z2 | a3 g f2 e2 | d2 f4 z2 | d2 f2 a2 b2 | c'4 a4 | a3 f d2 f2 | e4 z4 |";

    protected override Tonality Tonality => Tonality.Pop;
    protected override double Swing => 0.1;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Studio);
        var bass = Add(Players.SlapBass(-18.5f));
        var guitar = Add(Players.FunkGuitar(-23.5f));
        var keys = Add(Players.ElectricPiano(-23f, -0.3f));
        var brass = Add(Players.Brass(-19.5f));
        var reed = Add(Players.Reed());
        var hand = Hand("D4");
        var neck = Hand("A4", 3);

        // Calling this extends the song, so it must run once per section; a second call just to
        // get the passage again would add bars. Where it stands as an argument, the groove is
        // written before the melody. A non-empty extra adds drum lanes and also turns on the
        // crash.
        Passage Band(string name, string chords, string extra = "")
        {
            var part = Next(name, chords);
            bass.Bass(part, "1_-8.-1--7-8-.5- 1_-8.-1-5_-7-a8-", 0.88f);
            guitar.Comp(part, "--x-o-xo-ox--ox-", neck, 0.75f, 0.004);
            keys.Comp(part, "x__---x___------", hand, 0.68f, 0.006);
            kit.Play(part, "k:X--x--x---X----- s:----X--g-g--X--- h:xoxoxoxoxoxoxo-o o:--------------x-" + extra, Fills.Short, crash: extra != "");
            return part;
        }

        // Starts with a space because it is appended directly to the last lane of the drum
        // pattern.
        const string party = " c:----x-------x--- b:--x---x---x---x-";
        Band("intro", "Dm9 | G13 | Dm9 | G13");
        reed.Tune(
            Band("verse", Verse),
            "z d f g a2 f d | e2 d2 z4 | z d f g a2 c' a | =b2 g2 z4 | z a c' a g f d2 | f2 e2 d2 z2 | z d f a2 f d2 | ^c2 e2 z4 |",
            0.78f,
            octave: -1
        );
        brass.Tune(Band("chorus", Chorus, party), Hook, 0.85f, octave: -1);
        reed.Tune(
            Band("solo", Verse),
            "d'2 c' a c'2 a g | a g f d e4 | z f a c' e'2 d'2 | =b3 a g4 | a c' d'2 f'2 d' c' | d'2 =b2 g2 e2 | f a d'2 a f d2 | e2 g2 a4 |",
            0.85f,
            octave: -1
        );
        var last = Band("last chorus", Chorus, party);
        brass.Tune(last, Hook, 0.92f, octave: -1);
        // Speaks only in bars two, four and eight, the three bars of Hook that end in a rest.
        reed.Tune(last, "z8 | z4 z c' b g | z8 | z4 z d' c' a | z8 | z8 | z8 | z4 a g e ^c |", 0.75f, octave: -1);
        var end = Next("end", "Dm9");
        // Brass, bass and kick all strike on steps 0, 2 and 5. Brass and bass hold the third hit
        // through step 11 and leave the last beat silent.
        brass.Comp(end, "X-X--X______----", hand, 0.9f);
        bass.Bass(end, "1-1--1______----");
        kit.Play(end, "k:X-X--X---------- x:-----X----------");
    }
}
