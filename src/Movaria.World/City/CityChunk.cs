using Movaria.City.Buildings;
using Movaria.City.Surfaces;
using Movaria.Rendering.Meshes;
using Movaria.Roads.Network;

namespace Movaria.City;

/// <summary>One piece of the city that is loaded and dropped as a whole.</summary>
public sealed class CityChunk(Vector2 centre)
{
    internal MeshBuilder GroundBuilder { get; } = new();
    internal MeshBuilder MarksBuilder { get; } = new();
    internal MeshBuilder SolidBuilder { get; } = new();
    internal MeshBuilder FineBuilder { get; } = new();
    internal MeshBuilder CoarseBuilder { get; } = new();

    public Vector2 Centre { get; } = centre;

    /// <summary>Roads, pavements, grass, water; also the ground collider.</summary>
    public MeshData Ground => GroundBuilder.Mesh;
    public MeshData Markings => MarksBuilder.Mesh;

    /// <summary>Bridges, barriers, pillars, canopies; also a collider.</summary>
    public MeshData Structures => SolidBuilder.Mesh;
    public MeshData Buildings => FineBuilder.Mesh;

    /// <summary>The same buildings from afar.</summary>
    public MeshData BuildingsFar => CoarseBuilder.Mesh;
    public List<PropPlacement> Props { get; } = [];
    public List<ParkedCar> ParkedCars { get; } = [];
    public List<StreetLamp> Lamps { get; } = [];
    public List<BuildingCollider> Colliders { get; } = [];
}

/// <param name="Seed">Between 0 and 1; picks colour or size variants.</param>
/// <param name="Signal">The road's end whose colours a traffic light shows.</param>
public readonly record struct PropPlacement(string Model, Matrix4x4 Transform, float Seed, (Junction Junction, Arm Arm)? Signal = null);

/// <summary>A car at the kerb; which one it is, the scene decides by the seed.</summary>
public readonly record struct ParkedCar(Vector3 Position, Vector3 Heading, float Seed);

public readonly record struct StreetLamp(Vector3 Position, Vector3 Colour, float Range);

/// <summary>An upright prism: cheap and exact enough for cars.</summary>
public readonly record struct BuildingCollider(Footprint Footprint, float Height);
