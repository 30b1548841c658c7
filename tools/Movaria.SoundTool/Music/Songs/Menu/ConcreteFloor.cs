/*
 * Lays three eight-bar passages over one drum groove for a looping menu tune. The local function
 * Beat appends a passage, writes electric piano, bass and drums on it and returns it, so a call
 * nested in Tune has the backing in place before the melody is added. Vibraphone, trumpet and
 * vibraphone take the lead in turn.
 */
using Movaria.SoundTool.Music.Arranging;
using Movaria.SoundTool.Music.Instruments;

namespace Movaria.SoundTool.Music.Songs.Menu;

/// <summary>A workshop with the door rolled up: a heavy, lazy beat under four dusty chords.</summary>
public sealed class ConcreteFloor() : BandSong("Concrete Floor", "Bm", 88)
{
    public override bool Loops => true;
    protected override Tonality Tonality => Tonality.Warm;
    protected override double Swing => 0.22;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Studio);
        var bass = Add(Players.SubBass(-18.5f, 0.25f));
        var keys = Add(Players.ReedPiano(-21f));
        var vibraphone = Add(Players.Mallet("vibraphone", Keys.Vibraphone, -20.5f, 0.3f, 0.3f));
        var trumpet = Add(Players.Trumpet(-20.5f, -0.2f, 0.25f));
        var hand = Hand("C#4");

        Passage Beat(string name, string chords, string extra)
        {
            // Four chords played twice give the eight bars that the melodies are written for; a
            // melody of another length would no longer match its passage.
            var part = Next(name, chords, times: 2);
            keys.Comp(part, "X_____x___------ x_____--x__x____", hand, 0.65f, 0.018);
            bass.Bass(part, "1__----1--1__-5- 1__----1--7__-a-", 0.88f);
            // The extra lane is glued straight onto the h lane, so it has to begin with a space,
            // as the callers' strings do. An empty string adds nothing.
            kit.Play(part, "k:X------x--X----- s:----X-------X--g h:x-o-x-oox-o-x-o-" + extra, Fills.Stop);
            return part;
        }

        // F#m7 at the end falls back to Bm9 at the start, so the song's own loop point makes the
        // same turn as the repeat inside a passage.
        const string loop = "Bm9 | Gmaj9 | Em9 | F#m7";
        vibraphone.Tune(Beat("first", loop, ""), "z2 f d c2 B2 | z8 | z2 g f e2 B2 | c4 z4 | z2 f a b2 f2 | a4 z4 | z2 g f d2 e2 | c6 z2 |", 0.7f);
        var horn = Beat("horn", "Gmaj9 | F#m7 | Em9 | Bm9", " c:----x-------x---");
        trumpet.Tune(horn, "f3 d B4 | z2 c e a4 | g3 f e2 d2 | c2 B4 z2 | b3 a f4 | z2 a f e4 | d2 e2 f2 d2 | B6 z2 |", 0.7f, push: true);
        vibraphone.Tune(
            Beat("last", loop, " j:xoxoxoxoxoxoxoxo"),
            "b2 f2 z2 d2 | f6 z2 | b2 g2 z2 f2 | e6 z2 | z2 d f c'2 b2 | a2 f6 | z2 e f g2 f2 | c4 z4 |",
            0.72f
        );
    }
}
