using Movaria.City.Surfaces;
using Movaria.Physics.Meshes;
using Movaria.Physics.Vehicles.Wheels;
using Movaria.Rendering.Meshes;

namespace Movaria.City.Solids;

/// <summary>
/// What carries and what stops a car, each as one mesh: with a mesh for each chunk, every wheel would have to ask
/// them all.
/// </summary>
public static class CitySolids
{
    /// <summary>Metres from the middle of a lane to an overhang's middle.</summary>
    private const float OverLane = 3.2f;

    public static StaticMeshDefinition Ground(GeneratedCity city)
    {
        var ground = new WeldedMesh();
        foreach (var mesh in city.Chunks.Select(chunk => chunk.Ground).Concat(city.Land.Select(tile => tile.Surface)))
            Add(ground, mesh, city.Plan.WaterLevel);
        return ground.Finish();
    }

    /// <summary>
    /// Houses and fences as plain prisms, and bridges, barriers and canopies as they are drawn. Every house is a part of its
    /// own; one can see past the others.
    /// </summary>
    public static StaticMeshDefinition Houses(GeneratedCity city)
    {
        var walls = new WeldedMesh();
        var houses = 0;
        foreach (var chunk in city.Chunks)
        {
            Add(walls, chunk.Structures, city.Plan.WaterLevel);
            foreach (var house in chunk.Colliders)
                Add(walls, house, (ushort)(houses++ % ushort.MaxValue + 1));
            foreach (var fence in chunk.Enclosures)
                Add(walls, fence, part: 0);
            foreach (var barrier in chunk.Barriers)
                Add(walls, barrier);
        }
        return walls.Finish() with { Friction = .3f };
    }

    /// <summary>Awnings and signs, on their own: the camera looks past them. One that hangs over a lane would stop lorries.</summary>
    public static StaticMeshDefinition Overhangs(GeneratedCity city)
    {
        var mesh = new WeldedMesh();
        foreach (var face in city.Chunks.SelectMany(chunk => chunk.Overhangs))
            if (city.Plan.Network.Index.Nearest((face.A + face.D) / 2, OverLane) is null)
                Add(mesh, face);
        return mesh.Finish();
    }

    public static Surface SurfaceOf(string material) =>
        material switch
        {
            "Asphalt" or "AsphaltGreen" or "AsphaltFresh" or "AsphaltOld" or "AsphaltCovered" => Surface.Asphalt,
            "Cobble" => Surface.Cobbles,
            "Kerb" => Surface.Kerb,
            "RakedGravel" => Surface.GravelBed,
            "Path" or "RoofGravel" or "Rock" or "Cliff" or "Soil" => Surface.Gravel,
            "Snow" => Surface.Snow,
            "Sand" => Surface.Sand,
            "Grass" or "Lawn" or "Meadow" or "Hedge" => Surface.Grass,
            _ => Surface.Concrete,
        };

    private static void Add(WeldedMesh solid, PackedModel mesh, float waterLevel)
    {
        foreach (var (material, a, b, c) in mesh.Triangles)
            if (IsSolid(material, a.Y - waterLevel))
                solid.Add(a, b, c, SurfaceOf(material));
    }

    private static void Add(WeldedMesh solid, (Vector3 A, Vector3 B, Vector3 C, Vector3 D) face)
    {
        solid.Add(face.A, face.B, face.C, Surface.Concrete);
        solid.Add(face.A, face.C, face.D, Surface.Concrete);
    }

    private static bool IsSolid(string material, float overWater) =>
        material switch
        {
            // Rails stand up from the ballast: a car that crosses them at speed would be thrown higher than its roof.
            "Rail" or GuardRails.Material => false,
            // A pool is a hand deep; river and sea carry nobody.
            _ => overWater > .5f || !material.StartsWith("Water", StringComparison.Ordinal),
        };

    private static void Add(WeldedMesh solid, BuildingCollider house, ushort part)
    {
        var (site, top) = house;
        var foot = house.Foot - 1;
        var isClockwise = Vector2.Cross(site.C - site.A, site.D - site.B) < 0;
        Vector3 At(int corner, float height) => site[isClockwise ? corner : -corner] is var p ? new Vector3(p.X, height, p.Y) : default;
        for (var side = 0; side < 4; side++)
        {
            solid.Add(At(side, foot), At(side + 1, foot), At(side + 1, top), Surface.Concrete, part);
            solid.Add(At(side, foot), At(side + 1, top), At(side, top), Surface.Concrete, part);
        }
        solid.Add(At(0, top), At(1, top), At(2, top), Surface.Concrete, part);
        solid.Add(At(0, top), At(2, top), At(3, top), Surface.Concrete, part);
    }
}
