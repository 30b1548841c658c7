using Movaria.People.Animation.Clips;
using Movaria.People.Animation.Rig;
using Movaria.People.Meshes;
using Movaria.Rendering;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;

namespace Movaria.People.Animals;

/// <summary>An animal ready to be drawn and animated. Its origin lies on the ground under its middle; it looks along Z.</summary>
public sealed class AnimalModel
{
    /// <summary>Joints that it uses; the last are those of its tail.</summary>
    public const int Joints = (int)Bone.LeftThumb3 + 1;

    // A skeleton has the joints of a person, and those that an animal lacks serve for what people lack.
    internal const Bone NeckRoot = Bone.Chest,
        LeftEar = Bone.LeftBrow,
        Mouth = Bone.LeftSmile;

    internal AnimalModel(Species kind, Skeleton skeleton, IReadOnlyList<SkinnedMesh[]> looks)
    {
        (Kind, Skeleton) = (kind, skeleton);
        Looks = [.. looks.Select(levels => new PackedModel([.. levels.Select(level => level.ForGpu())]) { GroundShade = GroundShade.Person })];
        (Walk, Run, Idles) = (FourLegs.Walk(skeleton), FourLegs.Run(skeleton), FourLegs.Idles(skeleton));
    }

    public Species Kind { get; }
    public Skeleton Skeleton { get; }

    /// <summary>One, or two where only the males have antlers: they come first.</summary>
    public IReadOnlyList<PackedModel> Looks { get; }

    public Clip Walk { get; }
    public Clip Run { get; }

    /// <summary>What it does while it stands.</summary>
    public IReadOnlyList<Clip> Idles { get; }

    public static AnimalModel Of(Species kind) => AnimalBuilder.Build(kind);

    public static void Define(Renderer renderer)
    {
        renderer.Define(
            new Material("Coat")
            {
                Roughness = .85f,
                Pattern = Pattern.Hair,
                Bumpiness = .5f,
            }
        );
        renderer.Define(new Material("Hoof") { Albedo = new(.05f, .045f, .04f), Roughness = .6f });
        renderer.Define(new Material("Nose") { Albedo = new(.1f, .06f, .055f), Roughness = .35f });
        renderer.Define(new Material("Horn") { Albedo = new(.42f, .36f, .27f), Roughness = .5f });
        renderer.Define(new Material("Pupil") { Albedo = new(.003f), Roughness = .15f });
    }
}
