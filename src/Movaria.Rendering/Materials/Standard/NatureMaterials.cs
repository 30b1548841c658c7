namespace Movaria.Rendering.Materials.Standard;

/// <summary>Soil, plants and water.</summary>
internal static class NatureMaterials
{
    private static readonly Vector3 PaleBark = new(4.2f, 4.8f, 5.6f),
        RedBark = new(1.5f, 1.12f, 1f);

    public static Material[] All =>
        [
            new("Grass")
            {
                Pattern = Pattern.Grass,
                Kind = MaterialKind.Ground,
                Seepage = 1,
                UvScale = .3f,
            },
            // These are grey under a white tint, so that a landscape brings its own colours.
            new("Meadow")
            {
                Albedo = new(5.9f, 4.4f, 13.6f),
                Pattern = Pattern.Grass,
                Kind = MaterialKind.Ground,
                Seepage = 1,
                UvScale = .3f,
            },
            new("Crops")
            {
                Albedo = new(1.6f),
                Pattern = Pattern.Rows,
                Kind = MaterialKind.Ground,
                Seepage = 1,
                UvScale = .2f,
            },
            new("Rock")
            {
                Albedo = new(1.7f),
                Pattern = Pattern.Crag,
                Kind = MaterialKind.Ground,
                UvScale = .03f,
            },
            // As large as what is seen from a valley.
            new("Cliff")
            {
                Albedo = new(1.7f),
                Pattern = Pattern.Crag,
                Kind = MaterialKind.Ground,
                UvScale = .003f,
            },
            new("Snow")
            {
                Albedo = new(1.15f),
                Pattern = Pattern.Sand,
                Kind = MaterialKind.Ground,
                Seepage = .9f,
                UvScale = .009f,
            },
            new("Sand")
            {
                Albedo = new(1.15f),
                Pattern = Pattern.Sand,
                Kind = MaterialKind.Ground,
                Seepage = .85f,
                UvScale = .12f,
            },
            new("Cactus")
            {
                Albedo = new(.30f, .46f, .22f),
                Pattern = Pattern.Corrugated,
                Roughness = .8f,
            },
            new("Soil")
            {
                Pattern = Pattern.Gravel,
                Albedo = new(.62f, .48f, .36f),
                Kind = MaterialKind.Ground,
                Seepage = 1,
                UvScale = .3f,
            },
            new("Path")
            {
                Pattern = Pattern.Gravel,
                Albedo = new(1.25f, 1.10f, .90f),
                Kind = MaterialKind.Ground,
                Seepage = .5f,
                UvScale = .4f,
            },
            // Furrows as narrow as a rake leaves them.
            new("RakedGravel")
            {
                Pattern = Pattern.Rows,
                Albedo = new(.92f, .75f, .53f),
                Kind = MaterialKind.Ground,
                Seepage = .5f,
                UvScale = .7f,
            },
            new("Bark") { Pattern = Pattern.Bark },
            new("Leaves")
            {
                Pattern = Pattern.Leaves,
                Kind = MaterialKind.Plant,
                Pass = DrawPass.Cutout,
            },
            // The pattern's green becomes grey first.
            Foliage("LeavesRed", Pattern.Leaves, new(4.6f, .56f, .5f)),
            Foliage("LeavesGold", Pattern.Leaves, new(6.4f, 2.1f, .5f)),
            Foliage("LeavesSilver", Pattern.Leaves, new(1.7f, 1.4f, 2.2f)),
            Foliage("Needles", Pattern.Needles, Vector3.One),
            Foliage("TallGrass", Pattern.TallGrass, new(2.3f)),
            Foliage("Frond", Pattern.Frond, Vector3.One),
            new("FallenLeaves")
            {
                Pattern = Pattern.FallenLeaves,
                Pass = DrawPass.Decal,
                Kind = MaterialKind.Ground,
            },
            // Trunks are drawn like leaves, so that a tree in front of the car becomes transparent as a whole.
            Foliage("TreeBark", Pattern.Bark, Vector3.One),
            Foliage("TreeBarkPale", Pattern.Bark, PaleBark),
            Foliage("TreeBarkRed", Pattern.Bark, RedBark),
            new("Blossom")
            {
                Pattern = Pattern.Blossom,
                Kind = MaterialKind.Plant,
                Pass = DrawPass.Cutout,
            },
            new("Lawn")
            {
                Pattern = Pattern.Lawn,
                Kind = MaterialKind.Ground,
                Seepage = 1,
                UvScale = .12f,
            },
            new("Flowers")
            {
                Roughness = .7f,
                Pattern = Pattern.Hedge,
                Albedo = new(2.2f),
                UvScale = 3.2f,
            },
            new("Hedge")
            {
                Pattern = Pattern.Hedge,
                Kind = MaterialKind.Plant,
                UvScale = .8f,
            },
            new("WaterOfGlaciers")
            {
                Albedo = new(.030f, .115f, .088f),
                Roughness = .05f,
                Kind = MaterialKind.Water,
            },
            new("Water")
            {
                Albedo = new(.010f, .028f, .032f),
                Roughness = .05f,
                Kind = MaterialKind.Water,
            },
        ];

    private static Material Foliage(string name, Pattern pattern, Vector3 albedo) =>
        new(name)
        {
            Albedo = albedo,
            Pattern = pattern,
            Kind = MaterialKind.Plant,
            Pass = DrawPass.Cutout,
        };
}
