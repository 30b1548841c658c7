/*
 * Fills the tracks of a 48-bar piece, 192 beats long, with notes. Compose first declares the
 * tracks; one loop over the bars then lays down drums, bass, guitar, piano and strings, taking the
 * chord from Round by bar number modulo 4 and the form from a few bar ranges. The closing chord
 * and the tunes follow after the loop and are placed by absolute beat, so they must be moved by
 * hand when a bar range changes. Notes need not be added in order of time, since Track.Render
 * sorts them by beat.
 */
using Movaria.SoundTool.Music.Instruments;

namespace Movaria.SoundTool.Music.Songs.Velvet;

/// <summary>Radio: sunny disco in F. Four on the floor, a bass that never sits still, scratchy guitar and strings.</summary>
public sealed class SundayBoulevard : Song
{
    public override string Name => "sunday-boulevard";
    public override double Tempo => 118;
    public override int Bars => 48;
    protected override double Swing => 0.08;
    protected override float RoomSeconds => 1.6f;

    /// <summary>
    /// Keys, Guitar and Strings are note names split at spaces for Track.Chord; Bass is name:beats
    /// for Track.Line. Each bass line must add up to 4 beats, because Line knows nothing of bars: a
    /// longer one would run into the next bar's notes.
    /// </summary>
    private sealed record Harmony(string Keys, string Guitar, string Strings, string Bass);

    // Gm9 - C13 - Fmaj9 - Dm9. Each bass line walks into the next chord.
    private static readonly Harmony[] Round =
    [
        new("F3 A3 Bb3 D4", "F4 A4 D5", "D5 Bb4", "G1:0.75 G2:0.25 -:0.5 G1:0.5 F2:0.5 G2:0.5 D2:0.5 B1:0.5"),
        new("E3 A3 Bb3 D4", "E4 A4 D5", "E5 Bb4", "C2:0.75 C3:0.25 -:0.5 C2:0.5 Bb2:0.5 C3:0.5 G2:0.5 E2:0.5"),
        new("E3 G3 A3 C4", "E4 G4 C5", "C5 A4", "F1:0.75 F2:0.25 -:0.5 F1:0.5 E2:0.5 F2:0.5 C2:0.5 C#2:0.5"),
        new("F3 A3 C4 E4", "F4 A4 E5", "F5 A4", "D2:0.75 D3:0.25 -:0.5 D2:0.5 C3:0.5 D3:0.5 A2:0.5 F#2:0.5"),
    ];

