using Movaria.Rendering.Meshes;

namespace Movaria.City;

/// <summary>A square of the land outside the town, with the box around it.</summary>
public sealed record LandTile(PackedModel Surface, Vector3 Low, Vector3 High)
{
    internal static LandTile Of(MeshData mesh) =>
        new(new PackedModel(mesh), mesh.Positions.Aggregate(Vector3.Min), mesh.Positions.Aggregate(Vector3.Max));
}
