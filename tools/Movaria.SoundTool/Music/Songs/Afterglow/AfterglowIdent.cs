/*
 * Writes a two-bar ident: Compose adds the tracks and then fills them from one shared section, so
 * that all follow the same chords. Song.Render calls it while there are no tracks yet.
 */
using Movaria.SoundTool.Music.Arranging;
using Movaria.SoundTool.Music.Instruments;

namespace Movaria.SoundTool.Music.Songs.Afterglow;

/// <summary>Four rising notes in neon.</summary>
public sealed class AfterglowIdent() : BandSong("Afterglow Ident", "Fm", 128)
{
    protected override Tonality Tonality => Tonality.Electronic;
    protected override float RoomSeconds => 1.4f;
    protected override double TailSeconds => 1.2;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Arena);
        var pad = Add(Players.Pad(-23f, 3200f, 0.05f, 0.2f));
        var lead = Add(Players.Synth(-17f, 0f, 4200f));
        var bells = Add(Players.Mallet("bells", Mallets.Glockenspiel, -24f, 0.3f, 0.3f));
        var bass = Add(Players.AnalogueBass(-18f, 0.2f));
        var all = Next("ident", "Dbmaj7 Eb9sus4 | Fm9");
        // Numbers count eighths, so each bar adds up to eight; the key of Fm flattens A and e.
        lead.Tune(all, "z2 F A c2 e2 | g6 z2 |", 0.9f);
        bells.Tune(all, "z4 z2 e'2 | g'6 z2 |", 0.7f);
        pad.Hold(all, Hand("C4"), 0.9f);
        bass.Bass(all, "1-1-1-1-1-1-1-8- 1_______--------", 0.9f);
        kit.Play(all.Part(0, 1), "k:X-------X-------", Fills.Toms);
        // Beat 4 opens the second bar, where lead and bells reach their long last note.
        kit.Strike(all.Start + 4, "ksx");
    }
}
