using Movaria.City;
using Movaria.City.Map;
using SkiaSharp;

namespace Movaria.Game.Navigation;

/// <summary>The printed map of a city: its streets as one picture, and its names to lay over it.</summary>
public sealed class MinimapProfile
{
    private const int Pixels = 2560;
    private const float Margin = 90;

    private readonly MapPainter _painter;

    /// <summary>The map in full, half and quarter size.</summary>
    private readonly SKImage[] _sizes;

    /// <summary>Takes some tenths of a second: make it on a background thread.</summary>
    public MinimapProfile(GeneratedCity city)
    {
        var points = city.Plan.Network.Lanes.SelectMany(lane => lane.Curve.Points.ToArray()).ToList();
        Vector3 min = points.Aggregate(Vector3.Min),
            max = points.Aggregate(Vector3.Max),
            middle = (min + max) / 2;
        float half = MathF.Max(max.X - min.X, max.Z - min.Z) / 2 + Margin;
        Limits = new GPSUtils.MapLimits(middle.X - half, middle.X + half, middle.Z - half, middle.Z + half);

        _painter = new MapPainter(city, MapStyle.Night);
        using var surface = SKSurface.Create(new SKImageInfo(Pixels, Pixels));
        _painter.Paint(surface.Canvas, SKRect.Create(Pixels, Pixels), Limits.Centre, 2 * half, withNames: false);
        var full = surface.Snapshot();
        _sizes = [full, Shrunk(full, Pixels / 2), Shrunk(full, Pixels / 4)];
    }

    public GPSUtils.MapLimits Limits { get; }

    public void Paint(Painter painter, in MapView view, bool withNames)
    {
        var canvas = painter.Canvas;
        painter.Fill(view.Area, MapStyle.Night.Land);
        canvas.Save();
        canvas.Translate(view.Pivot);
        canvas.Scale(view.Scale);
        canvas.RotateDegrees(-view.Heading);
        // Paper counts downwards, the world's z upwards.
        canvas.Translate(-view.Centre.X, view.Centre.Y);
        var land = new SKRect(Limits.minX, -Limits.maxZ, Limits.maxX, -Limits.minZ);
        painter.Photo(SizeFor(view.Scale * land.Width), land);
        if (withNames)
            _painter.PaintNames(canvas, view.Scale);
        canvas.Restore();
    }

    private static SKImage Shrunk(SKImage picture, int pixels)
    {
        using var surface = SKSurface.Create(new SKImageInfo(pixels, pixels));
        surface.Canvas.DrawImage(picture, SKRect.Create(pixels, pixels), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        return surface.Snapshot();
    }

    // The first view of each size uploads it: a quarter of the pixels takes a quarter of the time.
    private SKImage SizeFor(float pixels)
    {
        int size = _sizes.Length - 1;
        while (size > 0 && _sizes[size].Width < pixels)
            size--;
        return _sizes[size];
    }
}
