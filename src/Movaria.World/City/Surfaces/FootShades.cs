using Movaria.City.Buildings;
using Movaria.Rendering.Meshes;
using Movaria.Roads.Geometry;

namespace Movaria.City.Surfaces;

/// <summary>The ground gets darker towards walls and posts, which keep the sky from it. Without that they seem to stand on nothing.</summary>
internal sealed class FootShades(IReadOnlyDictionary<string, MeshData[]> models)
{
    private const float AtWalls = .7f,
        AtFences = .4f,
        AtPosts = .28f,
        Lift = .012f;

    /// <summary>Metres; what is no wider is a post.</summary>
    private const float Slim = .75f;

    /// <summary>What stands on the ground is lower than this.</summary>
    private const float Foot = .3f;

    /// <summary>What covers more ground at its foot has open space below it.</summary>
    private const float Largest = 3;

    private readonly Dictionary<string, (Vector2 Low, Vector2 High)?> _feet = models.ToDictionary(
        model => model.Key,
        model => FootOf(model.Value[0])
    );

    public void Build(CityChunk chunk)
    {
        var mesh = chunk.MarksBuilder;
        foreach (var house in chunk.Colliders)
        {
            Around(mesh, house.Footprint, house.Foot + StreetSurface.KerbHeight, AtWalls, 1);
            Plinth(mesh, house.Footprint.Grow(.07f), house.Foot + StreetSurface.KerbHeight);
        }
        foreach (var fence in chunk.Enclosures)
            Around(mesh, fence.Footprint, fence.Foot + StreetSurface.KerbHeight, AtFences, .8f);
        foreach (var prop in chunk.Props)
            if (_feet[prop.Model] is var (low, high))
            {
                Vector2 At(float x, float z) => Ground.Flat(Vector3.Transform(new Vector3(x, 0, z), prop.Transform));
                var foot = new Footprint(At(low.X, low.Y), At(high.X, low.Y), At(high.X, high.Y), At(low.X, high.Y));
                if (MathF.Max(foot.Width, foot.Depth) < Slim)
                    Under(mesh, foot, prop.Transform.M42);
                else
                    Around(mesh, foot, prop.Transform.M42, AtPosts, .9f);
            }
    }

    /// <summary>Four triangles are enough for a post, which hides their middle.</summary>
    private static void Under(MeshBuilder mesh, Footprint foot, float height)
    {
        var part = mesh.Mesh.Part("Shade").Indices;
        var outer = foot.Grow(AtPosts + .06f);
        var middle = mesh.Vertex(Ground.Up(foot.Centre, height + Lift), Vector3.UnitY, foot.Centre);
        for (var i = 0; i < 4; i++)
        {
            mesh.Vertex(Ground.Up(outer[i], height + Lift), Vector3.UnitY, outer[i], 0);
            part.AddRange([middle, middle + 1 + (i + 1) % 4, middle + 1 + i]);
        }
    }

    /// <summary>Darkest at the outline, gone at so many metres from it.</summary>
    private static void Around(MeshBuilder mesh, Footprint foot, float height, float reach, float strength)
    {
        var part = mesh.Mesh.Part("Shade").Indices;
        var outer = foot.Grow(reach);
        var first = mesh.Mesh.Positions.Count;
        for (var i = 0; i < 4; i++)
        {
            mesh.Vertex(Ground.Up(foot[i], height + Lift), Vector3.UnitY, foot[i], strength);
            mesh.Vertex(Ground.Up(outer[i], height + Lift), Vector3.UnitY, outer[i], 0);
        }
        for (var i = 0; i < 4; i++)
        {
            var (a, b) = (first + i * 2, first + (i + 1) % 4 * 2);
            part.AddRange([a, a + 1, b + 1, a, b + 1, b]);
        }
    }

    /// <summary>What the rain has splashed up a wall.</summary>
    private static void Plinth(MeshBuilder mesh, Footprint house, float ground)
    {
        const float height = 1.1f;
        var part = mesh.Mesh.Part("Shade").Indices;
        for (var i = 0; i < 4; i++)
        {
            Vector2 a = house[i],
                b = house[i + 1],
                run = Vector2.Normalize(b - a);
            Vector3 outwards = new(run.Y, 0, -run.X);
            var first = mesh.Vertex(Ground.Up(a, ground), outwards, a, .62f);
            mesh.Vertex(Ground.Up(a, ground + height), outwards, a, 0);
            mesh.Vertex(Ground.Up(b, ground + height), outwards, b, 0);
            mesh.Vertex(Ground.Up(b, ground), outwards, b, .62f);
            part.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }
    }

    private static (Vector2 Low, Vector2 High)? FootOf(MeshData model)
    {
        Vector2 low = new(float.MaxValue),
            high = new(float.MinValue);
        foreach (var p in model.Positions)
            if (p.Y < Foot)
                (low, high) = (Vector2.Min(low, Ground.Flat(p)), Vector2.Max(high, Ground.Flat(p)));
        return high.X < low.X || MathF.Max(high.X - low.X, high.Y - low.Y) > Largest ? null : (low, high);
    }
}
