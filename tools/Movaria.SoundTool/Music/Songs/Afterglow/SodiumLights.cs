/*
 * Builds a C minor song around a steady pad and plucked figure that run through everything but the
 * ending. The local Lamps creates a passage, plays its backing and returns it, so the caller can
 * lay a tune or a rise over it in the same statement. Because Next is called inside Lamps, the
 * order of those statements is the order of the song.
 */
using Movaria.SoundTool.Music.Arranging;

namespace Movaria.SoundTool.Music.Songs.Afterglow;

/// <summary>Orange lamps go by in time with the bass; a plucked figure runs along the crash barrier.</summary>
public sealed class SodiumLights() : BandSong("Sodium Lights", "Cm", 112)
{
    private const string Verse = "Cm7 | % | Abmaj7 | % | Fm7 | % | Gm7 | Bb";
    private const string Chorus = "Abmaj7 | Bb | Cm7 | Eb | Fm7 | Abmaj7 | Bb | G7";
    private const string Hook = "g3 e c2 e2 | f4 d4 | e3 g b2 g2 | g6 z2 | a3 g f2 c2 | e4 g4 | f3 d B2 d2 | d4 =B4 |";

    protected override Tonality Tonality => Tonality.Electronic;
    protected override float RoomSeconds => 2.8f;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Machine);
        var bass = Add(Players.AnalogueBass());
        var pad = Add(Players.Pad(-24f));
        var pluck = Add(Players.Pluck(-23f, 0.3f));
        var lead = Add(Players.Synth(-18f, pulse: 0.3f));
        var wide = Hand("G3", 4, open: true);
        var figure = Hand("G4");

        // An empty groove gives pad and pluck alone, without bass or drums, as in the intro and
        // underpass. Otherwise groove supplies the lanes above a fixed kick. The crash flag also
        // lifts the pad from 0.6 to 0.9, so it marks a chorus in both ways.
        Passage Lamps(string name, string chords, string groove, bool crash = false)
        {
            var part = Next(name, chords);
            pad.Hold(part, wide, crash ? 0.9f : 0.6f);
            pluck.Arpeggio(part, "1-32-41-3-24-31-", figure, 0.7f);
            if (groove == "")
                return part;
            bass.Bass(part, "--1_--1_--1_-18-", 0.88f);
            kit.Play(part, "k:X---X---X---X--- " + groove, Fills.Machine, crash);
            return part;
        }

        const string full = "c:----X-------X--- o:--x---x---x---x- h:xo-oxo-oxo-oxo-o";
        Lamps("intro", "Cm7 | % | Abmaj7 | Bb", "");
        lead.Tune(
            Lamps("verse", Verse, "h:--x---x---x---x-"),
            "z2 G2 c2 d2 | e6 z2 | z2 e2 d2 c2 | G6 z2 | z2 A2 c2 e2 | f4 e4 | d6 B2 | d4 f4 |",
            0.72f
        );
        lead.Tune(Lamps("chorus", Chorus, full, crash: true), Hook, 0.85f);
        // Lamps runs first and returns the four-bar passage, which the rise then fills from end to
        // end.
        kit.Rise(Lamps("underpass", "Fm7 | Gm7 | Abmaj7 | Bb", ""));
        lead.Tune(
            Lamps("verse 2", Verse, "c:----X-------X--- h:--x---x---x---x-"),
            "z2 c2 e2 f2 | g6 z2 | z2 g2 e2 c2 | e6 z2 | z2 f2 a2 g2 | f4 c4 | d4 g4 | f4 b4 |",
            0.78f
        );
        lead.Tune(Lamps("last chorus", Chorus, full, crash: true), Hook, 0.92f);
        // Calls Next directly, since Lamps would bring the plucked figure back in.
        var end = Next("end", "Cm9 | %");
        pad.Hold(end, wide, 0.6f);
        lead.Tune(end, "c8 | z8 |", 0.7f);
        kit.Strike(end.Start, "kx");
    }
}
