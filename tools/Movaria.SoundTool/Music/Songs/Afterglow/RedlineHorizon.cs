/*
 * Writes a 48-bar A minor song directly in beats, four to a bar, without the passages and players
 * of a band arrangement. Compose defines a filter curve and the tracks, then walks through the
 * bars once, laying down harmony, bass and drums according to flags worked out from the bar
 * number. The melodies follow as whole lines placed at fixed beats. Bar limits, curve limits and
 * line starts all describe the same form, so moving a section means changing all three.
 */
using Movaria.SoundTool.Music.Instruments;

namespace Movaria.SoundTool.Music.Songs.Afterglow;

/// <summary>Radio: night drive in A minor. Pulsing bass, arpeggios, big snare and a wide chorus.</summary>
public sealed class RedlineHorizon : Song
{
    public override string Name => "redline-horizon";
    public override double Tempo => 108;
    public override int Bars => 48;
    protected override float RoomSeconds => 2.8f;

    /// <summary>
    /// Bass is one note whose last character is its octave digit, and Pad is a whole chord.
    /// Arpeggio must hold at least eight names with single spaces between them, because Compose
    /// splits it and reads indexes 0 to 7.
    /// </summary>
    private sealed record Harmony(string Bass, string Pad, string Arpeggio);

    private static readonly Harmony Am = new("A1", "A3 C4 E4", "A3 E4 A4 C5 E5 C5 A4 E4");
    private static readonly Harmony F = new("F1", "A3 C4 F4", "F3 C4 F4 A4 C5 A4 F4 C4");
    private static readonly Harmony G = new("G1", "B3 D4 G4", "G3 D4 G4 B4 D5 B4 G4 D4");
    private static readonly Harmony C = new("C2", "G3 C4 E4", "C4 G4 C5 E5 G5 E5 C5 G4");
    private static readonly Harmony Em = new("E1", "G3 B3 E4", "E3 B3 E4 G4 B4 G4 E4 B3");
    private static readonly Harmony E = new("E1", "G#3 B3 E4", "E3 B3 E4 G#4 B4 G#4 E4 B3");
    private static readonly Harmony Dm = new("D2", "A3 D4 F4", "D4 A4 D5 F5 A5 F5 D5 A4");

    /// <summary>
    /// Static fields are set in the order they are written, so these arrays must stay below the
    /// chords. Above them they would be filled with nulls.
    /// </summary>
    private static readonly Harmony[] Verse = [Am, Am, F, G, Am, Am, Dm, E];
    private static readonly Harmony[] Chorus = [F, G, Em, Am, F, G, C, E];

