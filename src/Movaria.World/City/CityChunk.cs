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
        Enclosures.Add(new BuildingCollider(Footprint.Box(frame, low.X, high.X, low.Z, high.Z), frame.Origin.Y + high.Y));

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
public readonly record struct BuildingCollider(Footprint Footprint, float Height);
