using Movaria.City;
using Movaria.City.Map;
using SkiaSharp;

namespace Movaria.Game.Navigation;

/// <summary>The printed map of a city: its streets as one picture, and its names to lay over it.</summary>
public sealed class MinimapProfile
{
    private const int Pixels = 2560;
    private const float Margin = 90;

    private readonly Lazy<(MapPainter Painter, TiledPicture Picture)> _print;

    public MinimapProfile(GeneratedCity city)
    {
        var points = city.Plan.Network.Lanes.SelectMany(lane => lane.Curve.Points.ToArray()).ToList();
        Vector3 min = points.Aggregate(Vector3.Min),
            max = points.Aggregate(Vector3.Max),
            middle = (min + max) / 2;
        float half = MathF.Max(max.X - min.X, max.Z - min.Z) / 2 + Margin;
        Limits = new GPSUtils.MapLimits(middle.X - half, middle.X + half, middle.Z - half, middle.Z + half);

        _print = new(() => Print(city, 2 * half));
    }

    public GPSUtils.MapLimits Limits { get; }

    /// <summary>Takes some tenths of a second: call it on a background thread, before the first <see cref="Paint"/>.</summary>
    public void Print() => _ = _print.Value;

    /// <returns>False if parts are still coarse: paint again in the next frame.</returns>
    public bool Paint(Painter painter, in MapView view)
    {
        painter.Fill(view.Area, MapStyle.Night.Land);
        CountInMetres(painter.Canvas, view);
        var land = new SKRect(Limits.minX, -Limits.maxZ, Limits.maxX, -Limits.minZ);
        bool isSharp = _print.Value.Picture.Paint(painter, land, view.Scale * land.Width);
        painter.Canvas.Restore();
        return isSharp;
    }

    /// <summary>Streets and districts. They come after a route, which would cross them out.</summary>
    public void PaintNames(Painter painter, in MapView view)
    {
        CountInMetres(painter.Canvas, view);
        _print.Value.Painter.PaintNames(painter.Canvas, view.Scale);
        painter.Canvas.Restore();
    }

    /// <summary>Until the canvas is restored.</summary>
    private static void CountInMetres(SKCanvas canvas, in MapView view)
    {
        canvas.Save();
        canvas.Translate(view.Pivot);
        canvas.Scale(view.Scale);
        canvas.RotateDegrees(-view.Heading);
        // Paper counts downwards, the world's z upwards.
        canvas.Translate(-view.Centre.X, view.Centre.Y);
    }

    private (MapPainter, TiledPicture) Print(GeneratedCity city, float metres)
    {
        var painter = new MapPainter(city, MapStyle.Night);
        using var surface = SKSurface.Create(new SKImageInfo(Pixels, Pixels));
        painter.Paint(surface.Canvas, SKRect.Create(Pixels, Pixels), Limits.Centre, metres, withNames: false);
        using var picture = surface.Snapshot();
        return (painter, new TiledPicture(picture));
    }
}
