using SkiaSharp;

namespace Movaria.Game.Livery.Layers;

/// <summary>Shapes of decals and texts, in units of the sheet's width, with y upwards and their centre at the origin.</summary>
internal static class Outlines
{
    /// <param name="path">With y downwards, as Skia and drawing programs have it.</param>
    public static SKPath Centred(SKPath path, float scale)
    {
        var bounds = path.TightBounds;
        return Transformed(path, SKMatrix.CreateTranslation(-bounds.MidX, -bounds.MidY).PostConcat(SKMatrix.CreateScale(scale, -scale)));
    }

    public static SKPath Transformed(SKPath path, SKMatrix matrix)
    {
        var result = new SKPath();
        path.Transform(matrix, result);
        _ = result.Bounds; // Skia keeps them, and other threads will only read.
        return result;
    }
}
