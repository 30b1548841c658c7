using Movaria.City.Plan;
using Movaria.City.Props;

namespace Movaria.City.Surfaces;

/// <summary>The lower level of a street: columns along its kerbs, a promenade as its roof, and amber light below.</summary>
internal static class CoveredStreet
{
    private const float Clear = 5.3f,
        Slab = .9f,
        Bay = 9;

    private static readonly Vector3 Steel = new(.30f, .34f, .30f),
        Amber = new(120, 62, 17);

    public static void Build(CityChunk chunk, RoadShape road)
    {
        if (road.Road.Tunnel is not { } covered)
            return;
        float from = covered[0] * road.Length,
            to = covered[1] * road.Length;
        var bays = Math.Max(1, (int)MathF.Round((to - from) / Bay));
        for (var i = 0; i < bays; i++)
            Roof(chunk, road, from + (to - from) * i / bays, from + (to - from) * (i + 1) / bays);
        for (var i = 0; i <= bays; i++)
            Columns(chunk.SolidBuilder, road, from + (to - from) * i / bays);
        chunk.SolidBuilder.Tint = Vector3.One;
    }

    private static void Roof(CityChunk chunk, RoadShape road, float a, float b)
    {
        var solid = chunk.SolidBuilder;
        float left = road.Back(-1),
            right = road.Back(1),
            top = Clear + Slab;
        Vector3 P(float s, float x, float y) => road.Place(s, x) + new Vector3(0, y, 0);
        solid.Tint = new Vector3(.52f, .5f, .46f);
        solid.Quad("Concrete", P(a, left, Clear), P(a, right, Clear), P(b, right, Clear), P(b, left, Clear));
        solid.Tint = Vector3.One;
        solid.Quad("Stone", P(a, right, Clear), P(a, right, top + .2f), P(b, right, top + .2f), P(b, right, Clear));
        solid.Quad("Stone", P(b, left, Clear), P(b, left, top + .2f), P(a, left, top + .2f), P(a, left, Clear));
        solid.Quad("Forecourt", P(a, left, top), P(b, left, top), P(b, right, top), P(a, right, top));
        foreach (var x in new[] { left + .15f, right - .15f })
            solid.Railing(P(a, x, top), P(b, x, top), height: 1.1f, panel: 1.12f);
        var middle = (a + b) / 2;
        chunk.Add("Planter", P(middle, left + 1.2f, top), road.Direction(middle));
        chunk.Add("Bench", P(middle, right - 1.2f, top), road.Direction(middle));
        foreach (var x in new[] { road.Kerb(-1) * .55f, road.Kerb(1) * .55f })
        {
            solid.Tint = new Vector3(1, .62f, .28f);
            solid.Quad(
                "TunnelLamp",
                P(middle - .7f, x - .14f, Clear - .04f),
                P(middle - .7f, x + .14f, Clear - .04f),
                P(middle + .7f, x + .14f, Clear - .04f),
                P(middle + .7f, x - .14f, Clear - .04f)
            );
        }
        solid.Tint = Vector3.One;
        chunk.Lamps.Add(new StreetLamp(P(middle, road.Middle, Clear - .5f), Amber, 17, IsInTunnel: true));
    }

    private static void Columns(MeshBuilder solid, RoadShape road, float s)
    {
        var frame = new Frame(road.Place(s, 0), road.Direction(s));
        solid.Tint = Steel;
        solid.Box("PaintedMetal", frame, new Vector3(road.Back(-1), Clear - .55f, -.22f), new Vector3(road.Back(1), Clear, .22f), bottom: true);
        foreach (var side in new[] { -1, 1 })
        {
            float x = road.Kerb(side) + side * .6f;
            solid.Tint = Steel;
            solid.Box("PaintedMetal", frame, new Vector3(x - .24f, 0, -.24f), new Vector3(x + .24f, Clear - .5f, .24f));
            solid.Tint = new Vector3(.8f, .58f, .08f);
            solid.Box("PaintedMetal", frame, new Vector3(x - .26f, .5f, -.26f), new Vector3(x + .26f, 1.4f, .26f));
        }
    }
}
