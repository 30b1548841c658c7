using SkiaSharp;

namespace Movaria.Interface.Rendering;

/// <summary>
/// Warms up the shaders: Skia and the driver compile one for each kind of shape when it is first drawn. So each kind is
/// drawn unseen, one in each frame that has nothing else to paint, and no screen has to wait for a dozen of them as it
/// opens.
/// </summary>
internal static class Rehearsal
{
    public const int Size = 128;

    private static readonly SKRect Area = SKRect.Create(20.5f, 20.5f, 80, 60);
    private static readonly SKPoint Middle = new(64, 64);
    private static readonly SKColor Colour = Palette.Signal.WithAlpha(200);

    private static readonly Action<Painter>[] Shapes =
    [
        painter => painter.Fill(Area, Colour),
        painter => painter.Fill(Area, Colour, Corner.Small),
        painter => painter.Fill(Area, Colour, Corner.Small, Corner.Lean),
        painter => painter.Outline(Area, Colour, 2, Corner.Small),
        painter => painter.Outline(Area, Colour, 1, Corner.Small, Corner.Lean),
        painter => painter.Fill(Area, Brush.Linear(90, Colour, Palette.Ink)),
        painter => painter.Fill(Area, Brush.Linear(90, Colour, Palette.Ink, Colour)),
        painter => painter.Fill(Area, Brush.Linear(90, Palette.Signal, Palette.Ink), Corner.Small, Corner.Lean),
        painter => painter.Fill(Area, Brush.Radial(Colour, Palette.Ink), Corner.Small),
        painter => painter.Shadow(Area, Corner.Medium, 32, 10, Colour),
        painter => painter.Glow(Area, Colour, Corner.Small, 18, Corner.Lean),
        painter => painter.Circle(Middle, 20, Colour),
        painter => painter.Ring(Middle, 20, Colour, 2),
        painter => painter.Arc(Middle, 40, 10, 100, Colour, 8),
        painter => painter.Line(10, 10, 100, 60, Colour, 3),
        painter => painter.Icon(Symbol.Star, Area, Colour),
        painter => painter.TextAt("Movaria", TypeScale.Title, Middle, Colour),
        painter => painter.Photo(Sample(), Area),
        painter => painter.Piece(Sample(), Area),
        painter => painter.Image(Sample(), SKRect.Create(Size, Size), Area),
        painter =>
        {
            painter.BeginMask(Area);
            painter.Fill(Area, Colour);
            painter.EndMask(Area, horizontal: false, 10, 10);
        },
    ];

    /// <summary>Each shape at full strength and fading: an opaque one is blended in another way.</summary>
    public static IEnumerable<Action<Painter>> Steps() =>
        Shapes.SelectMany(
            shape => (float[])[1, 0.5f],
            (shape, alpha) =>
                (Action<Painter>)(
                    painter =>
                    {
                        painter.Alpha = alpha;
                        shape(painter);
                        painter.Alpha = 1;
                    }
                )
        );

    private static SKImage Sample()
    {
        using var surface = SKSurface.Create(new SKImageInfo(Size, Size, SKColorType.Rgba8888, SKAlphaType.Opaque));
        return surface.Snapshot();
    }
}
