using Movaria.People.Animation.Rig;
using Movaria.People.Meshes;
using Movaria.People.Outfit;
using Movaria.Rendering.Meshes;

namespace Movaria.People;

/// <summary>A person ready to be drawn and animated.</summary>
public sealed record CharacterModel(Skeleton Skeleton, IReadOnlyList<SkinnedMesh> Levels, IReadOnlyDictionary<string, Vector3> Colours, float Size)
{
    /// <summary>What garments are made of, by slot.</summary>
    public IReadOnlyDictionary<string, Fabric> Fabrics { get; init; } = new Dictionary<string, Fabric>();

    /// <summary>Packed along with the rest, beside the game: showing somebody new must not cost a frame.</summary>
    public PackedModel Packed { get; } = new([.. Levels.Select(level => level.ForGpu())]) { GroundShade = GroundShade.Person };
}
