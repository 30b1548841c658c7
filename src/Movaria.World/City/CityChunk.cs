using Movaria.City.Buildings;
using Movaria.City.Surfaces;
using Movaria.Rendering.Meshes;
using Movaria.Roads.Network;

namespace Movaria.City;

/// <summary>One square of the city: made by one thread, and culled as a whole.</summary>
public sealed class CityChunk(Vector2 centre)
{
    /// <summary>From <see cref="NewBuilders"/>; lent until <see cref="Finish"/>, so that their lists needn't grow for each chunk anew.</summary>
    internal MeshBuilder[] Builders { private get; set; } = [];

    internal MeshBuilder GroundBuilder => Builders[0];
    internal MeshBuilder MarksBuilder => Builders[1];
    internal MeshBuilder SolidBuilder => Builders[2];
    internal MeshBuilder FineBuilder => Builders[3];
    internal MeshBuilder CoarseBuilder => Builders[4];

    internal CityStyle Style { get; init; } = CityStyle.Usual;

    public Vector2 Centre { get; } = centre;

    /// <summary>Roads, pavements, grass, water; also the ground collider.</summary>
    public PackedModel Ground { get; private set; } = PackedModel.Empty;
    public PackedModel Markings { get; private set; } = PackedModel.Empty;

    /// <summary>Bridges, barriers, pillars, canopies; also a collider.</summary>
    public PackedModel Structures { get; private set; } = PackedModel.Empty;

    /// <summary>From near by and from afar.</summary>
    public PackedModel Buildings { get; private set; } = PackedModel.Empty;
    public List<PropPlacement> Props { get; } = [];
    public List<ParkedCar> ParkedCars { get; } = [];
    public List<StreetLamp> Lamps { get; } = [];
    public List<BuildingCollider> Colliders { get; } = [];

    /// <summary>Fences, hedges, garages and sheds: as solid as the houses, but on no map.</summary>
    public List<BuildingCollider> Enclosures { get; } = [];

    /// <summary>Makes a box solid; it stands on the ground.</summary>
    internal void Enclose(Frame frame, Vector3 low, Vector3 high) =>
        Enclosures.Add(new BuildingCollider(Footprint.Box(frame, low.X, high.X, low.Z, high.Z), frame.Origin.Y + high.Y) { Foot = frame.Origin.Y });

    /// <summary>What <paramref name="build"/> makes for level ground at height 0 ends up on ground of this height.</summary>
    internal void Raise(float height, Action build)
    {
        if (height == 0)
        {
            build();
            return;
        }
        var up = new Vector3(0, height, 0);
        var vertices = Array.ConvertAll(Builders, builder => builder.Mesh.Positions.Count);
        var (props, cars, lamps, houses, fences) = (Props.Count, ParkedCars.Count, Lamps.Count, Colliders.Count, Enclosures.Count);
        build();
        for (var i = 0; i < vertices.Length; i++)
            Change(Builders[i].Mesh.Positions, vertices[i], p => p + up);
        Change(Props, props, prop => prop with { Transform = prop.Transform * Matrix4x4.CreateTranslation(up) });
        Change(ParkedCars, cars, car => car with { Position = car.Position + up });
        Change(Lamps, lamps, lamp => lamp with { Position = lamp.Position + up });
        Change(Colliders, houses, house => house with { Height = house.Height + height, Foot = house.Foot + height });
        Change(Enclosures, fences, fence => fence with { Height = fence.Height + height, Foot = fence.Foot + height });

        static void Change<T>(List<T> list, int first, Func<T, T> change)
        {
            for (var i = first; i < list.Count; i++)
                list[i] = change(list[i]);
        }
    }

    internal static MeshBuilder[] NewBuilders() => [new(), new(), new(), new(), new()];

    internal void Finish()
    {
        (Ground, Markings, Structures) = (new(GroundBuilder.Mesh), new(MarksBuilder.Mesh), new(SolidBuilder.Mesh));
        Buildings = new(FineBuilder.Mesh, CoarseBuilder.Mesh);
        foreach (var builder in Builders)
            builder.Clear();
        Builders = [];
    }
}

/// <param name="Seed">Between 0 and 1; picks colour or size variants.</param>
/// <param name="Signal">The road's end whose colours a traffic light shows.</param>
public readonly record struct PropPlacement(string Model, Matrix4x4 Transform, float Seed, (Junction Junction, Arm Arm)? Signal = null);

/// <summary>A car at the kerb; which one it is, the scene decides by the seed.</summary>
public readonly record struct ParkedCar(Vector3 Position, Vector3 Heading, float Seed);

/// <param name="Halo">None for lamps that are hidden, or that stand for many.</param>
public readonly record struct StreetLamp(
    Vector3 Position,
    Vector3 Colour,
    float Range,
    float ConeAngle = 360,
    float Halo = 0,
    bool IsInTunnel = false
);

/// <summary>An upright prism: cheap and exact enough for cars.</summary>
/// <param name="Height">Of its top, in the world.</param>
public readonly record struct BuildingCollider(Footprint Footprint, float Height)
{
    /// <summary>Height of the ground it stands on.</summary>
    public float Foot { get; init; }
}
