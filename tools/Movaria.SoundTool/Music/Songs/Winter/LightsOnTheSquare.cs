/*
 * Hands WinterSong two eight-bar sections; the refrain stops on D7, which pulls back to the
 * verse's opening G, also when the piece loops.
 */
namespace Movaria.SoundTool.Music.Songs.Winter;

/// <summary>A carol for a market at dusk.</summary>
public sealed class LightsOnTheSquare() : WinterSong("Lights on the Square", "G", 100)
{
    protected override (string, string) Verse =>
        ("G | C/G | G | D | Em | C | Am7 D7 | G", "d2 g2 g2 a2 | g2 e2 e4 | d2 g2 b2 g2 | a6 z2 | b2 g2 e2 g2 | e2 g2 c2 e2 | e2 a2 f2 a2 | g6 z2 |");
    protected override (string, string) Refrain =>
        ("C | G/B | Am7 | Em | C | A7 | D7sus4 | D7", "e3 f g2 e2 | d4 B4 | c3 d e2 a2 | g6 z2 | g3 a g2 e2 | ^c2 e2 a4 | g4 a4 | f6 z2 |");
}
