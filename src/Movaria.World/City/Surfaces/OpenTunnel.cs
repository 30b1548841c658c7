using Movaria.City.Landscape.Land;
using Movaria.City.Plan;
using Movaria.City.Props;
using Movaria.Roads.Geometry;

namespace Movaria.City.Surfaces;

/// <summary>A concrete tube round a road, with a front wall at each mouth. The land lies over it.</summary>
internal static class OpenTunnel
{
    /// <summary>From the road to the ground above.</summary>
    public const float Cover = 7.4f;

    private const float Clear = 5.4f,
        Wall = .7f,
        Haunch = 1.1f,
        LampSpacing = 18,
        WingWidth = 7;

    public static void Build(CityChunk chunk, RoadShape road, float a, float b, Medians medians)
    {
        var solid = chunk.SolidBuilder;
        float left = road.Kerb(-1) - .5f,
            right = road.Kerb(1) + .5f;
        Vector3 P(float s, float x, float y) => road.Place(s, x) + new Vector3(0, y, 0);
        solid.Quad("Tiles", P(b, right, -.2f), P(b, right, Clear), P(a, right, Clear), P(a, right, -.2f));
        solid.Quad("Tiles", P(a, left, -.2f), P(a, left, Clear), P(b, left, Clear), P(b, left, -.2f));
        solid.Quad("Concrete", P(a, left, Clear), P(a, right, Clear), P(b, right, Clear), P(b, left, Clear));
        foreach (var edge in new[] { left, right - .5f })
            solid.Quad("Concrete", P(a, edge, 0), P(b, edge, 0), P(b, edge + .5f, 0), P(a, edge + .5f, 0));
        // Slanted corners under the ceiling. Where the hill is low, a bit of its ground would show there.
        solid.Quad("Concrete", P(b, right, Clear - Haunch), P(b, right - Haunch, Clear), P(a, right - Haunch, Clear), P(a, right, Clear - Haunch));
        solid.Quad("Concrete", P(a, left, Clear - Haunch), P(a, left + Haunch, Clear), P(b, left + Haunch, Clear), P(b, left, Clear - Haunch));
        // Outside, where the hill doesn't reach up to the roof.
        float low = left - Wall,
            high = right + Wall,
            top = Cover - .5f;
        solid.Quad("Concrete", P(a, high, -3), P(a, high, top), P(b, high, top), P(b, high, -3));
        solid.Quad("Concrete", P(b, low, -3), P(b, low, top), P(a, low, top), P(a, low, -3));
        solid.Quad("Concrete", P(a, low, top), P(b, low, top), P(b, high, top), P(a, high, top));
        foreach (var x in new[] { left + 2, right - 2 })
            solid.Quad(
                "TunnelLamp",
                P(a + .5f, x - .2f, Clear - .05f),
                P(a + .5f, x + .2f, Clear - .05f),
                P(b - .5f, x + .2f, Clear - .05f),
                P(b - .5f, x - .2f, Clear - .05f)
            );
        if (MathF.Floor(a / LampSpacing) != MathF.Floor(b / LampSpacing))
            chunk.Lamps.Add(new StreetLamp(P(b, road.Middle, 4.6f), Place.Cool * .55f, 18, IsInTunnel: true));
        if (!road.IsInTunnel(a - (b - a) / 2))
        {
            Mouth(solid, road, a, low, high);
            if (road.Section.IsOneWay)
                Pier(solid, road, a, medians);
        }
        if (!road.IsInTunnel(b + (b - a) / 2))
            Mouth(solid, road, b, low, high);
    }

    /// <summary>
    /// The land leaves out what would hang into a mouth. Beside the tube, behind the front wall, that opens a hole: a bank closes it, which
    /// lies under the land where there is some.
    /// </summary>
    public static void Fill(MeshBuilder ground, LandPaint paint, RoadShape road, float a, float b)
    {
        const float depth = 6;
        if (!road.IsInTunnel(a - (b - a) / 2))
            Bank(a, MathF.Min(a + depth, b));
        if (!road.IsInTunnel(b + (b - a) / 2))
            Bank(MathF.Max(b - depth, a), b);

        void Bank(float from, float to)
        {
            foreach (var side in new[] { -1, 1 })
            {
                // To the left of a carriageway the ground goes on to the roof of the other one.
                var isBetween = side < 0 && road.Section.IsOneWay;
                var tube = road.Kerb(side) + side * (.5f + Wall);
                (float Out, float Up)[] profile = [(-.1f, Cover - .5f), (WingWidth * .45f, Cover - .7f), (WingWidth, isBetween ? Cover - .9f : -2)];
                for (var i = 0; i + 1 < profile.Length; i++)
                {
                    var (near, far) = side > 0 ? (profile[i], profile[i + 1]) : (profile[i + 1], profile[i]);
                    Vector3 P(float s, (float Out, float Up) step) => road.Place(s, tube + side * step.Out) + Vector3.UnitY * step.Up;
                    var middle = (P(from, near) + P(to, far)) / 2;
                    ground.Tint = paint.TintAt(Ground.Flat(middle), middle.Y, 1);
                    ground.Quad(paint.Soil, P(from, near), P(to, near), P(to, far), P(from, far));
                }
            }
            ground.Tint = Vector3.One;
        }
    }

    private static void Mouth(MeshBuilder solid, RoadShape road, float s, float low, float high)
    {
        var frame = new Frame(road.Place(s, 0), road.Direction(s));
        // To the left of a carriageway is the other one.
        float wing = road.Section.IsOneWay ? .2f : WingWidth;
        solid.Box("Stone", frame, new Vector3(low - wing, Clear, -.5f), new Vector3(high + WingWidth, Cover + 1.4f, .5f), bottom: true);
        solid.Box("Stone", frame, new Vector3(low - wing, -4, -.5f), new Vector3(low + Wall, Clear, .5f));
        solid.Box("Stone", frame, new Vector3(high - Wall, -4, -.5f), new Vector3(high + WingWidth, Clear, .5f));
    }

    /// <summary>
    /// Covers the joint between the front walls of two carriageways, whose courses don't quite meet. Of the two, the one that enters the
    /// tunnel here builds it.
    /// </summary>
    private static void Pier(MeshBuilder solid, RoadShape road, float s, Medians medians)
    {
        // The inner walls begin nearer to their roads, so the pier overlaps both. If it stood out less, its shaded side would look like a slit.
        const float offRoad = 1,
            proud = .3f;
        // Within a tunnel there is no median.
        var before = s - 3;
        if (medians.Beside(road.Place(before, road.Kerb(-1)), road.Outwards(before, -1)) is not { } median)
            return;
        var frame = new Frame(road.Place(s, 0), road.Direction(s));
        solid.Box(
            "Stone",
            frame,
            new Vector3(road.Kerb(-1) - median.Width + offRoad, -4, -.5f - proud),
            new Vector3(road.Kerb(-1) - offRoad, Cover + 1.6f, .5f + proud)
        );
    }
}
