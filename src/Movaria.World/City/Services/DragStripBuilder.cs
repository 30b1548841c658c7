/*
 * Cuts each drag strip into pieces of 48 and offers them as pairs of a place and an action, to be
 * run later with the chunk they belong to. Pave builds one length of track with banks, rubber,
 * lines and lamps; Drive adds the way in from the street, once per strip. Both work in the strip's
 * frame, where z runs along the track and the start is at 0.
 */
using Movaria.City.Plan;
using Movaria.City.Props;
using Movaria.City.Surfaces;
using Movaria.Roads.Geometry;

namespace Movaria.City.Services;

/// <summary>Paves a drag strip, paints its lines, and lets the pavement down where cars drive onto it.</summary>
internal static class DragStripBuilder
{
    private const float Piece = 48,
        Height = StreetSurface.KerbHeight + .015f,
        Bank = 4.5f;

    public static IEnumerable<(Vector2 Middle, Action<CityChunk> Build)> Pieces(CityPlan plan)
    {
        foreach (var strip in plan.Strips)
        {
            for (var z = -DragStrip.Behind; z < DragStrip.Length + DragStrip.RunOut; z += Piece)
            {
                // The actions run after the loop has moved on. They need these copies, since z is
                // one variable shared by all rounds.
                var (from, to) = (z, MathF.Min(z + Piece, DragStrip.Length + DragStrip.RunOut));
                yield return (Ground.Flat(strip.Frame.At(0, 0, (from + to) / 2)), chunk => Pave(chunk, strip.Frame, from, to));
            }
            yield return (Ground.Flat(strip.Frame.Origin), chunk => Drive(chunk, strip));
        }
    }

    private static void Pave(CityChunk chunk, Frame f, float from, float to)
    {
        const float half = DragStrip.HalfWidth,
            paint = Height + RoadMarkings.Lift;
        var (ground, marks) = (chunk.GroundBuilder, chunk.MarksBuilder);
        ground.Patch("Asphalt", f, -half, half, from, to, Height);
        foreach (var side in new[] { -1, 1 })
        {
            Vector3 P(float x, float y, float z) => f.At(side * x, y, z);
            // Mirroring x would turn the bank's face downwards on one side; swapping its ends
            // turns it back.
            var (near, far) = side > 0 ? (from, to) : (to, from);
            ground.Quad("Grass", P(half, Height, near), P(half, Height, far), P(half + Bank, -1.3f, far), P(half + Bank, -1.3f, near));
            marks.Patch("Marking", f, side * DragStrip.LaneWidth - .08f, side * DragStrip.LaneWidth + .08f, from, to, paint);
            // Rubber from the starts and from the braking.
            marks.Tint = new Vector3(from < 60 ? .3f : .6f);
            foreach (var wheel in new[] { -.8f, .8f })
                marks.Patch("AsphaltPatch", f, side * 2.5f + wheel - .3f, side * 2.5f + wheel + .3f, from, to, paint);
            marks.Tint = Vector3.One;
        }
        // Dashes sit at multiples of 8 along the whole strip, wherever a piece begins: from 20 the
        // first is at 24. The one that starts exactly at the end is left to the next piece.
        for (var z = MathF.Ceiling(from / 8) * 8; z < to; z += 8)
            marks.Patch("Marking", f, -.08f, .08f, z, MathF.Min(z + 4, to), paint);
        foreach (var line in new[] { 0, DragStrip.Length })
            if (line >= from && line < to)
                for (var x = -5f; x < 4.9f; x += .5f)
                for (var row = 0; row < 2; row++)
                    if ((int)MathF.Round(x * 2 + row) % 2 == 0)
                        marks.Patch("Marking", f, x, x + .5f, line + row * .5f, line + (row + 1) * .5f, paint);
        for (var z = MathF.Ceiling(from / Piece) * Piece; z < to; z += Piece)
            chunk.Lamp(f.At(half - .5f, Height, z), -Ground.Flat(f.Right), Place.Cool * 2, range: 24);
    }

    private static void Drive(CityChunk chunk, DragStrip strip)
    {
        var (f, mesh) = (strip.Frame, chunk.GroundBuilder);
        const float from = -DragStrip.Behind,
            to = from + DragStrip.DriveWidth,
            edge = -DragStrip.HalfWidth;
        if (!strip.IsAtStreet)
        {
            // Slightly lower than the track, because the two overlap by .1 and would flicker at
            // equal height.
            mesh.Patch("AsphaltOld", f, edge - DragStrip.Gap - .1f, edge + .1f, from, to, Height - .002f);
            return;
        }
        // Towards the street x falls. From here the ramp climbs from .012 to the full height
        // within 1.22.
        var kerb = edge - DragStrip.Gap - strip.Pavement;
        mesh.Patch("AsphaltOld", f, kerb + 1.1f, edge + .1f, from, to, Height);
        mesh.Quad(
            "Kerb",
            f.At(kerb - .12f, .012f, from),
            f.At(kerb - .12f, .012f, to),
            f.At(kerb + 1.1f, Height, to),
            f.At(kerb + 1.1f, Height, from)
        );
    }
}
