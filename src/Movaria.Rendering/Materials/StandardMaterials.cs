namespace Movaria.Rendering.Materials;

/// <summary>The materials every part of the game may name in a mesh.</summary>
public static class StandardMaterials
{
    public static IEnumerable<Material> All => Vehicle.Concat(Street).Concat(Buildings).Concat(Nature);

    private static Material[] Vehicle =>
        [
            new("BodyPaint")
            {
                Albedo = Colour.Hex(0xB3202A),
                Roughness = .42f,
                ClearCoat = 1,
                Kind = MaterialKind.Paint,
                Flakes = .5f,
            },
            new("Glass")
            {
                Albedo = new(.012f, .015f, .017f),
                Opacity = .52f,
                Roughness = .03f,
                Pass = DrawPass.Glass,
            },
            new("TintedGlass")
            {
                Albedo = new(.006f),
                Opacity = .88f,
                Roughness = .03f,
                Pass = DrawPass.Glass,
            },
            new("Chrome")
            {
                Albedo = new(.78f, .79f, .80f),
                Roughness = .08f,
                Metalness = 1,
            },
            new("PlasticBlack") { Albedo = new(.018f), Roughness = .55f },
            new("PlasticGloss")
            {
                Albedo = new(.008f),
                Roughness = .12f,
                ClearCoat = .6f,
            },
            new("Carbon")
            {
                Albedo = new(.022f),
                Roughness = .35f,
                ClearCoat = 1,
            },
            new("HeadLight")
            {
                Albedo = new(.72f, .75f, .78f),
                Roughness = .12f,
                Metalness = .6f,
                ClearCoat = 1,
            },
            new("TailLight")
            {
                Albedo = Colour.Hex(0x9A0A0E),
                Roughness = .14f,
                ClearCoat = 1,
            },
            new("BrakeLight")
            {
                Albedo = Colour.Hex(0x8C0A0C),
                Roughness = .14f,
                ClearCoat = 1,
            },
            new("Indicator")
            {
                Albedo = Colour.Hex(0xD87A12),
                Roughness = .14f,
                ClearCoat = 1,
            },
            new("ReverseLight")
            {
                Albedo = new(.66f),
                Roughness = .14f,
                ClearCoat = 1,
            },
            new("Tyre") { Albedo = new(.016f, .016f, .017f), Roughness = .82f },
            new("Rim")
            {
                Albedo = new(.55f, .56f, .58f),
                Roughness = .25f,
                Metalness = 1,
            },
            new("BrakeDisc")
            {
                Albedo = new(.38f),
                Roughness = .38f,
                Metalness = 1,
            },
            new("Caliper")
            {
                Albedo = Colour.Hex(0xC42218),
                Roughness = .35f,
                ClearCoat = .6f,
            },
            new("Plate") { Albedo = new(.78f), Roughness = .45f },
            new("Interior") { Albedo = new(.030f, .029f, .029f), Roughness = .75f },
            new("Seat") { Albedo = new(.042f, .038f, .036f), Roughness = .66f },
            new("Gauge")
            {
                Albedo = new(.01f),
                Roughness = .3f,
                Emission = new(.5f),
            },
            new("Alu")
            {
                Albedo = new(.6f),
                Roughness = .3f,
                Metalness = 1,
            },
            new("Grille") { Albedo = new(.01f), Roughness = .4f },
            new("Intake") { Albedo = new(.006f), Roughness = .8f },
            new("Gap") { Albedo = new(.004f), Roughness = .9f },
            new("LampHousing") { Albedo = new(.05f), Roughness = .3f },
            new("Lens")
            {
                Albedo = new(.02f),
                Opacity = .12f,
                Roughness = .03f,
                Pass = DrawPass.Glass,
            },
            new("DayLight")
            {
                Albedo = new(.8f),
                Emission = new(1.2f),
                Roughness = .3f,
            },
            new("Mirror")
            {
                Albedo = new(.8f),
                Metalness = 1,
                Roughness = .03f,
            },
            new("IndicatorLeft")
            {
                Albedo = Colour.Hex(0xD87A12),
                Roughness = .14f,
                ClearCoat = 1,
            },
            new("IndicatorRight")
            {
                Albedo = Colour.Hex(0xD87A12),
                Roughness = .14f,
                ClearCoat = 1,
            },
            new("Underbody") { Albedo = new(.010f), Roughness = .9f },
        ];

