/*
 * Names the colours that MapPainter prints with, one for each role on the map, and provides a dark
 * set of them.
 */
using SkiaSharp;

namespace Movaria.City.Map;

/// <summary>Colours of the printed map.</summary>
public sealed record MapStyle(
    SKColor Land,
    SKColor Built,
    SKColor House,
    SKColor Green,
    SKColor Water,
    SKColor Road,
    SKColor MainRoad,
    SKColor Highway,
    SKColor Casing,
    SKColor Rail,
    SKColor Text,
    SKColor Halo
)
{
    /// <summary>
    /// Given by position, and as they share one type, the compiler won't notice two that are
    /// swapped.
    /// </summary>
    public static readonly MapStyle Night = new(
        SKColor.Parse("#1E2A2C"),
        SKColor.Parse("#263236"),
        SKColor.Parse("#303E43"),
        SKColor.Parse("#21392F"),
        SKColor.Parse("#14303F"),
        SKColor.Parse("#5A6A70"),
        SKColor.Parse("#7C8C90"),
        SKColor.Parse("#D98E2B"),
        SKColor.Parse("#1A2426"),
        SKColor.Parse("#6B7478"),
        SKColor.Parse("#E3E8E6"),
        new SKColor(18, 26, 28, 220)
    );
}