    /// <summary>
    /// Door returns a cutoff in Hz that grows by equal ratios, so it opens evenly to the ear: 260
    /// at beat 0, about 1930 at beat 16, nearly 14300 just before beat 32. Its second range, beats
    /// 96 to 128, covers bars 24 to 31 and has to match pause below.
    /// </summary>
    protected override void Compose()
    {
        // The first bars come through a closed door, which then opens; the break does it again.
        static float Door(double beat) =>
            beat < 32 ? 260f * MathF.Pow(55f, (float)(beat / 32))
            : beat is >= 96 and < 128 ? 500f * MathF.Pow(28f, (float)((beat - 96) / 32))
            : 15000f;

        // With Looseness at 0 both the drift and the jitter in Track.Render come to nothing, so
        // the kick keeps the grid and the others move around it.
        var kick = AddKick(new Track("kick", Drums.Kick(52f, 0.26f, 0.55f)) { Level = -4.5f, Looseness = 0 });
        var clap = Add(
            new Track("clap", Drums.Clap)
            {
                Level = -8f,
                Reverb = 0.14f,
                Looseness = 0.001,
            }
        );
        var snare = Add(
            new Track("snare", Drums.Snare(205f, 0.17f, 3800f))
            {
                Level = -7f,
                Reverb = 0.1f,
                Looseness = 0.001,
            }
        );
        var hat = Add(
            new Track("hat", Drums.HiHat(0.055f))
            {
                Level = -12f,
                Pan = 0.25f,
                Looseness = 0.002,
            }
        );
        var openHat = Add(
            new Track("openHat", Drums.HiHat(0.2f))
            {
                Level = -11.5f,
                Pan = 0.2f,
                Looseness = 0.001,
            }
        );
        var shaker = Add(new Track("shaker", Drums.Shaker) { Level = -15f, Pan = -0.4f });
        var crash = Add(
            new Track("crash", Drums.Crash)
            {
                Level = -15f,
                Width = 0.6f,
                Reverb = 0.15f,
            }
        );
        var bass = Add(
            new Track("bass", Synths.FingerBass)
            {
                Level = -7f,
                Duck = 0.38f,
                Looseness = 0.002,
            }
        );
        // Loudness replaces Level, so the gain comes from measuring the whole track after Door has
        // filtered it.
        var guitar = Add(
            new Track("guitar", Guitar.String(0.16f, 6200f))
            {
                Loudness = -22.5f,
                Width = 0.75f,
                Reverb = 0.1f,
                HighPass = 320,
                Sweep = Door,
                Looseness = 0.003,
            }
        );
        var piano = Add(
            new Track("piano", Keys.Piano)
            {
                Level = -11.5f,
                Width = 0.55f,
                Reverb = 0.14f,
                Duck = 0.3f,
                HighPass = 170,
                Sweep = Door,
                Looseness = 0.004,
            }
        );
        // Plays from bar 12, beat 48, when the first opening is over, so only the break closes
        // Door on it.
        var strings = Add(
            new Track("strings", Synths.Pad(0.09f, 4300f, 0.35f))
            {
                Level = -9f,
                Width = 0.85f,
                Reverb = 0.3f,
                Duck = 0.42f,
                HighPass = 300,
                Sweep = Door,
            }
        );
        var lead = Add(
            new Track("lead", Synths.Lead(3000f, pulse: 0.24f))
            {
                Level = -6.5f,
                Pan = 0.05f,
                Reverb = 0.2f,
                Echo = 0.2f,
                HighPass = 240,
            }
        );
        var bells = Add(
            new Track("bells", Keys.Vibraphone)
            {
                Level = -11f,
                Pan = 0.4f,
                Reverb = 0.25f,
                Echo = 0.2f,
                HighPass = 350,
            }
        );

        for (int bar = 0; bar < Bars; bar++)
        {
            double at = bar * 4;
            var harmony = Round[bar % 4];
            // The chorus is bars 16 to 23 and 32 to 45; from bar 46 on, end silences the patterns
            // so that the last chord stands alone.
            bool pause = bar is >= 24 and < 32,
                chorus = bar is >= 16 and < 24 or >= 32 and < 46,
                end = bar >= 46;

            // Bars 24 to 27 get a pattern of rests, which adds no notes. The kick returns at bar
            // 28, and bar 31 thickens to sixteenths on its last beat to lead into the chorus.
            if (!end)
                kick.Pattern(
                    at,
                    pause && bar < 28 ? "---- ---- ---- ----"
                        : bar == 31 ? "X--- X--- X-X- XXXX"
                        : "X--- X--- X--- X---"
                );
            if (bar >= 8 && !pause && !end)
            {
                clap.Pattern(at, bar % 8 == 7 ? "---- X--- ---- X-xx" : "---- X--- ---- X---");
                snare.Pattern(at, "---- x--o -o-- x---");
                openHat.Pattern(at, "--x- --x- --x- --x-");
            }
            if (bar >= 4 && !end)
                hat.Pattern(at, "xoox xoox xoox xoox");
            // && binds tighter than ||, so this covers bars 16 to 23 and 28 to 45: the shaker
            // returns with kick and bass halfway through the break.
            if (chorus || bar >= 28 && !end)
                shaker.Pattern(at, "xoxo xoxo xoxo xoxo");
            // Bar 46 is let through although end is set: its crash falls on beat 184, together
            // with the closing chord.
            if (bar is 8 or 16 or 32 or 40 or 46)
                crash.Note(at, "C4", 2, 0.85f);

            if (bar >= 8 && !(pause && bar < 28) && !end)
                bass.Line(at, harmony.Bass, 0.85f);

            if (!end) // sixteenths from the wrist: most strokes only scratch, a few let the chord through
            {
                const string strokes = "xo-o X-ox o-Xo -oxo";
                double beat = at;
                foreach (char c in strokes)
                {
                    if (c == ' ')
                        continue;
                    // A dash is a silent sixteenth and still moves the beat on, while a space only
                    // groups and takes no time. The two X strokes fall 1 and 2.5 beats into the
                    // bar and are held three times as long as the scratches.
                    if (c != '-')
                        guitar.Chord(
                            beat,
                            harmony.Guitar,
                            c == 'X' ? 0.3 : 0.1,
                            c switch
                            {
                                'X' => 0.95f,
                                'x' => 0.7f,
                                _ => 0.4f,
                            },
                            0.004
                        );
                    beat += 0.25;
                }
                piano.Chord(at, harmony.Keys, 0.4, 0.75f, 0.003);
                piano.Chord(at + 0.75, harmony.Keys, 0.3, 0.55f);
                piano.Chord(at + 1.5, harmony.Keys, 0.8, 0.75f, 0.003);
                piano.Chord(at + 2.75, harmony.Keys, 0.3, 0.55f);
                piano.Chord(at + 3.5, harmony.Keys, 0.4, 0.7f);
            }
            // Held for 3.9 of 4 beats, so each chord is released just before the next.
            if (bar >= 12 && !end)
                strings.Chord(at, harmony.Strings, 3.9, chorus ? 0.9f : 0.6f);
        }

        // Last chord: everybody lands together and lets it ring.
        double close = 46 * 4;
        kick.Note(close, "C4", 0.2, 1f);
        bass.Note(close, "F1", 4, 0.9f);
        piano.Chord(close, "F3 A3 C4 E4 G4", 4, 0.8f, 0.02);
        strings.Chord(close, "C5 A4 G4", 4, 0.8f);

        // Hook and turn are 16 beats each, four bars or one pass through Round, so together they
        // fill the eight bars from beat 64 and again from 128.
        const string hook =
            "D5:0.75 F5:0.75 G5:0.5 -:0.5 A5:0.5 G5:1 F5:0.75 G5:0.75 E5:0.5 -:0.5 C5:0.5 D5:1 E5:0.75 G5:0.75 A5:0.5 -:0.5 C6:0.5 A5:1 G5:0.75 F5:0.75 E5:0.5 F5:2";
        const string turn =
            "D5:0.75 F5:0.75 G5:0.5 -:0.5 A5:0.5 Bb5:1 A5:0.75 G5:0.75 E5:0.5 -:0.5 G5:0.5 A5:1 C6:1.5 A5:0.5 G5:1 E5:1 F5:1.5 E5:0.5 D5:2";
        lead.Line(64, hook + " " + turn, 0.85f);
        lead.Line(128, hook + " " + turn, 0.9f);
        lead.Line(160, hook, 0.9f);
        // The phrases before the last F5 take 8 beats, which puts that note on beat 184 with the
        // closing chord.
        lead.Line(176, "D5:0.75 F5:0.75 G5:0.5 -:0.5 A5:0.5 G5:1 Bb5:0.75 A5:0.75 G5:0.5 E5:2 F5:4", 0.9f);
        // Two lines of 16 beats fill the break, where the lead rests; the one at beat 32 decorates
        // bars 8 to 11, before the lead first enters.
        bells.Line(96, "D5:1 F5:1 A5:2 E5:1 G5:1 Bb5:2 E5:1 G5:1 C6:2 F5:1 A5:1 E6:2", 0.7f);
        bells.Line(112, "D5:1 F5:1 A5:2 E5:1 G5:1 Bb5:2 E5:1 G5:1 C6:2 A5:1 C6:1 F6:2", 0.75f);
        bells.Line(32, "-:2 D6:0.5 A5:0.5 F5:1 -:2 D6:0.5 Bb5:0.5 E5:1 -:2 C6:0.5 G5:0.5 E5:1 -:2 E6:0.5 C6:0.5 A5:1", 0.6f);
    }
}
