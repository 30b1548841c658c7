/*
 * Scatters groups of potholes along a road, except on cobbles and bridges. Build picks the places
 * and Hole draws each one as three rings. The dice are seeded with the road's number, so a road
 * gets the same holes each time it is built.
 */
using Movaria.City.Plan;
using Movaria.City.Props;

namespace Movaria.City.Surfaces;

/// <summary>Holes that frost has broken into the asphalt, ringed by loose crumbs; where there are two or more, a cone stands beside them.</summary>
internal static class Potholes
{
    private const float Spacing = 23;
    private const int Corners = 9;

    public static void Build(CityChunk chunk, RoadShape road)
    {
        if (road.Road.Cobbled || road.Road.Bridge)
            return;
        var dice = new Dice(road.Section.Number * 97 + 11);
        // Groups follow at 13.8 to 34.5 m and keep 12 m from both ends, so a road of 24 m or less
        // has none.
        for (var s = 12f; s < road.Length - 12; s += Spacing * dice.Between(.6f, 1.5f))
        {
            float left = road.Kerb(-1) + road.Kind.Margin + .8f,
                right = road.Kerb(1) - road.Kind.Margin - .8f,
                x = dice.Between(left, right);
            var count = dice.Whole(1, 3);
            for (var i = 0; i < count; i++)
                Hole(chunk.MarksBuilder, road, s + i * dice.Between(.9f, 1.6f), x + dice.Between(-.5f, .5f), dice.Between(.26f, .58f), ref dice);
            // Only a road with parking gets a cone, and then by chance.
            if (count > 1 && road.Kind.HasParking && dice.Chance(.3f))
                chunk.Add("Cone", road.Place(s, road.Kerb(1) - .5f), road.Direction(s));
        }
    }

    private static void Hole(MeshBuilder mesh, RoadShape road, float at, float x, float radius, ref Dice dice)
    {
        // The rim is rolled once, so that all three rings have the same ragged outline.
        Span<float> rim = stackalloc float[Corners];
        for (var i = 0; i < Corners; i++)
            rim[i] = radius * dice.Between(.7f, 1.2f);
        foreach (var (share, tone) in new[] { (1.35f, .62f), (1, .1f), (.6f, .3f) })
        {
            mesh.Tint = new Vector3(tone, tone * .95f, tone * .88f);
            // The remainder closes the ring: the last triangle goes back to the first corner's
            // radius.
            for (var i = 0; i < Corners; i++)
                mesh.Triangle("AsphaltPatch", On(-1, 0), On(i + 1, rim[(i + 1) % Corners] * share), On(i, rim[i] * share));
        }
        mesh.Tint = Vector3.One;

        Vector3 On(int corner, float reach)
        {
            var (sin, cos) = MathF.SinCos(corner * MathF.Tau / Corners);
            // Longer along the road, as wheels widen it.
            return road.Place(at + sin * reach * 1.4f, x + cos * reach) + new Vector3(0, RoadMarkings.Lift, 0);
        }
    }
}
