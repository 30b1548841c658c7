using Movaria.Rendering.Meshes;

namespace Movaria.City;

/// <summary>A square of the land outside the town, with the box around it.</summary>
public sealed record LandTile(PackedModel Surface, Vector3 Low, Vector3 High)
{
    /// <summary>A few large squares that stand in for it from afar; empty for what is far from all roads anyway.</summary>
    public PackedModel Coarse { get; init; } = PackedModel.Empty;

    internal static LandTile Of(MeshData mesh) =>
        new(new PackedModel(mesh), mesh.Positions.Aggregate(Vector3.Min), mesh.Positions.Aggregate(Vector3.Max));
}
