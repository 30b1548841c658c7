using Movaria.City.Landscape.Land;
using Movaria.City.Plan;
using Movaria.Roads.Geometry;
using static Movaria.Rendering.Easing;

namespace Movaria.City.Surfaces;

/// <summary>The strip between what is paved and the land, with a ditch.</summary>
internal sealed class Verge(CityPlan plan)
{
    private readonly LandPaint? _paint = plan.Map.Land is { } land ? new LandPaint(land) : null;

    /// <summary>
    /// From the edge outwards: a hard shoulder, grass, the gentle side of a ditch, which a car can cross at speed, and an
    /// end that lies under the land.
    /// </summary>
    private static readonly (float Out, float Down)[] Profile = [(0, 0), (.45f, .03f), (1.8f, .1f), (4.8f, .41f), (8.2f, 2.6f)];

    /// <summary>So much lower than the road's edge lies the verge at this distance from it.</summary>
    public static float DepthAt(float distance) => DepthAt(Profile, distance);

    /// <summary>As <see cref="DepthAt(float)"/>, at one place of a road. Beside a town's last street the ditch goes on to the railway.</summary>
    public static float DepthAt(CityPlan plan, RoadShape road, float along, float distance) =>
        DepthAt(road.IsStreet ? Profile : ProfileAt(plan, road, along), distance);

    private static float DepthAt((float Out, float Down)[] profile, float distance)
    {
        var k = 1;
        while (k + 1 < profile.Length && distance > profile[k].Out)
            k++;
        var (near, far) = (profile[k - 1], profile[k]);
        return float.Lerp(near.Down, far.Down, (distance - near.Out) / (far.Out - near.Out));
    }

    /// <summary>Towards a railway the ditch ends: a car that drove through it would jump over the track.</summary>
    private static (float Out, float Down)[] ProfileAt(CityPlan plan, RoadShape road, float along)
    {
        const float shallow = .16f;
        var depth = 1f;
        foreach (var railway in plan.Network.Railways)
        foreach (var crossing in railway.Crossings)
            if (crossing.Road == road.Section)
                depth = MathF.Min(depth, Smooth(0, 16, MathF.Abs(crossing.At - along)));
        return depth < 1
            ? Array.ConvertAll(Profile, step => step.Down is > shallow and < 1 ? (step.Out, float.Lerp(shallow, step.Down, depth)) : step)
            : Profile;
    }

    /// <param name="side">1 where the verge lies to the right of the way from a to b.</param>
    public void Build(MeshBuilder ground, Vector3 a, Vector3 b, int side)
    {
        var outwards = Ground.Right(b - a) * side;
        Build(ground, Surface(a, outwards, Profile), Surface(b, outwards, Profile), side);
    }

    /// <summary>Closes the gap between two stretches outside a bend.</summary>
    /// <param name="before">Outwards from the stretch that ends here.</param>
    /// <param name="after">Outwards from the one that begins.</param>
    public void Corner(MeshBuilder ground, Vector3 edge, Vector3 before, Vector3 after, int side)
    {
        if (Ground.Cross(Ground.Flat(before), Ground.Flat(after)) * side > .01f)
            Build(ground, Surface(edge, before, Profile), Surface(edge, after, Profile), side);
    }

    /// <param name="edge">Of the road, or of the level ground beside it.</param>
    public void Build(MeshBuilder ground, RoadShape road, (float From, float To) stretch, float edge, int side)
    {
        Build(ground, At(stretch.From), At(stretch.To), side);

        // Each stretch ends where the next begins: square to their own chords, they would leave gaps outside a bend.
        // A banked road's edge lies higher than the land.
        Vector3[] At(float along) =>
            Surface(road.Place(along, edge), road.Outwards(along, side), ProfileAt(plan, road, along), road.Section.Lift(along, edge));
    }

    private static Vector3[] Surface(Vector3 edge, Vector3 outwards, (float Out, float Down)[] profile, float bank = 0) =>
        Array.ConvertAll(profile, step =>
            edge + outwards * (step.Out + (step.Down > 1 ? bank : 0)) - Vector3.UnitY * (step.Down + (step.Down > 1 ? bank : 0))
        );

    /// <summary>Around a service beside a country road. The fourth side is the road's.</summary>
    public void Build(MeshBuilder ground, ServiceLot lot)
    {
        if (!lot.IsInOpenLand)
            return;
        const float half = ServiceLot.Width / 2,
            height = StreetSurface.KerbHeight;
        // At the corners the bank turns, here in degrees from the left of the plot.
        (float X, float Z, float Turn)[] rim =
        [
            (-half, 0, 0),
            (-half, ServiceLot.Depth, 0),
            (-half, ServiceLot.Depth, 45),
            (-half, ServiceLot.Depth, 90),
            (half, ServiceLot.Depth, 90),
            (half, ServiceLot.Depth, 135),
            (half, ServiceLot.Depth, 180),
            (half, 0, 180),
        ];
        for (var i = 0; i + 1 < rim.Length; i++)
            Build(ground, Bank(rim[i]), Bank(rim[i + 1]), -1);

        Vector3[] Bank((float X, float Z, float Turn) at)
        {
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(at.Turn));
            return Array.ConvertAll(Profile, step => lot.Frame.At(at.X - cos * step.Out, height - step.Down, at.Z + sin * step.Out));
        }
    }

    /// <param name="a">From the road's edge outwards, as <paramref name="b"/>.</param>
    public void Build(MeshBuilder ground, Vector3[] a, Vector3[] b, int side)
    {
        var (from, to) = side > 0 ? (a, b) : (b, a);
        ground.Quad("Path", from[0], to[0], to[1], from[1]);
        var soil = ground.Mesh.Part(_paint?.Soil ?? LandPaint.Plants).Indices;
        for (var k = 1; k < from.Length; k++)
        {
            var (here, there) = (Grown(from[k]), Grown(to[k]));
            if (k > 1)
                soil.AddRange([here - 2, there - 2, there, here - 2, there, here]);
        }
        ground.Tint = Vector3.One;

        int Grown(Vector3 p)
        {
            ground.Tint = _paint?.VergeAt(p) ?? Vector3.One;
            return ground.Vertex(p, Vector3.UnitY, Ground.Flat(p));
        }
    }
}