    private static Material[] Street =>
        [
            new("Asphalt")
            {
                Albedo = new(1.3f),
                Roughness = .5f,
                Pattern = Pattern.Asphalt,
                Kind = MaterialKind.Ground,
                UvScale = .25f,
            },
            // No kind of ground: under a roof it gets no puddles.
            new("AsphaltCovered")
            {
                Albedo = new(1.15f),
                Roughness = .6f,
                Pattern = Pattern.Asphalt,
                UvScale = .25f,
            },
            new("AsphaltOld")
            {
                Albedo = new(1.65f, 1.62f, 1.58f),
                Roughness = .5f,
                Pattern = Pattern.Asphalt,
                Kind = MaterialKind.Ground,
                UvScale = .22f,
            },
            new("Pavement")
            {
                Roughness = .5f,
                Pattern = Pattern.Slabs,
                Kind = MaterialKind.Ground,
                UvScale = .4f,
            },
            new("Forecourt")
            {
                Albedo = new(.74f, .73f, .72f),
                Roughness = .5f,
                Pattern = Pattern.Slabs,
                Kind = MaterialKind.Ground,
                UvScale = .26f,
            },
            new("Cobble")
            {
                Albedo = new(1.15f),
                Roughness = .5f,
                Pattern = Pattern.Cobble,
                Kind = MaterialKind.Ground,
                UvScale = .62f,
            },
            new("Kerb")
            {
                Albedo = new(1.05f),
                Roughness = .5f,
                Pattern = Pattern.Concrete,
                UvScale = .5f,
            },
            new("Yard")
            {
                Albedo = new(.50f, .49f, .47f),
                Roughness = .5f,
                Pattern = Pattern.Concrete,
                Kind = MaterialKind.Ground,
                UvScale = .2f,
            },
            new("Concrete")
            {
                Albedo = new(.86f),
                Roughness = .5f,
                Pattern = Pattern.Concrete,
                Kind = MaterialKind.Ground,
                UvScale = .25f,
            },
            new("Marking")
            {
                Albedo = new(.66f, .66f, .64f),
                Roughness = .55f,
                Opacity = .93f,
                Pass = DrawPass.Decal,
                Kind = MaterialKind.Ground,
            },
            new("MarkingYellow")
            {
                Albedo = Colour.Hex(0xE0A326),
                Roughness = .55f,
                Opacity = .93f,
                Pass = DrawPass.Decal,
                Kind = MaterialKind.Ground,
            },
            new("Wear")
            {
                Albedo = new(.018f),
                Roughness = .62f,
                Opacity = .11f,
                Pass = DrawPass.Decal,
                Kind = MaterialKind.Ground,
            },
            new("Steel")
            {
                Albedo = new(.46f, .48f, .50f),
                Roughness = .42f,
                Metalness = 1,
            },
            new("SteelDark")
            {
                Albedo = Colour.Hex(0x2B3035),
                Roughness = .45f,
                Metalness = .3f,
            },
            new("PaintedMetal") { Albedo = new(1f), Roughness = .4f },
            new("Rail")
            {
                Albedo = new(.35f, .30f, .27f),
                Roughness = .35f,
                Metalness = 1,
            },
            new("LampGlow")
            {
                Albedo = new(.85f),
                Emission = new(6f, 3.2f, 1.1f),
                NightOnly = true,
                Roughness = .4f,
            },
            new("TunnelLamp")
            {
                Albedo = new(.9f),
                Emission = new(3.4f, 3.1f, 2.6f),
                Roughness = .4f,
            },
            new("RoadSign")
            {
                Roughness = .5f,
                Emission = new(.10f),
                NightOnly = true,
            },
            new("ShopSign")
            {
                Roughness = .5f,
                Emission = new(.85f),
                NightOnly = true,
            },
            new("Bronze")
            {
                Albedo = new(.85f),
                Roughness = .48f,
                Metalness = .7f,
            },
            new("Spray")
            {
                Albedo = new(.8f, .88f, .95f),
                Opacity = .34f,
                Roughness = .2f,
                Pass = DrawPass.Glass,
            },
            new("Pool") { Albedo = new(.05f, .42f, .52f), Roughness = .06f },
            new("ArrowRed") { Albedo = new(.04f, .006f, .006f), Roughness = .25f },
            new("ArrowAmber") { Albedo = new(.04f, .02f, .004f), Roughness = .25f },
            new("ArrowGreen") { Albedo = new(.004f, .04f, .015f), Roughness = .25f },
            new("SignalRed") { Albedo = new(.12f, .01f, .01f), Roughness = .25f },
            new("SignalAmber") { Albedo = new(.12f, .05f, .005f), Roughness = .25f },
            new("SignalGreen") { Albedo = new(.005f, .10f, .04f), Roughness = .25f },
            new("Neon")
            {
                Albedo = new(.3f),
                Emission = new(1.6f),
                NightOnly = true,
                Roughness = .4f,
            },
            new("Railing")
            {
                Roughness = .5f,
                Pattern = Pattern.Railing,
                Pass = DrawPass.Cutout,
            },
            new("SignFace")
            {
                Roughness = .5f,
                Pattern = Pattern.Signs,
                Pass = DrawPass.Cutout,
                Emission = new(.05f),
                NightOnly = true,
            },
        ];

