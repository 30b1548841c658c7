/*
 * Sets two museums side by side on the lawn, each with a collider, a forecourt and two flagpoles.
 * Furnish reads Styles, so a subclass can change the pair without touching the layout.
 */
using Movaria.City.Props;
using Movaria.City.Surfaces;

namespace Movaria.City.Landmarks;

/// <summary>Two museums on the lawn of a mall.</summary>
internal class Museums : MallGrounds
{
    private protected virtual (MuseumStyle Left, MuseumStyle Right) Styles => (MuseumStyle.Ribbed, MuseumStyle.Plain);

    protected override void Furnish(CityChunk chunk, Frame frame, float deep, Func<Vector3, float, bool> isIn, ref Dice dice)
    {
        foreach (var (x, style) in new[] { (-34f, Styles.Left), (34, Styles.Right) })
        {
            // Halls 54 wide at -34 and 34 leave a gap of 14 in the middle. They start 29 from the
            // drive and are deep - 36 long, so 7 stay free behind; deep must be more than 36.
            var site = frame with { Origin = frame.At(x, -StreetSurface.KerbHeight, 29) };
            var (f, height) = Monuments.Museum(chunk.FineBuilder, chunk.CoarseBuilder, site, wide: 54, deep - 36, style);
            chunk.Colliders.Add(new BuildingCollider(f, height));
            chunk.GroundBuilder.Patch("Forecourt", frame, x - 10, x + 10, 19, 29, .014f);
            foreach (var side in new[] { -14, 14 })
                chunk.Add("FlagPole", frame.At(x + side, 0, 25), frame.Forward);
        }
    }
}

internal sealed class DomedMuseums : Museums
{
    private protected override (MuseumStyle Left, MuseumStyle Right) Styles => (MuseumStyle.Plain, MuseumStyle.Domed);
}
