namespace Movaria.SoundTool.Music.Songs.Winter;

/// <summary>A dark road in a minor key, and a lit window in the major.</summary>
public sealed class HomeByMidnight() : WinterSong("Home by Midnight", "Bm", 112)
{
    protected override bool Trots => true;
    protected override (string, string) Verse =>
        (
            "Bm | Em7 | A | Dmaj7 | Gmaj7 | Em6 | F#7sus4 | F#7",
            "B2 d2 f3 d | e2 g2 b4 | a3 g e2 c2 | f6 z2 | g2 f2 d2 B2 | c2 e2 g4 | f4 B4 | ^A6 z2 |"
        );
    protected override (string, string) Refrain =>
        ("D | A/C# | G | D | Em7 | Bm | G F#7 | Bm", "f2 a2 a3 f | e2 a2 a4 | b3 a g2 d2 | f6 z2 | g2 b2 g2 e2 | f3 e d4 | d4 c4 | B6 z2 |");
}
