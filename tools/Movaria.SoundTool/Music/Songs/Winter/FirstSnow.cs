/*
 * Supplies chords and tune for two sections of eight bars, which WinterSong.Compose plays in turn,
 * twice each; Trots stays false, so the piano holds its chords.
 */
namespace Movaria.SoundTool.Music.Songs.Winter;

/// <summary>A tune that drifts down step by step.</summary>
public sealed class FirstSnow() : WinterSong("First Snow", "D", 84)
{
    protected override (string, string) Verse =>
        (
            "D | F#m7 | Gmaj7 | D/F# | Em7 | Bm7 | Gmaj7 | A7sus4 A7",
            "a3 g f2 d2 | e4 c4 | b3 a g2 f2 | f6 z2 | g3 f e2 B2 | d4 f4 | B2 d2 g2 f2 | e6 z2 |"
        );
    protected override (string, string) Refrain =>
        ("G | A | F#m7 | Bm7 | Em7 | Gm6 | D/A A7 | D", "d2 g2 b4 | a3 g e4 | c2 f2 a4 | f3 e d4 | e2 g2 b2 g2 | _b4 g2 e2 | f4 e4 | d6 z2 |");
}
