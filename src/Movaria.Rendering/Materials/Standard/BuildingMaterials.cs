namespace Movaria.Rendering.Materials.Standard;

/// <summary>Facades, walls and roofs.</summary>
internal static class BuildingMaterials
{
    public static Material[] All =>
        [
            Wall("FacadeOldTown", Pattern.FacadeClassic, .42f),
            Wall("FacadeBrick", Pattern.FacadeBrick, .42f),
            Wall("FacadeGlass", Pattern.FacadeGlass, .30f) with
            {
                PaneReflection = .46f,
                RoomLight = .7f,
            },
            Wall("FacadeBand", Pattern.FacadeBand, .30f) with
            {
                PaneReflection = .28f,
                RoomLight = .7f,
            },
            Wall("FacadeSuburb", Pattern.FacadeSuburb, .5f),
            Wall("FacadeFactory", Pattern.FacadeFactory, .25f),
            Wall("FacadeShop", Pattern.FacadeShop, 1) with
            {
                Kind = MaterialKind.Shop,
                RoomLight = .8f,
            },
            Wall("FacadePainted", Pattern.FacadePainted, .45f),
            Wall("FacadeTimber", Pattern.FacadeTimber, .45f),
            Wall("FacadeStone", Pattern.FacadeStone, .35f),
            Wall("FacadeLoft", Pattern.FacadeLoft, .45f),
            Wall("FacadeDeco", Pattern.FacadeDeco, .36f),
            Wall("FacadeGrid", Pattern.FacadeGrid, .36f) with
            {
                PaneReflection = .16f,
            },
            new("Stone")
            {
                Albedo = new(.80f, .77f, .72f),
                Pattern = Pattern.Ashlar,
                UvScale = .3f,
            },
            new("FloodlitStone")
            {
                Pattern = Pattern.Ashlar,
                UvScale = .3f,
                Emission = new(.30f, .25f, .18f),
                NightOnly = true,
            },
            new("Tiles") { Pattern = Pattern.Tiles, UvScale = .5f },
            new("Plaster") { Pattern = Pattern.Plaster, UvScale = .33f },
            new("Brick") { Pattern = Pattern.Brick, UvScale = .5f },
            new("Corrugated")
            {
                Pattern = Pattern.Corrugated,
                UvScale = .4f,
                Metalness = .25f,
            },
            new("RoofTiles") { Pattern = Pattern.RoofTiles, UvScale = .4f },
            new("RoofGravel")
            {
                Pattern = Pattern.Gravel,
                UvScale = .3f,
                Kind = MaterialKind.Ground,
            },
            new("Wood") { Pattern = Pattern.Wood, UvScale = .8f },
            new("WindowGlass")
            {
                Albedo = new(.02f, .026f, .03f),
                Roughness = .04f,
                ClearCoat = 1,
            },
            new("Fabric") { Roughness = .8f },
        ];

    private static Material Wall(string name, Pattern pattern, float lit) =>
        new(name)
        {
            Pattern = pattern,
            Kind = MaterialKind.Facade,
            LitWindows = lit,
            RoomLight = 1,
        };
}