    protected override void Compose()
    {
        // Two openings with a fully open filter between and after them. The first goes from 380 at
        // beat 0 through 1520 at beat 16 towards 6080, then jumps to 12000 as the verse enters at
        // beat 32. The second drops to 700 at beat 112, passes about 2620 at beat 120 and nears
        // 9800 before the chorus at beat 128. Arpeggio and pad share it, so they brighten
        // together.
        static float Opening(double beat) =>
            beat < 32 ? 380f * MathF.Pow(16f, (float)(beat / 32))
            : beat is >= 112 and < 128 ? 700f * MathF.Pow(14f, (float)((beat - 112) / 16))
            : 12000f;

        var kick = AddKick(new Track("kick", Drums.Kick(47f, 0.3f, 0.5f)) { Level = -4f, Looseness = 0 });
        var snare = Add(
            new Track("snare", Drums.Snare(172f, 0.34f, 2900f))
            {
                Level = -6.5f,
                Reverb = 0.42f,
                Looseness = 0,
            }
        );
        var clap = Add(
            new Track("clap", Drums.Clap)
            {
                Level = -11f,
                Reverb = 0.3f,
                Looseness = 0.001,
            }
        );
        var hat = Add(
            new Track("hat", Drums.HiHat(0.06f))
            {
                Level = -10.5f,
                Pan = -0.25f,
                Looseness = 0.001,
            }
        );
        var openHat = Add(
            new Track("openHat", Drums.HiHat(0.24f))
            {
                Level = -14f,
                Pan = -0.25f,
                Looseness = 0.001,
            }
        );
        var highTom = Add(
            new Track("highTom", Drums.Tom(148f))
            {
                Level = -11f,
                Pan = -0.4f,
                Reverb = 0.35f,
            }
        );
        var lowTom = Add(
            new Track("lowTom", Drums.Tom(92f))
            {
                Level = -10f,
                Pan = 0.4f,
                Reverb = 0.35f,
            }
        );
        var crash = Add(
            new Track("crash", Drums.Crash)
            {
                Level = -14f,
                Width = 0.6f,
                Reverb = 0.2f,
            }
        );
        var bass = Add(
            new Track("bass", Synths.DriveBass)
            {
                Level = -7.5f,
                Duck = 0.62f,
                Looseness = 0,
            }
        );
        var arpeggio = Add(
            new Track("arpeggio", Synths.Pluck)
            {
                Level = -8.5f,
                Width = 0.55f,
                Reverb = 0.2f,
                Echo = 0.3f,
                Duck = 0.35f,
                HighPass = 240,
                Sweep = Opening,
                Looseness = 0,
            }
        );
        var pad = Add(
            new Track("pad", Synths.Pad(0.35f, 2600f))
            {
                Level = -8f,
                Width = 0.9f,
                Reverb = 0.3f,
                Duck = 0.55f,
                HighPass = 190,
                Sweep = Opening,
            }
        );
        var lead = Add(
            new Track("lead", Synths.Lead(3600f))
            {
                Level = -2.5f,
                Reverb = 0.3f,
                Echo = 0.32f,
                Duck = 0.15f,
                HighPass = 220,
            }
        );
        var second = Add(
            new Track("second", Synths.Lead(2400f, pulse: 0.3f))
            {
                Level = -10f,
                Pan = 0.35f,
                Reverb = 0.35f,
                Echo = 0.25f,
                Duck = 0.2f,
                HighPass = 240,
            }
        );
        var bells = Add(
            new Track("bells", Keys.Vibraphone)
            {
                Level = -11f,
                Pan = -0.35f,
                Reverb = 0.45f,
                Echo = 0.3f,
                HighPass = 300,
            }
        );

        for (int bar = 0; bar < Bars; bar++)
        {
            double at = bar * 4;
            // In these patterns "and" binds tighter than "or", so chorus means bars 16 to 23 or 32
            // to 43. Bars 8 to 15 match no flag and are the verse.
            bool intro = bar < 8,
                chorus = bar is >= 16 and < 24 or >= 32 and < 44,
                bridge = bar is >= 24 and < 32,
                outro = bar >= 44;
            bool quietBridge = bar is >= 24 and < 28;
            // Both choruses start on a multiple of eight, so each begins at index 0. The second is
            // twelve bars long and wraps: bar 40 is back at index 0, and bars 40 to 43 play F, G,
            // Em, Am. Intro, verse and bridge read the Verse chords.
            var harmony = (chorus ? Chorus : Verse)[chorus && bar >= 32 ? (bar - 32) % 8 : bar % 8];
            if (outro)
                harmony = new[] { F, G, Am, Am }[bar - 44];

            // Arpeggio in sixteenths: two runs a bar, the second one an accent higher.
            string[] tones = harmony.Arpeggio.Split(' ');
            // The last bar is left out so that the final chord can ring. Both runs have the same
            // pitches and strengths, with the accent on every fourth sixteenth.
            if (bar < 47)
                for (int i = 0; i < 16; i++)
                    arpeggio.Note(at + i * 0.25, tones[i % 8], 0.2, i % 4 == 0 ? 0.85f : 0.6f);
            pad.Chord(at, harmony.Pad, bar == 47 ? 6 : 4, chorus ? 0.95f : 0.7f);

            // Bass enters halfway through the intro and rests in bars 24 to 27. Bar 47 is skipped
            // because its one long note is written after the loop.
            if (bar >= 4 && !quietBridge && bar < 47)
            {
                bool simple = intro;
                for (int i = 0; i < 8; i++)
                {
                    // Raises the note an octave by moving its digit up: "A1" gives "A" and '1',
                    // and '1' + 1 cast back to char is '2', so "A2". Without the cast the sum is
                    // the number 50 and the result would be "A50". The digit must be below 9.
                    string octave = harmony.Bass[..^1] + (char)(harmony.Bass[^1] + 1);
                    // The pattern "3 or 6" is tested as one, so outside the intro the octave comes
                    // at beats 1.5 and 3 of the bar. Odd steps are louder, which puts the push
                    // between the beats.
                    bass.Note(at + i * 0.5, !simple && i is 3 or 6 ? octave : harmony.Bass, 0.42, i % 2 == 0 ? 0.75f : 0.95f);
                }
            }
            if (bar >= 8 && !quietBridge && bar < 47)
            {
                kick.Pattern(at, chorus ? "X--- X--- X--- X---" : "X--- ---- X-x- ----");
                snare.Pattern(at, "---- X--- ---- X---");
                if (chorus)
                    clap.Pattern(at, "---- x--- ---- x---");
                hat.Pattern(at, chorus ? "x-oo x-oo x-oo x-oo" : "x-o- x-o- x-o- x-o-");
                if (chorus)
                    openHat.Pattern(at, "--x- --x- --x- --x-");
            }
            else if (intro && bar >= 4)
                kick.Pattern(at, "X--- ---- X--- ----");

            // These are the bars just before 8, 16, 24, 32 and 44. The high tom has steps 11 to 13
            // and the low tom 14 to 16, so together they make one run down.
            if (bar is 7 or 15 or 23 or 31 or 43) // fills lead into every new part
            {
                highTom.Pattern(at, "---- ---- --XX X---");
                lowTom.Pattern(at, "---- ---- ---- -XXX");
            }
            // Bar 24 has no crash, as the bridge begins quietly; bar 40 has one because the chorus
            // chords start over there.
            if (bar is 8 or 16 or 32 or 40 or 44)
                crash.Note(at, "C4", 2, 0.9f);
            // Comes on top of the backbeat written above and tightens towards the chorus: quarters
            // for two bars, eighths in bar 30, sixteenths in bar 31.
            if (bridge && bar >= 28)
                snare.Pattern(
                    at,
                    bar < 30 ? "o--- o--- o--- o---"
                        : bar == 30 ? "o-o- o-o- x-x- x-x-"
                        : "xxxx xxxx XXXX XXXX"
                );
        }
        kick.Note(47 * 4, "C4", 0.2, 1f);
        bass.Note(47 * 4, "A1", 3, 0.8f);
        crash.Note(47 * 4, "C4", 2, 0.8f);

        // Each item is a note and its length in beats, with "-" for a rest. This string and the
        // three below add up to 16 beats, or four bars, so they can be joined in pairs without
        // drifting off the chords.
        const string verseTune = "-:1 E4:0.5 A4:0.5 C5:1 B4:1 A4:2.5 -:1.5 -:1 A4:0.5 C5:0.5 F5:1 E5:1 D5:2 B4:2";
        const string verseEnd = "-:1 E4:0.5 A4:0.5 C5:1 E5:1 D5:1.5 C5:0.5 A4:2 F5:1.5 E5:0.5 D5:1 A4:1 B4:1.5 G#4:0.5 E4:2";
        const string hookStart = "C5:0.75 C5:0.75 A4:0.5 C5:1 E5:1 D5:1.5 B4:0.5 G4:2 B4:0.75 B4:0.75 G4:0.5 B4:1 D5:1 C5:1.5 B4:0.5 A4:2";
        const string hookEnd = "C5:0.75 C5:0.75 A4:0.5 C5:1 F5:1 G5:1.5 F5:0.5 D5:2 G5:1.5 E5:0.5 C5:1 E5:1 E5:1.5 D5:0.5 B4:2";
        // Two strings make 32 beats, so the verse tune runs from beat 32 to 64, where the hook
        // starts. The last chorus is 48 beats: the full hook from 128, then its first half from
        // 160, reaching the outro at 176.
        lead.Line(32, verseTune + " " + verseEnd, 0.62f);
        lead.Line(64, hookStart + " " + hookEnd, 0.9f);
        lead.Line(128, hookStart + " " + hookEnd, 0.92f);
        lead.Line(160, hookStart, 0.95f);
        lead.Line(176, "C5:0.75 C5:0.75 A4:0.5 C5:1 E5:1 D5:1.5 B4:0.5 G5:2 E5:4 A4:4", 0.85f);

        second.Line(128, "A4:4 B4:2 D5:2 G4:4 E4:2 A4:2 A4:4 B4:4 C5:4 B4:2 G#4:2", 0.7f);
        second.Line(160, "F5:4 D5:4 E5:4 C5:4", 0.7f);
        bells.Line(96, "E5:1.5 C5:1.5 A4:1 E5:1.5 D5:1.5 C5:1 F5:1.5 C5:1.5 A4:1 G5:1.5 D5:1.5 B4:1", 0.75f);
        bells.Line(112, "E5:1.5 C5:1.5 A4:1 E5:1.5 G5:1.5 A5:1 F5:1.5 A5:1.5 D5:1 G#5:2 B5:2", 0.8f);
        // Lines carry their own start beat, so the bells for the intro can be written after those
        // for the bridge.
        bells.Line(0, "E5:3 C5:1 A4:4 F5:3 C5:1 D5:4", 0.5f);
        bells.Line(16, "E5:3 C5:1 A5:4 F5:3 A5:1 G#5:4", 0.6f);
    }
}
