/*
 * Scores a slow electronic song in E as calls on a kit and seven tracks. Compose sets up the
 * players and the chord hands first, because the sections below write into them. Next then
 * supplies the sections in playing order: intro, two rounds of verse and chorus, and an end. A
 * tune counts in eighths, eight to a bar, while rhythm patterns count in sixteenths, sixteen to a
 * bar, so edited strings must keep those sums.
 */
using Movaria.SoundTool.Music.Arranging;

namespace Movaria.SoundTool.Music.Songs.Afterglow;

/// <summary>Half asleep by the sea: voices without words over a lazy beat, and one chord from elsewhere.</summary>
public sealed class UltravioletCoast() : BandSong("Ultraviolet Coast", "E", 88)
{
    private const string Verse = "Emaj9 | C#m9 | Amaj9 | F#m9 B9sus4";
    private const string Chorus = "Amaj7 | B/A | G#m7 | C#m9 | Amaj7 | Am6 | Emaj9 | %";
    /// <summary>
    /// The =c in bar 6 is C natural, against the C sharp of the key, because that bar's chord is
    /// Am6. Changing the chord means changing this note and the matching =c8 in the voices.
    /// </summary>
    private const string Song = "e3 c e2 f2 | f3 d B4 | d3 B d3 e | e6 z2 | e3 c e2 a2 | a3 f =c4 | B6 z2 | z8 |";

    protected override Tonality Tonality => Tonality.Electronic;
    protected override double Swing => 0.14;
    protected override float RoomSeconds => 3.2f;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Machine);
        var bass = Add(Players.SubBass(-20f, 0.45f));
        var keys = Add(Players.ElectricPiano(-22f, pump: 0.3f));
        var pad = Add(Players.Pad(-25f, 1700f, 0.8f, 0.5f));
        var voices = Add(Players.Voices(-20f, 0.85f));
        var lead = Add(Players.Synth(-18.5f, 0f, 2300f));
        var drops = Add(Players.Pluck(-27f, 0.4f));
        var hand = Hand("B3", 4, open: true);
        var top = Hand("B4", 3);
        const string beat = "k:X------x--x----- s:--------X------- h:x-ox-ox-x-ox-oxo q:--------x-------";

        var intro = Next("intro", Verse);
        keys.Comp(intro, "x________ox_____", Hand("E4"), 0.6f, 0.02);
        voices.Tune(intro, "z8 | z4 G4 | E6 z2 | z8 |", 0.5f, push: true);

        foreach (string name in new[] { "verse", "verse 2" })
        {
            // This comparison drives the differences between the rounds, including the chorus
            // name, so it must match the second array entry exactly.
            bool again = name == "verse 2";
            // Four bars of chords played twice give the eight bars that the tunes below fill.
            var verse = Next(name, Verse, times: 2);
            keys.Comp(verse, again ? "x___--ox__--o___" : "x________ox_____", Hand("E4"), 0.62f, 0.015);
            pad.Hold(verse, hand, again ? 0.75f : 0.55f);
            bass.Bass(verse, "1______-1__5____", 0.85f);
            voices.Tune(verse, "G4 B2 A2 | G6 z2 | E4 c2 B2 | A4 F4 | G4 B2 A2 | G4 e4 | c4 B2 A2 | F6 z2 |", again ? 0.8f : 0.65f, push: true);
            if (again)
                drops.Tune(verse, "z8 | z4 b e' g'2 | z8 | z4 f b c'2 | z8 | z4 b g e2 | z8 | z4 f b f'2 |", 0.6f);
            kit.Play(verse, beat, again ? Fills.Machine : "s:--x-x-XX", crash: again);

            // Part counts bars from zero: 6, 2 is the last two of eight, so the rise runs straight
            // into the chorus.
            kit.Rise(verse.Part(6, 2), 0.6f);

            var chorus = Next(again ? "chorus 2" : "chorus", Chorus);
            pad.Hold(chorus, hand, 0.9f);
            keys.Comp(chorus, "X___--x___--o_x_", Hand("E4"), 0.7f, 0.01);
            bass.Bass(chorus, "1___--1_1___5_a_", 0.9f);
            lead.Tune(chorus, Song, again ? 0.88f : 0.78f, push: true);
            if (again)
                voices.Tune(chorus, "c8 | B8 | B8 | G8 | c8 | =c8 | B8 | G6 z2 |", 0.7f, push: true);
            drops.Arpeggio(chorus.Part(6, 2), "1-2-3-4-5-4-3-2-", top, 0.6f);
            kit.Play(chorus, "k:X------x--x---x- s:--------X------- h:xoxoxoxoxoxoxoxx c:--------x-------", again ? "" : Fills.Stop, crash: true);
        }

        var end = Next("end", "Amaj7 | Am6 | Emaj9 | %");
        keys.Comp(end.Part(0, 2), "x_______________", Hand("E4"), 0.55f, 0.03);
        // The second bar is all dashes so that the one-bar chord is not struck again over the
        // repeat.
        keys.Comp(end.Part(2, 2), "x_______________ ----------------", Hand("E4"), 0.5f, 0.05);
        pad.Hold(end, hand, 0.6f);
        bass.Bass(end, "1__________-----", 0.7f);
        voices.Tune(end, "c4 e4 | e4 =c4 | B8 | >4 z4 |", 0.6f, push: true);
        drops.Arpeggio(end.Part(2, 1), "1-2-3-4-5-6-7---", top, 0.5f);
    }
}
