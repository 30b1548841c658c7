/*
 * Paints the same 120 by 120 pixel piece of map around the middle of a road, once with names and
 * once without, and expects different pixels.
 */
using Movaria.City.Map;
using Movaria.Roads.Geometry;
using SkiaSharp;

namespace Movaria.World.Tests;

public sealed class MapPainterTests
{
    [Fact]
    public void ALongRoadHasItsNameInItsMiddle()
    {
        var city = Maps.Of("outsideGermany").City;
        var road = city.Plan.Roads.Single(road => road.Road.Id == "lo-sw");
        var middle = Ground.Flat(road.Place(road.Length / 2, 0));
        var painter = new MapPainter(city, MapStyle.Night);

        // The arrays are compared by content, and as only the flag differs between the two prints,
        // a difference comes from the names.
        Assert.NotEqual(Print(withNames: false), Print(withNames: true));

        byte[] Print(bool withNames)
        {
            using var paper = new SKBitmap(120, 120);
            using var canvas = new SKCanvas(paper);
            painter.Paint(canvas, SKRect.Create(120, 120), middle, metres: 60, withNames);
            return paper.Bytes;
        }
    }
}
