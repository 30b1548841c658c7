using Movaria.City.Blocks;
using Movaria.City.Plan;
using Movaria.City.Surfaces;
using Movaria.Roads.Geometry;
using static Movaria.Rendering.Easing;

namespace Movaria.City.Landscape;

/// <summary>
/// Earth beside the ends of raised ramps, where no barrier stands: who misses the street there rolls down onto the meadow and up to the
/// pavement. He would fall off the ramp's wall and be thrown by the pavement's bank.
/// </summary>
internal static class RampBanks
{
    private const float Cell = 1.5f,
        // So far it reaches under the ramp, whose edge is a chain of straight pieces.
        Lap = .5f,
        Slope = .12f,
        // Just over and just under the flat meadow, which lies at -0.3 m.
        Level = .04f,
        Hidden = -.42f;

    /// <summary>Metres along the ramp, back from its end and on beyond it, and aside.</summary>
    private const int Back = 21,
        Beyond = 6,
        Aside = 15;

    /// <param name="outline">Of the town, whose streets and pavements have ground of their own.</param>
    public static void Build(MeshBuilder mesh, CityPlan plan, List<Vector2> outline)
    {
        foreach (var junction in plan.Network.Junctions.Where(junction => junction.Arms.Exists(arm => !arm.Road.Kind.IsMotorway)))
        foreach (var arm in junction.Arms.Where(arm => arm.Road.Kind.IsMotorway))
        {
            var ramp = plan.Roads.First(road => road.Section == arm.Road);
            foreach (var side in new[] { -1, 1 })
                Build(mesh, outline, ramp, arm.Leaves, side);
        }
    }

    private static void Build(MeshBuilder mesh, List<Vector2> outline, RoadShape ramp, bool isStart, int side)
    {
        const int rows = (int)((Back + Beyond) / Cell),
            columns = (int)(Aside / Cell);
        var grid = new Vector3[rows + 1, columns + 1];
        for (var row = 0; row <= rows; row++)
        for (var column = 0; column <= columns; column++)
            grid[row, column] = At(row * Cell - Back, column * Cell - Lap);
        for (var row = 0; row < rows; row++)
        for (var column = 0; column < columns; column++)
        {
            Vector3 a = grid[row, column],
                b = grid[row + 1, column],
                c = grid[row + 1, column + 1],
                d = grid[row, column + 1];
            if (isStart != side > 0)
                mesh.Quad("Grass", a, b, c, d);
            else
                mesh.Quad("Grass", d, c, b, a);
        }

        Vector3 At(float along, float aside)
        {
            var end = isStart ? 0 : ramp.Length;
            var way = isStart ? -1 : 1;
            var edge = ramp.Place(end + way * MathF.Min(along, 0), ramp.Kerb(side) + side * (MotorwaySurface.BarrierWidth + aside));
            edge += new Vector3(ramp.Direction(end).X, 0, ramp.Direction(end).Y) * (way * MathF.Max(along, 0));
            var corner = float.Lerp(Hidden, Level, Smooth(-15, -4, along) * (1 - Smooth(8, Aside, aside)));
            var height = MathF.Max(edge.Y - .02f - MathF.Max(aside, 0) * Slope, corner);
            height = float.Lerp(Hidden, height, Smooth(-Back, -Back + 5, along));
            return edge with { Y = Polygon.Contains(outline, Ground.Flat(edge)) ? Hidden : height };
        }
    }
}
