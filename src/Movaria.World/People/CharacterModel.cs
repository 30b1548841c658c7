using Movaria.People.Animation.Rig;
using Movaria.People.Meshes;
using Movaria.People.Outfit;
using Movaria.Rendering.Meshes;

namespace Movaria.People;

/// <summary>What a material slot of one person looks like.</summary>
/// <param name="Smoothness">0 as the cloth is, 1 as smooth as satin.</param>
public readonly record struct Dye(Vector3 Colour, float Smoothness = 0);

/// <summary>A person ready to be drawn and animated.</summary>
public sealed record CharacterModel(Skeleton Skeleton, IReadOnlyList<SkinnedMesh> Levels, IReadOnlyDictionary<string, Dye> Dyes, float Size)
{
    /// <summary>What garments are made of, by slot.</summary>
    public IReadOnlyDictionary<string, Fabric> Fabrics { get; init; } = new Dictionary<string, Fabric>();

    /// <summary>Comes and goes all the time, so it stays on the GPU.</summary>
    public bool IsOfTheCrowd { get; init; }

    /// <summary>Packed along with the rest, beside the game: showing somebody new must not cost a frame.</summary>
    public PackedModel Packed { get; } = new([.. Levels.Select(level => level.ForGpu())]) { GroundShade = GroundShade.Person };

    /// <summary>Leaves what moves it: for whoever stays on the GPU once he is there, as the crowd does.</summary>
    public void DropGeometry()
    {
        Packed.DropGeometry();
        foreach (var level in Levels)
            level.DropGeometry();
    }
}
