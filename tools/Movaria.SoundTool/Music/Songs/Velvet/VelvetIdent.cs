/*
 * Plays two bars once: a bass run and two brass stabs push towards the downbeat of the second bar,
 * where the band lands on Eb69.
 */
using Movaria.SoundTool.Music.Arranging;

namespace Movaria.SoundTool.Music.Songs.Velvet;

/// <summary>A lick on the bass, and the whole horn section in the door.</summary>
public sealed class VelvetIdent() : BandSong("Velvet Ident", "Eb", 116)
{
    protected override double Swing => 0.12;
    protected override float RoomSeconds => 1.1f;
    protected override double TailSeconds => 0.8;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Studio);
        var bass = Add(Players.SlapBass(-18f));
        var brass = Add(Players.Brass(-17.5f));
        var guitar = Add(Players.FunkGuitar(-24f));
        var voices = Add(Players.Voices(-20f, 0f));
        var all = Next("ident", "Fm9 Bb13 | Eb69");
        // The notes before Eb1 add up to 4 beats, so it sounds at all.Start + 4, the very beat of
        // kit.Strike below. Change a length here and the landing comes apart.
        bass.Line(all.Start, "F1:0.75 F2:0.25 Eb2:0.5 F2:0.5 Bb1:0.5 D2:0.5 Ab1:0.5 A1:0.5 Eb1:2", 0.95f);
        guitar.Comp(all, "x-gxg-xgx-gxg-Xg X---------------", Hand("Ab4", 3), 0.9f);
        brass.Comp(all, "------------X-X- X_____----------", Hand("G4"), 0.95f);
        voices.Tune(all, "z4 c2 d2 | g4 z4 |", 0.85f);
        kit.Play(all.Part(0, 1), "k:X--x--x-X------- s:----X--g-g--X--- h:x-xoxoxox-xoxox-", "s:--XX k:X---");
        kit.Strike(all.Start + 4, "ksx");
    }
}
