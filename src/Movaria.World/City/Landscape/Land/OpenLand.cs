/*
 * Builds the ground of a map as a list of mesh tiles, along with the props that stand on it. Make
 * sets up the road beds, the heights, the land mesh and the paint in that order, since each rests
 * on earlier ones. TileOf then turns the squares of each tile into a mesh, tile by tile in
 * parallel, with a mesh builder and a vertex table of its own for every call. Where the map has
 * fields, triangles are cut along field borders and the first row; otherwise the paint cuts them
 * by material. Water and plants come last, once the ground is known.
 */
using Movaria.City.Landmarks;
using Movaria.City.Plan;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using static Movaria.Rendering.Easing;

namespace Movaria.City.Landscape.Land;

/// <summary>Makes the land of a map that describes its own: tiles of ground, and what grows on them.</summary>
internal static class OpenLand
{
    /// <summary>Metres from the road at which the rows of a field begin: under the front of the crops that stand there.</summary>
    private const float FirstRow = 10;

    /// <summary>
    /// The plan's map must have a Land; there is no fallback for a map without one.
    /// </summary>
    public static (List<LandTile> Tiles, IReadOnlyList<PropPlacement> Plants) Make(CityPlan plan)
    {
        var shape = plan.Map.Land!;
        var beds = new RoadBeds(plan);
        var heights = new LandHeights(plan, beds);
        var land = new LandMesh(beds, heights.At, plan.IsInTown, plan.ToRiver, plan.IsByTrack);
        var paint = new LandPaint(shape);
        // AsOrdered keeps the tiles in the order of their first square, so the parallel run gives
        // the same list each time. Tiles that count as near also carry a coarse form, made from
        // the finished tile.
        var tiles = Enumerable
            .Range(0, land.Squares.Count)
            .GroupBy(i => land.TileOf(land.Squares[i]))
            .AsParallel()
            .AsOrdered()
            .Select(group =>
                TileOf(plan, land, paint, beds, group) is var tile && land.IsNear(group.Key)
                    ? tile with
                    {
                        Coarse = CoarseLand.Make(tile, heights, paint),
                    }
                    : tile
            )
            .ToList();
        // Only a tile whose lowest point is under the water level calls for water. The check also
        // means that the list isn't empty when Water runs its Aggregate calls, which would throw
        // on an empty one.
        if (tiles.Exists(tile => tile.Low.Y < shape.Water))
            tiles.Add(Water(tiles, shape));
        // The array runs the lazy sequences here, so the plants are all worked out before the
        // method returns.
        return (
            tiles,
            (PropPlacement[])
                [
                    .. plan.Map.Sites.Select(Stand),
                    .. Plants.Scatter(plan, beds, land, paint),
                    .. StandingCrops.Grow(plan, beds, heights, paint),
                    .. Groves.Plant(plan, beds, heights, paint),
                ]
        );

        PropPlacement Stand(Site site)
        {
            // The half turn is part of the facing: a site with Turn 0 gets the direction (0, -1),
            // and one with Turn 90 gets (-1, 0).
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(site.Turn + 180));
            var place = new Vector2(site.X, site.Z);
            return new(Sites.ModelOf(site.Kind), new Frame(Ground.Up(place, heights.At(place)), new Vector2(sin, cos)).Matrix, .5f);
        }
    }

    /// <summary>
    /// One flat quad over the rectangle around all tiles, at the water level. Ground that is higher
    /// hides it, so no shoreline has to be cut.
    /// </summary>
    private static LandTile Water(List<LandTile> tiles, LandShape shape)
    {
        var mesh = new MeshBuilder();
        Vector3 low = tiles.Select(tile => tile.Low).Aggregate(Vector3.Min) with { Y = shape.Water },
            high = tiles.Select(tile => tile.High).Aggregate(Vector3.Max) with { Y = shape.Water };
        mesh.Quad(shape.Cover == LandCover.Alpine ? "WaterOfGlaciers" : "Water", low, low with { Z = high.Z }, high, low with { X = high.X });
        return LandTile.Of(mesh.Mesh);
    }

    /// <summary>Between the road and the ground above it, where a tunnel opens. The wall at its mouth hides the gap.</summary>
    private static bool IsInMouth(RoadBeds beds, params Vector3[] corners)
    {
        var flat = Array.ConvertAll(corners, Ground.Flat);
        // A triangle is left out only if it straddles the mouth: one corner under a tunnel's roof,
        // another in the open before it. Triangles wholly over the tunnel stay, and so do those
        // that reach over its sides.
        return Array.Exists(flat, p => beds.RoofAt(p) is not null) && Array.Exists(flat, p => beds.RoofAt(p) is null && beds.IsBeforeTunnel(p));
    }

    private static LandTile TileOf(CityPlan plan, LandMesh land, LandPaint paint, RoadBeds beds, IEnumerable<int> squares)
    {
        var mesh = new MeshBuilder();
        // Fetched first so that the surface of a triangle can be compared with it by reference
        // further down.
        var plants = mesh.Mesh.Part(LandPaint.Plants).Indices;
        // Corners of the land that already have a vertex in this tile. Crop and tillage belong to
        // the key because colour and texture place depend on them: a corner between two crops
        // needs a vertex for each.
        var known = new Dictionary<(int, Vector3, bool), int>();
        foreach (var square in squares)
            for (var i = 0; i < land.Triangles[square].Count; i += 3)
            {
                var corners = land.Triangles[square].GetRange(i, 3);
                Vector3 a = land.Positions[corners[0]],
                    b = land.Positions[corners[1]],
                    c = land.Positions[corners[2]];
                if (IsInMouth(beds, a, b, c))
                    continue;
                // The upward part of each corner's normal: 1 on level ground, less on a slope.
                var ups = new Vector3(land.Normals[corners[0]].Y, land.Normals[corners[1]].Y, land.Normals[corners[2]].Y);
                if (paint.Fields is not { } fields)
                {
                    foreach (var (piece, material) in paint.Cut(a, b, c, ups, SharesAt))
                        Fill(mesh.Mesh.Part(material).Indices, piece, default, false);
                    continue;
                }
                // With fields, the whole triangle has one material, judged at its middle; only
                // tilled pieces leave it for the crops.
                var part = mesh.Mesh.Part(paint.MaterialOf((a + b + c) / 3, (ups.X + ups.Y + ups.Z) / 3)).Indices;
                foreach (var piece in fields.Cut(a, b, c).SelectMany(CutAlongRoad))
                {
                    var middle = Ground.Flat(piece.Aggregate(Vector3.Add) / piece.Count);
                    var crop = plan.IsOnPasture(middle) ? default : fields.CropAt(middle);
                    // Asking at the middle is enough for the distance, as CutAlongRoad has already
                    // split pieces that cross the first row.
                    var isTilled =
                        crop != default && ReferenceEquals(part, plants) && beds.Near(middle).Distance > FirstRow && paint.Wood(middle) < .2f;
                    Fill(isTilled ? mesh.Mesh.Part("Crops").Indices : part, piece, crop, isTilled);
                }

                void Fill(List<int> surface, List<Vector3> piece, Vector3 crop, bool isTilled)
                {
                    // A point that equals a triangle corner exactly can share that corner's
                    // vertex. Points made by cutting get -1 and a new vertex.
                    var rim = piece.ConvertAll(p =>
                        Vertex(Array.IndexOf([a, b, c], p) is var k and >= 0 ? corners[k] : -1, p, NormalAt(p), crop, isTilled)
                    );
                    // A fan around the first point: five points give the triangles 0-1-2, 0-2-3
                    // and 0-3-4. This holds for convex pieces only.
                    for (var k = 1; k + 1 < rim.Count; k++)
                        surface.AddRange([rim[0], rim[k], rim[k + 1]]);
                }

                Vector3 NormalAt(Vector3 p)
                {
                    var shares = SharesAt(p);
                    return Vector3.Normalize(
                        land.Normals[corners[0]] * shares.X + land.Normals[corners[1]] * shares.Y + land.Normals[corners[2]] * shares.Z
                    );
                }

                // How much of each corner there is at a place.
                Vector3 SharesAt(Vector3 p)
                {
                    // Seen from above, heights left out. With a at (0, 0), b at (4, 0), c at (0,
                    // 4) and p at (1, 2), u is 4/16 and v is 8/16, so the shares are .25, .25 and
                    // .5. The winding doesn't matter, as its sign cancels in the division.
                    Vector2 to = Ground.Flat(p - a),
                        ab = Ground.Flat(b - a),
                        ac = Ground.Flat(c - a);
                    float whole = Ground.Cross(ab, ac),
                        u = Ground.Cross(to, ac) / whole,
                        v = Ground.Cross(ab, to) / whole;
                    return new Vector3(1 - u - v, u, v);
                }
            }
        return LandTile.Of(mesh.Mesh);

        // The rows begin in a line that follows the road, and not where the triangles happen to end.
        IEnumerable<List<Vector3>> CutAlongRoad(List<Vector3> piece)
        {
            var middle = piece.Aggregate(Vector3.Add) / piece.Count;
            var radius = piece.Max(p => Vector3.Distance(p, middle));
            // The distance to a road changes by at most a metre for each metre moved. A piece with
            // its middle 18 m away and a radius of 5 can't reach the first row at 10, so it stays
            // whole and spares the slicing.
            return MathF.Abs(beds.Near(Ground.Flat(middle)).Distance - FirstRow) > radius ? [piece] : FieldPattern.Slices(piece, RowsFromRoad);
        }

        // Passes 1 at the first row, and no other whole number.
        float RowsFromRoad(Vector3 p) => Math.Clamp(beds.Near(Ground.Flat(p)).Distance / FirstRow, .1f, 1.9f);

        int Vertex(int corner, Vector3 p, Vector3 normal, Vector3 crop, bool isTilled)
        {
            if (corner >= 0 && known.TryGetValue((corner, crop, isTilled), out var vertex))
                return vertex;
            // A strip of grass is left along the roads.
            var share = crop == default ? 0 : Smooth(5, 8, beds.Near(Ground.Flat(p)).Distance);
            // The tint is set on the builder before Vertex is called, because Vertex isn't given a
            // colour.
            mesh.Tint = paint.TintAt(Ground.Flat(p), p.Y, normal.Y, crop, share);
            vertex = mesh.Vertex(
                p,
                normal,
                isTilled
                    ? paint.Fields!.AlongRows(Ground.Flat(p))
                    // Steep rock would be smeared.
                    : Ground.Flat(p) + new Vector2(p.Y * .7f)
            );
            if (corner >= 0)
                known[(corner, crop, isTilled)] = vertex;
            return vertex;
        }
    }
}
