using Movaria.Game.Options;
using SkiaSharp;

namespace Movaria.Game.Looks;

/// <summary>How a plate looks, on the car and in the field where it is typed.</summary>
public static class LicensePlate
{
    public const int Width = 520,
        Height = 110;

    /// <summary>All that a plate can show, in the order in which a gamepad steps through it.</summary>
    public const string Characters = " ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-.";

    private const float Band = 46,
        Margin = 18;

    private static readonly SKColor BandBlue = new(0xFF1746A8);
    private static readonly TextStyle Lettering = new()
    {
        Size = 100,
        Weight = 700,
        Width = 75,
        Tracking = 3,
    };

    /// <summary>Paints it at the origin.</summary>
    /// <param name="cursor">The place in the text to mark; that after its end counts as one.</param>
    public static void Paint(Painter painter, string text, int? cursor = null)
    {
        var plate = SKRect.Create(Width, Height);
        painter.Fill(plate, Palette.Paper, Corner.Large);
        // Where speeds are in miles, plates have no band, and blue letters.
        var (band, ink) = SpeedConverter.IsMetric() ? (Band, Palette.Ink) : (0, BandBlue);
        if (band > 0)
        {
            painter.Fill(SKRect.Create(3, 3, band, Height - 6), BandBlue, Corner.Medium);
            painter.Icon(Symbol.Steering, SKRect.Create(11, 39, 32, 32), Palette.Amber);
        }
        painter.Outline(SKRect.Inflate(plate, -2, -2), Palette.Ink, 3, Corner.Large);

        var shaped = TextShaper.Shape(cursor == text.Length ? text + "_" : text, Lettering);
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.Translate((Width + band) / 2, 0);
        canvas.Scale(MathF.Min(1, (Width - band - 2 * Margin) / MathF.Max(1, shaped.Width)), 1);
        canvas.Translate(-shaped.Width / 2, 0);
        if (cursor is { } index)
            painter.Fill(new SKRect(shaped.Carets[index] - 2, 9, shaped.Carets[index + 1], Height - 9), Palette.Signal, Corner.Small);
        painter.Text(shaped, 0, Height / 2f + Lettering.Size * 0.355f, ink);
        canvas.Restore();
    }
}
