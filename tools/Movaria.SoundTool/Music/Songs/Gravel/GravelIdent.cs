/*
 * Scores a two-bar rock ident in A, with guitars, bass and drums striking the same rhythm while a
 * solo guitar enters late in the first bar.
 */
using Movaria.SoundTool.Music.Arranging;

namespace Movaria.SoundTool.Music.Songs.Gravel;

/// <summary>Two chords and a bent note: the door of the garage flies open.</summary>
public sealed class GravelIdent() : BandSong("Gravel Ident", "A", 124)
{
    protected override Tonality Tonality => Tonality.Rock;
    protected override float RoomSeconds => 1.2f;
    protected override double TailSeconds => 1.1;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Garage);
        var guitars = Add(Players.DrivenGuitars(-17.5f, 9f));
        var solo = Add(Players.SoloGuitar(-18f, 0f, 9f));
        var bass = Add(Players.PickBass(-18.5f));
        var all = Next("ident", "A5 G5 | D5 A5");
        guitars.Comp(all, "X--X--X-X------- X-----X_________", Hand("A2", 3), 0.95f);
        bass.Bass(all, "1--1--1-1------- 1-----1_________", 0.95f);
        solo.Tune(all, "z4 z2 e =g | a3 e'5 |", 0.9f, octave: -1);
        kit.Play(all.Part(0, 1), "k:X--X--X-X------- o:x---x---x---x---", "s:X-XX k:X---");
        kit.Strike(all.Start + 4, "kx");
        // Beat 5.5 is the second guitar and bass hit of bar 2: four beats for bar 1, then six
        // sixteenths, or 1.5 beats. Moving that hit in the patterns means moving this strike.
        kit.Strike(all.Start + 5.5, "ksx");
    }
}
