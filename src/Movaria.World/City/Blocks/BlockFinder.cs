/*
 * Turns the street network into closed outlines, one for each area the streets enclose, and one
 * for each outer rim of a connected town. Find treats a street as two directed sides and takes
 * each side out of a set as it walks it, so a side ends up in exactly one outline. Outline, bridge
 * flags and heights are parallel lists: flag i belongs to the edge from point i to the next. The
 * sign of the area tells a block from an outer rim, and UseOf then gives the block its land use.
 */
using Movaria.City.Plan;
using Movaria.Roads.Description;

namespace Movaria.City.Blocks;

/// <summary>Walks along the left side of every road, turning left at each junction, until it is round the block.</summary>
internal static class BlockFinder
{
    public static (List<Block> Blocks, List<Block> Towns) Find(CityPlan plan)
    {
        // Finds the junction and mouth at either end of a road; Leaves is true where the road
        // starts. An end may occur only once, or ToDictionary throws.
        var ends = plan
            .Junctions.SelectMany(junction => junction.Mouths.Select((mouth, i) => (Key: (mouth.Road, mouth.Arm.Leaves), Value: (junction, i))))
            .ToDictionary(end => end.Key, end => end.Value);
        var open = new HashSet<(RoadShape Road, bool Forwards)>();
        foreach (var road in plan.Roads.Where(road => road.IsStreet))
        {
            open.Add((road, true));
            open.Add((road, false));
        }
        var blocks = new List<Block>();
        var towns = new List<Block>();
        while (open.Count > 0)
        {
            var outline = new List<Vector2>();
            var bridge = new List<bool>();
            var heights = new List<float>();
            var (road, forwards) = open.First();
            // Remove fails once the walk is back at a side already taken, which closes the loop.
            while (open.Remove((road, forwards)))
            {
                var edge = forwards ? road.Edge(road.Back(-1)) : road.Edge(road.Back(1)).AsEnumerable().Reverse();
                foreach (var p in edge)
                    Add(p, road.Road.Bridge);
                // The last point of the road starts the junction's corner, which isn't on the
                // bridge.
                bridge[^1] = false;
                var (junction, i) = ends[(road, !forwards)];
                do
                {
                    // Arriving at mouth 0 of four gives mouth 3. With a single mouth it gives the
                    // same one again, so a dead end is walked back along its other side.
                    i = (i + junction.Mouths.Length - 1) % junction.Mouths.Length;
                    foreach (var p in junction.Corners[i].Back.AsEnumerable().Reverse())
                        Add(p, false);
                } while (!junction.Mouths[i].Road.IsStreet); // cross the foot of a ramp
                (road, forwards) = (junction.Mouths[i].Road, junction.Mouths[i].Arm.Leaves);
            }
            if (Vector2.DistanceSquared(outline[0], outline[^1]) < .04f)
            {
                outline.RemoveAt(outline.Count - 1);
                bridge.RemoveAt(bridge.Count - 1);
                heights.RemoveAt(heights.Count - 1);
            }
            if (Polygon.Area(outline) > 0)
                blocks.Add(
                    new Block(blocks.Count, outline, bridge, UseOf(plan, outline))
                    {
                        Heights = heights,
                        Level = plan.Network.Relief.At(Polygon.Centre(outline)),
                    }
                );
            else
            {
                // Reversed, the rim runs anticlockwise like the blocks. Flags f0, f1, f2 become
                // f2, f1, f0 and then, moved round by one, f1, f0, f2, which fits the points p2,
                // p1, p0.
                outline.Reverse();
                bridge.Reverse();
                heights.Reverse();
                // After turning round, edge i starts at the point that used to end it.
                towns.Add(new Block(-1, outline, [.. bridge.Skip(1), bridge[0]], LandUse.Park) { Heights = heights });
            }

            void Add(Vector3 p, bool onBridge)
            {
                var q = new Vector2(p.X, p.Z);
                if (outline.Count > 0 && Vector2.DistanceSquared(outline[^1], q) < .04f)
                {
                    // Points under .2 m apart become one. The flag is merged because the kept
                    // point may now start a bridge edge.
                    bridge[^1] |= onBridge;
                    return;
                }
                outline.Add(q);
                heights.Add(p.Y);
                bridge.Add(onBridge);
            }
        }
        return (blocks, towns);
    }

    /// <summary>
    /// A place inside the outline decides before the river and the plan do, and the first match
    /// wins.
    /// </summary>
    private static LandUse UseOf(CityPlan plan, List<Vector2> outline)
    {
        foreach (var place in plan.Map.Places)
            if (Polygon.Contains(outline, new Vector2(place.X, place.Z)))
                return place.Use;
        var centre = Polygon.Centre(outline);
        return plan.ToRiver(centre) < -5 ? LandUse.Water : plan.UseAt(centre);
    }
}
