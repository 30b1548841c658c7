/*
 * Gives WinterSong two eight-bar sections, the refrain ending on E7 to lead back to A6.
 */
namespace Movaria.SoundTool.Music.Songs.Winter;

/// <summary>Hooves on a frozen lane, a little too fast.</summary>
public sealed class SleighInThirdGear() : WinterSong("Sleigh in Third Gear", "A", 126)
{
    /// <summary>
    /// Makes Compose choose short offbeat piano chords, a bass on root and fifth, and steady
    /// eighths on the bells.
    /// </summary>
    protected override bool Trots => true;
    protected override (string, string) Verse =>
        (
            "A6 | F#m7 | Bm7 | E7 | A6 | F#7 | Bm7 E7 | A6",
            "c e f e c2 e2 | a2 f2 e4 | d f a f d2 f2 | g2 e2 B4 | c e f e a2 e2 | ^a2 f2 e2 c2 | d2 f2 e2 g2 | a4 z4 |"
        );
    protected override (string, string) Refrain =>
        ("D | Dm6 | A/C# | F#m7 | B7 | % | E7sus4 | E7", "f4 a3 f | =f4 d4 | e4 a3 e | c6 z2 | ^d2 f2 a2 f2 | b4 f4 | a2 e2 B2 e2 | g4 z4 |");
}