    private static Material[] Buildings =>
        [
            Wall("FacadeOldTown", Pattern.FacadeClassic, .42f),
            Wall("FacadeBrick", Pattern.FacadeBrick, .42f),
            Wall("FacadeGlass", Pattern.FacadeGlass, .30f) with
            {
                PaneReflection = .46f,
                RoomLight = .42f,
            },
            Wall("FacadeBand", Pattern.FacadeBand, .30f) with
            {
                PaneReflection = .28f,
                RoomLight = .42f,
            },
            Wall("FacadeSuburb", Pattern.FacadeSuburb, .5f),
            Wall("FacadeFactory", Pattern.FacadeFactory, .25f),
            Wall("FacadeShop", Pattern.FacadeShop, .8f) with
            {
                RoomLight = 2.01f,
            },
            Wall("FacadeLobby", Pattern.FacadeShop, .9f) with
            {
                RoomLight = 1.8f,
                PaneReflection = .12f,
            },
            Wall("FacadePainted", Pattern.FacadePainted, .45f),
            Wall("FacadeStone", Pattern.FacadeStone, .35f),
            Wall("FacadeLoft", Pattern.FacadeLoft, .45f),
            Wall("FacadeDeco", Pattern.FacadeDeco, .36f),
            Wall("FacadeGrid", Pattern.FacadeGrid, .36f) with
            {
                PaneReflection = .16f,
            },
            new("Stone")
            {
                Roughness = .5f,
                Pattern = Pattern.Ashlar,
                UvScale = .3f,
            },
            new("FloodlitStone")
            {
                Roughness = .5f,
                Pattern = Pattern.Ashlar,
                UvScale = .3f,
                Emission = new(.30f, .25f, .18f),
                NightOnly = true,
            },
            new("Tiles")
            {
                Roughness = .5f,
                Pattern = Pattern.Tiles,
                UvScale = .5f,
            },
            new("Plaster")
            {
                Roughness = .5f,
                Pattern = Pattern.Plaster,
                UvScale = .33f,
            },
            new("Brick")
            {
                Roughness = .5f,
                Pattern = Pattern.Brick,
                UvScale = .5f,
            },
            new("Corrugated")
            {
                Roughness = .5f,
                Pattern = Pattern.Corrugated,
                UvScale = .4f,
                Metalness = .25f,
            },
            new("RoofTiles")
            {
                Roughness = .5f,
                Pattern = Pattern.RoofTiles,
                UvScale = .4f,
            },
            new("RoofGravel")
            {
                Roughness = .5f,
                Pattern = Pattern.Gravel,
                UvScale = .3f,
                Kind = MaterialKind.Ground,
            },
            new("Wood")
            {
                Roughness = .5f,
                Pattern = Pattern.Wood,
                UvScale = .8f,
            },
            new("WindowGlass")
            {
                Albedo = new(.02f, .026f, .03f),
                Roughness = .04f,
                ClearCoat = 1,
            },
            new("Fabric") { Roughness = .8f },
        ];

    private static Material[] Nature =>
        [
            new("Grass")
            {
                Roughness = .5f,
                Pattern = Pattern.Grass,
                Kind = MaterialKind.Ground,
                UvScale = .3f,
            },
            new("Soil")
            {
                Roughness = .5f,
                Pattern = Pattern.Gravel,
                Albedo = new(.62f, .48f, .36f),
                Kind = MaterialKind.Ground,
                UvScale = .3f,
            },
            new("Path")
            {
                Roughness = .5f,
                Pattern = Pattern.Gravel,
                Albedo = new(1.25f, 1.10f, .90f),
                Kind = MaterialKind.Ground,
                UvScale = .4f,
            },
            new("Forest")
            {
                Roughness = .5f,
                Pattern = Pattern.Hedge,
                Albedo = new(.62f, .66f, .60f),
                Kind = MaterialKind.Ground,
                UvScale = .022f,
                Bumpiness = 1.6f,
            },
            new("Bark") { Roughness = .5f, Pattern = Pattern.Bark },
            new("Leaves")
            {
                Roughness = .5f,
                Pattern = Pattern.Leaves,
                Kind = MaterialKind.Plant,
                Pass = DrawPass.Cutout,
            },
            new("Blossom")
            {
                Roughness = .5f,
                Pattern = Pattern.Blossom,
                Kind = MaterialKind.Plant,
                Pass = DrawPass.Cutout,
            },
            new("Lawn")
            {
                Roughness = .5f,
                Pattern = Pattern.Lawn,
                Kind = MaterialKind.Ground,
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
                Roughness = .5f,
                Pattern = Pattern.Hedge,
                Kind = MaterialKind.Plant,
                UvScale = .8f,
            },
            new("Water")
            {
                Albedo = new(.010f, .028f, .032f),
                Roughness = .05f,
                Kind = MaterialKind.Water,
            },
        ];

    private static Material Wall(string name, Pattern pattern, float lit) =>
        new(name)
        {
            Roughness = .5f,
            Pattern = pattern,
            Kind = MaterialKind.Facade,
            Flakes = lit,
            RoomLight = .5f,
        };
}
