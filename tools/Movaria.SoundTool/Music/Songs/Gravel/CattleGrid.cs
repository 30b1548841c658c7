/*
 * Scores a fast rock song in B minor for garage kit, bass, guitars and voices. The local function
 * Band opens a section, writes its backing and hands the section back, so the calls below can nest
 * it and lay a tune on top. Because the nested call runs first, the order of the statements is the
 * order of the song. Tunes must fill the eight bars of Verse or Chorus, at eight eighths a bar.
 */
using Movaria.SoundTool.Music.Arranging;

namespace Movaria.SoundTool.Music.Songs.Gravel;

/// <summary>Three chords taken at full speed over a bad road.</summary>
public sealed class CattleGrid() : BandSong("Cattle Grid", "Bm", 148)
{
    private const string Verse = "Bm | % | D | A | Bm | % | G | A";
    private const string Chorus = "G | D | A | Bm | G | D | Em | F#";
    private const string Hook = "b4 a2 g2 | f4 d2 f2 | e4 a2 e2 | f6 z2 | b4 d'2 b2 | a4 f4 | g3 f e2 g2 | f8 |";

    protected override Tonality Tonality => Tonality.Rock;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Garage);
        var bass = Add(Players.PickBass(-18.5f));
        var wall = Add(Players.DrivenGuitars());
        var solo = Add(Players.SoloGuitar(-17.5f));
        var voices = Add(Players.Voices(-19f));
        var power = Hand("D3", 2);

        // The open flag picks the guitar rhythm, the d or h drum lane and the fill together, and
        // goes on to kit.Play.
        Passage Band(string name, string chords, bool open)
        {
            var part = Next(name, chords);
            wall.Comp(part, open ? "X_____X_____X_x_" : "X_o-o-X_o-o-X_o-", power, 0.85f);
            bass.Bass(part, "1_1_1_1_1_1_1_5_", 0.88f);
            // The first literal ends in a blank because another lane is joined to it; without
            // that, the lane's letter would run into the snare steps.
            kit.Play(
                part,
                "k:X-----x-X------- s:----X-------X--- " + (open ? "d:x-x-x-x-x-x-x-x-" : "h:x-x-x-x-x-x-x-x-"),
                open ? Fills.Toms : Fills.Snare,
                open
            );
            return part;
        }

        Band("riff", "Bm | % | G | A", open: false);
        solo.Tune(
            Band("verse", Verse, open: false),
            "z2 B2 d2 B2 | f3 e d4 | z2 d2 f2 a2 | e6 z2 | z2 B2 d2 f2 | b3 a f4 | g2 f2 d4 | e6 z2 |",
            0.8f,
            octave: -1
        );
        voices.Tune(Band("chorus", Chorus, open: true), Hook, 0.85f, octave: -1);
        solo.Tune(
            Band("solo", Verse, open: false),
            "b a f a b2 d'2 | b a f e f4 | a f d f a2 d'2 | c'2 a2 e4 | f a b d' f'2 e' d' | b2 d' b a2 f2 | g b d'2 b2 g2 | a2 c'2 e'4 |",
            0.9f,
            octave: -1
        );
        voices.Tune(Band("chorus 2", Chorus, open: true), Hook, 0.88f, octave: -1);
        // Without octave: -1 the Hook sounds an octave above the two earlier choruses.
        solo.Tune(Band("last chorus", Chorus, open: true), Hook, 0.95f);
        var end = Next("end", "Bm | %");
        wall.Hold(end, power, 0.9f);
        bass.Bass(end, "1_______________ ----------------");
        kit.Strike(end.Start, "kx");
    }
}
