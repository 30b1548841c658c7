using Movaria.Cars.Body;
using Movaria.Game.Livery.Layers;
using SkiaSharp;

namespace Movaria.Game.Livery.Drawing;

/// <summary>Draws layers onto the sheet of a car. Any thread may call it, with layers that nobody changes meanwhile.</summary>
public static class LiveryPainter
{
    /// <summary>A clear sheet, as wide as high. Skia mixes colours in this order ten times as fast as in any other.</summary>
    public static SKBitmap NewSheet(int size) => new(new SKImageInfo(size, size, SKColorType.Bgra8888, SKAlphaType.Premul));

    public static void Draw(SKBitmap sheet, LiveryMap map, IEnumerable<DecalLayer> layers)
    {
        using var canvas = new SKCanvas(sheet);
        Draw(canvas, sheet.Width, map, layers);
    }

    public static void Draw(SKCanvas sheet, int size, LiveryMap map, IEnumerable<DecalLayer> layers)
    {
        foreach (var layer in layers)
            Draw(sheet, size, map, layer);
    }

    /// <summary>Only within the view that holds its anchor: beside it on the sheet lies quite another side of the car.</summary>
    public static void Draw(SKCanvas sheet, int size, LiveryMap map, DecalLayer layer)
    {
        if (layer.Outline.IsEmpty)
            return;

        sheet.Save();
        sheet.ClipRect(ViewOf(layer, map, size));
        sheet.Concat(PlacementOf(layer, size));
        using var paint = new SKPaint { IsAntialias = true, ColorF = layer.Color };
        sheet.DrawPath(layer.Outline, paint);
        sheet.Restore();
    }

    /// <summary>The pixels that a layer can touch; empty if it draws nothing.</summary>
    internal static SKRectI AreaOf(DecalLayer layer, LiveryMap map, int size)
    {
        if (layer.Outline.IsEmpty)
            return SKRectI.Empty;

        var area = PlacementOf(layer, size).MapRect(layer.Outline.Bounds);
        area.Inflate(1, 1); // soft edges
        var pixels = SKRectI.Ceiling(SKRect.Intersect(area, ViewOf(layer, map, size)), outwards: true);
        return pixels is { Width: > 0, Height: > 0 } ? pixels : SKRectI.Empty;
    }

    // Layers count upwards, rows downwards.
    private static SKMatrix PlacementOf(DecalLayer layer, int size) =>
        layer.Placement.PostConcat(SKMatrix.CreateScale(size, -size)).PostConcat(SKMatrix.CreateTranslation(0, size));

    private static SKRect ViewOf(DecalLayer layer, LiveryMap map, int size)
    {
        var (corner, extent) = map.AreaOf(map.ViewAt(layer.UvPosition with { Y = 1 - layer.UvPosition.Y }));
        return SKRect.Create(corner.X * size, corner.Y * size, extent.X * size, extent.Y * size);
    }
}
