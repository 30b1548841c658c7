/*
 * Builds a slower F minor piece from passages that Next lays end to end, with a falling lead hook
 * and bells that answer it. The local Groove gives the verses and choruses their shared backing,
 * and Compose adds the tunes on top; intro, bridge and ending are arranged by hand because they
 * leave parts of that backing out. A filter curve on the pluck runs on the song's own beat count,
 * not on the passages, so it has to be kept in step with them by hand.
 */
using Movaria.SoundTool.Music.Arranging;
using Movaria.SoundTool.Music.Instruments;

namespace Movaria.SoundTool.Music.Songs.Afterglow;

/// <summary>Lights passing overhead: a falling hook, answered by bells.</summary>
public sealed class GlassTunnel() : BandSong("Glass Tunnel", "Fm", 104)
{
    private const string Verse = "Fm9 | % | Dbmaj7 | % | Bbm9 | % | C7sus4 | C7";
    private const string Chorus = "Db | Eb | Fm | Ab/C | Db | Eb | C/E | Fm";
    /// <summary>
    /// The =e in bar seven cancels the E flat of F minor, since the chord there is C/E.
    /// </summary>
    private const string Hook = "f3 f e2 d2 | e3 e d2 B2 | c3 c B2 A2 | c6 z2 | f3 f e2 d2 | e3 e g2 b2 | c'3 b g2 =e2 | f6 z2 |";

    protected override Tonality Tonality => Tonality.Electronic;
    protected override float RoomSeconds => 2.8f;

    protected override void Compose()
    {
        // Multiplies by equal steps, so the opening sounds even: 500 at beat 0, about 2121 at beat
        // 12 and 9000 at beat 24, where it meets the constant without a jump. The intro lasts 16
        // beats, so the filter is still opening, at about 3430, when the verse comes in and gets
        // there two bars later.
        static float Dawn(double beat) => beat < 24 ? 500f * MathF.Pow(18f, (float)(beat / 24)) : 9000f;
        var kit = AddKit(KitSound.Arena);
        var bass = Add(Players.AnalogueBass());
        var pad = Add(Players.Pad(-25f, 2400f));
        var pluck = Add(Players.Pluck(-24f, sweep: Dawn));
        var lead = Add(Players.Synth(-18f));
        var second = Add(Players.Synth(-23f, 0.35f, 2400f, 0.3f));
        var bells = Add(Players.Mallet("bells", Mallets.Celesta, -23f, -0.35f, 0.35f));
        var low = Hand("C4");
        var high = Hand("G4", 3);

        // Uses the players and hands declared above, so it must stay below them. The wide flag
        // picks the louder pad and the busier pluck, bass and drum patterns together, which keeps
        // a chorus from ending up with half a verse behind it.
        void Groove(Passage part, bool wide, string fill, bool crash = true)
        {
            pad.Hold(part, low, wide ? 0.9f : 0.65f);
            pluck.Arpeggio(part, wide ? "1234 5432 1346 5432" : "1-23 -2-3 1-23 -4-3", high);
            bass.Bass(part, wide ? "1-1-1-8-1-1-8-1-" : "1-1-1-1-1-1-1-5-");
            kit.Play(
                part,
                wide
                    ? "k:X---X---X---X-x- s:----X-------X--- h:x-oox-oox-oox-oo o:--x---x---x---x-"
                    : "k:X-----x-X------- s:----X-------X--- h:x-o-x-o-x-o-x-o-",
                fill,
                crash
            );
        }

        var intro = Next("intro", "Fm9 | % | Dbmaj7 | C7sus4");
        pad.Hold(intro, low, 0.6f);
        pluck.Arpeggio(intro, "1-23 -2-3 1-23 -4-3", high);
        bells.Tune(intro, "z4 c'4 | z4 g4 | z4 f4 | g8 |", 0.5f);

        var verse = Next("verse", Verse);
        Groove(verse, wide: false, Fills.Toms);
        lead.Tune(verse, "z2 c2 f3 e | c6 z2 | z2 A2 d3 c | A6 z2 | z2 B2 d3 f | e3 d B4 | c6 z2 | z2 c2 =e2 g2 |", 0.65f);
        // Bells start one bar late to fill the lead's rests: their g and c' fall on the last two
        // eighths of verse bar two, where the lead has c6 z2, and f and a do the same in bar four.
        bells.Tune(verse.Part(1, 3), "z4 z2 g c' | z8 | z4 z2 f a |", 0.55f);

        var chorus = Next("chorus", Chorus);
        Groove(chorus, wide: true, Fills.Short);
        lead.Tune(chorus, Hook, 0.85f);

        var verse2 = Next("verse 2", "Fm9 | % | Dbmaj7 | C7");
        Groove(verse2, wide: false, Fills.Toms);
        lead.Tune(verse2, "z2 c2 f3 g | a3 g f2 c2 | z2 d2 f3 a | g4 =e4 |", 0.72f);

        var chorus2 = Next("chorus 2", Chorus);
        Groove(chorus2, wide: true, Fills.Stop);
        lead.Tune(chorus2, Hook, 0.88f);
        second.Tune(chorus2, "A4 F4 | B4 G4 | A4 F4 | A6 z2 | A4 F4 | B4 e4 | =e4 c4 | c6 z2 |", 0.7f);

        var bridge = Next("bridge", "Bbm9 | Eb9sus4 | Abmaj9 | Dbmaj7 | Gm7b5 | C7b9 | C7sus4 | C7");
        pad.Hold(bridge, low, 0.8f);
        pluck.Arpeggio(bridge, "1--2 --3- -4-- 3-2-", high, 0.6f, 0.6);
        bells.Tune(bridge, "f4 d4 | e6 B2 | c4 e4 | f6 z2 | b4 f4 | =e6 c2 | f4 g4 | b4 c'4 |", 0.7f);
        // Bass and drums stay out for the first four bars of the bridge, then return together
        // under the rise.
        bass.Bass(bridge.Part(4, 4), "1___________----", 0.7f);
        kit.Rise(bridge.Part(4, 4));
        kit.Play(bridge.Part(4, 2), "k:X-------X-------");
        kit.Play(bridge.Part(6, 2), "k:X---X---X---X--- s:----o-------o-o-", Fills.Roll);

        var last = Next("last chorus", Chorus);
        Groove(last, wide: true, Fills.Toms);
        lead.Tune(last, Hook, 0.92f);
        second.Tune(last, "d'4 a4 | b4 g4 | a4 f4 | a6 z2 | d'4 a4 | b4 e'4 | c'4 b4 | a6 z2 |", 0.7f, octave: -1);

        var end = Next("end", "Db | Eb | Fm9 | %");
        pad.Hold(end, low, 0.8f);
        pluck.Arpeggio(end.Part(0, 3), "1-23 -2-3 1-23 -4-3", high, 0.6f);
        lead.Tune(end, "f3 f e2 d2 | e3 e d2 B2 | c8 | >4 z4 |", 0.7f);
        bass.Bass(end, "1___________----", 0.75f);
        kit.Strike(end.Start, "kx");
        // Eight beats on is the third bar, where Fm9 arrives and the bells begin their last
        // answer.
        kit.Strike(end.Start + 8, "kx");
        bells.Tune(end.Part(2, 2), "z4 g2 c'2 | g'8 |", 0.55f);
    }
}
