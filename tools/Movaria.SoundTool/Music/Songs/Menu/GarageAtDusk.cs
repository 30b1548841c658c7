/*
 * Places a 32-bar looping tune note by note, on absolute beats, without the passages and chord
 * names that the band songs use. Compose first sets up the tracks, then one loop over the bars
 * writes chords, bass and drums from the Verse and Bridge tables, and at last the vibraphone and
 * guitar lines are laid on top. The form is four blocks of eight bars: a sparse verse, a full
 * verse, the bridge and a full verse again. The melodies start at fixed beats, so changing Bars or
 * the block limits does not move them.
 */
using Movaria.SoundTool.Music.Instruments;

namespace Movaria.SoundTool.Music.Songs.Menu;

/// <summary>The garage: unhurried, warm, in D. Electric piano, round bass, brushes of percussion, a vibraphone tune.</summary>
public sealed class GarageAtDusk : Song
{
    public override string Name => "garage-at-dusk";
    public override double Tempo => 86;
    public override int Bars => 32;
    public override bool Loops => true;
    protected override double Swing => 0.22;
    protected override Tonality Tonality => Tonality.Warm;

    /// <summary>
    /// One bar of harmony: the piano and pad chord, and the three bass pitches. Approach is the
    /// bar's last bass note and belongs to the next row's Root, mostly a semitone away: F2 leads to
    /// F#2, C2 to B1. When a Root changes, check the Approach of the row before it. The last rows
    /// lead across a block edge, to G2 at the start of Verse, or from bar 15 down a fifth to B1 in
    /// Bridge.
    /// </summary>
    private sealed record Harmony(string Chord, string Root, string Fifth, string Approach);

    // Rootless chords high up, the bass has the roots. Neighbouring chords share tones, so hands hardly move.
    private static readonly Harmony[] Verse =
    [
        new("F#3 A3 B3 D4", "G2", "D2", "A1"),
        new("G3 B3 D4 F#4", "A1", "E2", "F2"),
        new("E3 A3 C#4 E4", "F#2", "C#2", "C2"),
        new("D3 A3 C#4 F#4", "B1", "F#2", "D#2"),
        new("D3 G3 B3 F#4", "E2", "B1", "G#1"),
        new("G3 B3 C#4 F#4", "A1", "E2", "C#2"),
        new("F#3 A3 C#4 E4", "D2", "A1", "C#2"),
        new("F#3 A3 B3 E4", "D2", "A2", "F#2"),
    ];

    private static readonly Harmony[] Bridge =
    [
        new("D3 A3 C#4 F#4", "B1", "F#2", "D#2"),
        new("D3 G#3 C#4 F#4", "E2", "B1", "F#2"),
        new("F#3 A3 B3 D4", "G2", "D2", "G1"),
        new("E3 Bb3 D4 G4", "G1", "D2", "F2"),
        new("E3 A3 C#4 E4", "F#2", "C#2", "C2"),
        new("D#3 A3 C4 F#4", "B1", "F#2", "D#2"),
        new("D3 G3 B3 F#4", "E2", "B1", "G#1"),
        new("G3 B3 C#4 F#4", "A1", "E2", "F#2"),
    ];

