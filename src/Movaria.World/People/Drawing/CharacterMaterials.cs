using Movaria.People.Figure;
using Movaria.People.Outfit;
using Movaria.Rendering;
using Movaria.Rendering.Materials;

namespace Movaria.People.Drawing;

/// <summary>What the slots of people are made of; colours come from each person.</summary>
public static class CharacterMaterials
{
    public static void Define(Renderer renderer)
    {
        Material[] all =
        [
            new("Skin") { Roughness = .62f, Kind = MaterialKind.Skin },
            new("Lips") { Roughness = .45f, Kind = MaterialKind.Skin },
            new("Eye") { Albedo = Colour.Hex(0xE9E3DB), Roughness = .4f },
            new("Iris") { Roughness = .45f },
            new("Pupil") { Albedo = new(.003f), Roughness = .45f },
            new("Glint") { Emission = new(1.5f) },
            new("Lash") { Albedo = new(.012f, .009f, .008f), Roughness = .8f },
            new("Brow") { Roughness = .85f },
            new("Hair")
            {
                Roughness = .62f,
                Pattern = Pattern.Hair,
                Bumpiness = 1.2f,
            },
            // As a metal it has no white shine, which would make thin hair paler than the skin.
            // The plain look makes only dark films and those with a pattern as thin as they should be.
            new(HairFringe.Slot)
            {
                Roughness = 1,
                Metalness = .85f,
                Pattern = Pattern.Hair,
                Pass = DrawPass.Decal,
            },
            new("Mouth") { Albedo = Colour.Hex(0x4A1A1A), Roughness = .6f },
            new("Teeth") { Albedo = Colour.Hex(0xF4F0E8), Roughness = .3f },
            new("Top") { Roughness = .82f },
            new("TopTrim") { Roughness = .80f },
            new("Jacket") { Roughness = .82f },
            new("JacketTrim") { Roughness = .8f },
            new("Bottom") { Roughness = .86f },
            new("BottomTrim") { Roughness = .7f },
            new("Shoe") { Roughness = .48f },
            new("ShoeSole") { Roughness = .7f },
            new("ShoeTrim") { Roughness = .7f },
            new("Glove") { Roughness = .45f },
            new("GloveTrim") { Roughness = .5f },
            new("Hat") { Roughness = .85f },
            new("HatTrim") { Roughness = .85f },
        ];
        foreach (var material in all)
            renderer.Define(material);
    }

    /// <summary>Weave, shine and relief of a fabric.</summary>
    public static Material Of(Material slot, Fabric fabric) =>
        fabric switch
        {
            Fabric.Knit => slot with { Pattern = Pattern.Knit, Roughness = .92f },
            Fabric.Denim => slot with { Pattern = Pattern.Denim, Roughness = .88f },
            Fabric.Smooth => slot with { Roughness = .52f },
            Fabric.Leather => slot with { Roughness = .42f },
            _ => slot with { Pattern = Pattern.Weave, Roughness = .88f },
        };
}
