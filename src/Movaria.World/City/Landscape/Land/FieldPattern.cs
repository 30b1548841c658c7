using Movaria.Roads.Description;

namespace Movaria.City.Landscape.Land;

/// <summary>Rows of long fields, each with one crop. Their borders cut the triangles of the land, so they are as sharp as a plough makes them.</summary>
internal sealed class FieldPattern
{
    /// <summary>A crop of trees, planted in rows.</summary>
    private const string Olives = "Olives";

    private readonly (Vector3 Colour, string? Standing)[] _crops;
    private readonly Vector2 _way;
    private readonly float _width,
        _length;
    private readonly int _seed;

    private FieldPattern(int seed, float width, float length, params (int Colour, string? Standing)[] crops)
    {
        (_seed, _width, _length, _crops) = (seed, width, length, [.. crops.Select(crop => (LandPaint.Of(crop.Colour), crop.Standing))]);
        var (sin, cos) = MathF.SinCos(new Dice(seed * 5 + 1).Between(.2f, 1.3f));
        _way = new Vector2(cos, sin);
    }

    /// <summary>None where nobody farms.</summary>
    public static FieldPattern? Of(LandShape shape) =>
        shape.Cover switch
        {
            // Rapeseed in flower, young corn, ploughed soil, pasture.
            LandCover.Fields => new(
                shape.Seed,
                105,
                260,
                (0xD9BE2E, "Rape"),
                (0x86924E, null),
                (0x66773E, null),
                (0xD9BE2E, "Rape"),
                (0x86705A, null),
                (0x929A5C, null),
                (0xB5A572, "Wheat")
            ),
            // Wheat, stubble, maize, soil.
            LandCover.Prairie => new(
                shape.Seed,
                210,
                420,
                (0xC9A24E, "Wheat"),
                (0x7C7F38, "Maize"),
                (0xD2B066, null),
                (0x7C7F38, "Maize"),
                (0xBFA058, "Wheat"),
                (0x94734A, null)
            ),
            // Olive groves on red soil, stubble, wheat.
            LandCover.Dry => new(
                shape.Seed,
                120,
                190,
                (0xB98A62, Olives),
                (0xD6BA7C, null),
                (0xA8744E, null),
                (0xB08258, Olives),
                (0xCDA860, "Wheat"),
                (0xC29668, Olives)
            ),
            _ => null,
        };

    /// <summary>Metres along the rows of the crops, and across them.</summary>
    public Vector2 AlongRows(Vector2 p) => new(Vector2.Dot(p, new Vector2(-_way.Y, _way.X)), Vector2.Dot(p, _way));

    public Vector3 CropAt(Vector2 p) => FieldAt(p).Colour;

    /// <summary>The model of a crop that stands high; none on pasture and ploughed soil.</summary>
    public string? StandingAt(Vector2 p) => FieldAt(p).Standing is { } crop and not Olives ? crop : null;

    public bool IsGrove(Vector2 p) => FieldAt(p).Standing == Olives;

    /// <summary>The place that lies so many metres along the rows and across them.</summary>
    public Vector2 InRow(float along, float across) => new Vector2(-_way.Y, _way.X) * along + _way * across;

    private (Vector3 Colour, string? Standing) FieldAt(Vector2 p)
    {
        var (u, v) = On(p);
        var row = (int)MathF.Floor(u / _width);
        return new Dice(_seed + row * 7919 + (int)MathF.Floor((v + Shift(row)) / _length) * 104729).Pick(_crops);
    }

    /// <summary>Pieces of a triangle that each lie in one field.</summary>
    public IEnumerable<List<Vector3>> Cut(Vector3 a, Vector3 b, Vector3 c)
    {
        foreach (var strip in Slices([a, b, c], p => On(new(p.X, p.Z)).Row / _width))
        {
            var middle = strip.Aggregate(Vector3.Add) / strip.Count;
            var shift = Shift((int)MathF.Floor(On(new(middle.X, middle.Z)).Row / _width));
            foreach (var piece in Slices(strip, p => (On(new(p.X, p.Z)).Along + shift) / _length))
                yield return piece;
        }
    }

    private (float Row, float Along) On(Vector2 p) => (Vector2.Dot(p, _way), Vector2.Dot(p, new Vector2(-_way.Y, _way.X)));

    /// <summary>Neighbouring rows don't end in one line.</summary>
    private float Shift(int row) => new Dice(_seed + row * 31).Next() * _length;

    /// <summary>Cuts a convex outline wherever the measure passes a whole number.</summary>
    public static IEnumerable<List<Vector3>> Slices(List<Vector3> outline, Func<Vector3, float> measure)
    {
        float low = outline.Min(measure),
            high = outline.Max(measure);
        var rest = outline;
        for (var cut = MathF.Floor(low) + 1; cut < high; cut++)
        {
            var below = new List<Vector3>();
            var above = new List<Vector3>();
            for (var i = 0; i < rest.Count; i++)
            {
                Vector3 p = rest[i],
                    q = rest[(i + 1) % rest.Count];
                float from = measure(p) - cut,
                    to = measure(q) - cut;
                (from < 0 ? below : above).Add(p);
                if (from < 0 == to < 0)
                    continue;
                // From the lower end, so that both triangles at this edge find the same point.
                var on = from < to ? Vector3.Lerp(p, q, from / (from - to)) : Vector3.Lerp(q, p, to / (to - from));
                below.Add(on);
                above.Add(on);
            }
            if (below.Count > 2)
                yield return below;
            rest = above;
        }
        if (rest.Count > 2)
            yield return rest;
    }
}