    protected override void Compose()
    {
        var piano = Add(
            new Track("piano", Keys.ElectricPiano)
            {
                Level = -9f,
                Width = 0.6f,
                Reverb = 0.16f,
                Duck = 0.16f,
                HighPass = 110,
                Looseness = 0.007,
            }
        );
        var bass = Add(new Track("bass", Synths.FingerBass) { Level = -7f, Duck = 0.25f });
        var pad = Add(
            new Track("pad", Synths.Pad(0.9f, 1300f))
            {
                Level = -11f,
                Width = 0.8f,
                Reverb = 0.35f,
                Duck = 0.3f,
                HighPass = 180,
            }
        );
        var vibes = Add(
            new Track("vibes", Keys.Vibraphone)
            {
                Level = -7.5f,
                Pan = 0.15f,
                Reverb = 0.3f,
                Echo = 0.22f,
                HighPass = 200,
                Looseness = 0.009,
            }
        );
        var answer = Add(
            new Track("answer", Guitar.String(2.6f, 3600f))
            {
                Loudness = -22.5f,
                Pan = -0.4f,
                Reverb = 0.28f,
                Echo = 0.18f,
                HighPass = 150,
                Looseness = 0.008,
            }
        );
        var kick = AddKick(new Track("kick", Drums.Kick(49f, 0.34f, 0.25f)) { Level = -4.5f, Looseness = 0.002 });
        var rim = Add(
            new Track("rim", Drums.Rim)
            {
                Level = -9f,
                Pan = 0.1f,
                Reverb = 0.2f,
            }
        );
        var snare = Add(new Track("snare", Drums.Snare(186f, 0.2f, 3300f)) { Level = -5f, Reverb = 0.16f });
        var hat = Add(new Track("hat", Drums.HiHat(0.07f)) { Level = -11f, Pan = 0.3f });
        var openHat = Add(new Track("openHat", Drums.HiHat(0.32f)) { Level = -15f, Pan = 0.3f });
        var shaker = Add(new Track("shaker", Drums.Shaker) { Level = -16f, Pan = -0.45f });

        for (int bar = 0; bar < Bars; bar++)
        {
            var chords = bar is >= 16 and < 24 ? Bridge : Verse;
            // Both tables have eight rows and the blocks start on multiples of eight, so bar 16
            // reads row 0 of Bridge and bar 24 row 0 of Verse. Fewer rows would run past the end
            // of the array.
            var harmony = chords[bar % 8];
            double at = bar * 4;
            bool full = bar >= 8,
                bridge = bar is >= 16 and < 24,
                last = bar % 8 == 7;

            if (bridge)
            {
                piano.Chord(at, harmony.Chord, 3.6, 0.6f, 0.022);
                piano.Chord(at + 3.5, harmony.Chord, 0.4, 0.35f);
            }
            else
            {
                piano.Chord(at, harmony.Chord, 1.5, 0.66f, 0.012);
                piano.Chord(at + 1.75, harmony.Chord, 0.35, 0.38f);
                // Odd bars let go at beat 3.3 instead of 3.8, which clears the space where the
                // kick adds its extra stroke at 3.5.
                piano.Chord(at + 2.5, harmony.Chord, bar % 2 == 0 ? 1.3 : 0.8, 0.55f, 0.01);
            }
            if (full)
                pad.Chord(at, harmony.Chord, 4, bridge ? 0.9f : 0.6f);

            // The four notes end before the next one starts: 0 to 1.3, 1.75 to 2.15, 2.5 to 3.3,
            // 3.5 to 3.92. Lengthening one can make the bass overlap itself.
            bass.Note(at, harmony.Root, 1.3, 0.85f);
            bass.Note(at + 1.75, harmony.Root, 0.4, 0.55f);
            bass.Note(at + 2.5, harmony.Fifth, 0.8, 0.7f);
            bass.Note(at + 3.5, harmony.Approach, 0.42, 0.6f);

            // Sixteen steps to the bar, a quarter of a beat each, with spaces only to group them.
            // Steps 0, 7 and 10 are beats 0, 1.75 and 2.5, where the bass plays; step 14 in odd
            // bars meets the approach note at 3.5.
            kick.Pattern(at, bar % 2 == 0 ? "X--- ---o --x- ----" : "X--- ---o --x- --o-");
            // Snare and rim take turns on beats two and four: the rim has bars 0 to 7 and the
            // bridge, the snare the two full verses, with a busier bar to close each.
            if (full && !bridge)
                snare.Pattern(at, last ? "---- x--o ---- x-oo" : "---- x--- -o-- x---");
            else
                rim.Pattern(at, "---- x--- ---- x---");
            hat.Pattern(at, full ? "x-oo x-o- x-oo x-o-" : "x-o- x-o- x-o- x-o-");
            if (full && bar % 4 == 3)
                openHat.Pattern(at, "---- ---- ---- --x-");
            if (bar >= 16)
                shaker.Pattern(at, "xoxo xoxo xoxo xoxo");
        }

        // The tune: three notes up and a fall, answered one step lower; the second half climbs to its highest note.
        const string question = "B4:0.5 D5:0.5 F#5:1.5 E5:0.5 D5:1 E5:1.5 D5:0.5 B4:1 -:1 A4:0.5 C#5:0.5 E5:1.5 D5:0.5 C#5:1 D5:2.5 -:1.5";
        // Durations are in beats, and - is a rest. Question and reply add up to 16 beats each, so
        // the line from beat 32 ends at 64, exactly where the bridge begins.
        const string reply = "G5:0.75 F#5:0.75 D5:1 B4:0.5 D5:1 C#5:0.5 E5:0.5 F#5:1.5 E5:1.5 F#5:1.5 E5:0.5 A4:2 -:1.5 A4:0.5 B4:0.5 D5:1.5";
        vibes.Line(32, question + " " + reply, 0.72f);
        // Also 32 beats, from bar 24 to the end of the song. B5 is the top of the tune, and the
        // four beats of rest at the close leave the last bar to the guitar.
        vibes.Line(96, question + " " + "G5:0.75 A5:0.75 F#5:1 D5:0.5 E5:1 F#5:0.5 A5:0.5 B5:1.5 A5:1.5 F#5:1.5 E5:0.5 D5:2 -:4", 0.78f);

        // A guitar answers into the gaps, and has the bridge to itself.
        answer.Line(8 * 4 + 14, "F#4:0.5 A4:0.5 B4:1", 0.6f);
        answer.Line(64, "F#4:1.5 A4:0.5 C#5:2 B4:1.5 G#4:0.5 E4:2 D5:1.5 B4:0.5 A4:1 B4:1 Bb4:2 G4:2", 0.78f);
        answer.Line(80, "A4:1.5 C#5:0.5 E5:1 C#5:1 D#5:1.5 C5:0.5 A4:2 B4:1 D5:0.5 F#5:1.5 G5:1 F#5:1.5 E5:0.5 C#5:1 B4:1", 0.8f);
        // Start beats are absolute, so the calls need not follow the order of the song. This one
        // fills bars 6 and 7, the first melody heard, and is done before the vibraphone enters at
        // beat 32.
        answer.Line(0 + 6 * 4, "-:1 F#4:0.5 A4:0.5 E5:1 D5:1 A4:2 -:2", 0.55f);
        answer.Line(24 * 4 + 14, "F#4:0.5 A4:0.5 B4:1", 0.6f);
        answer.Line(30 * 4, "-:2 A4:0.5 B4:0.5 D5:1 E5:1 D5:1 B4:1 A4:1", 0.6f);
    }
}
