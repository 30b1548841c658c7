namespace Movaria.Rendering.Materials.Standard;

/// <summary>Paint, glass, lamps, wheels and trim.</summary>
internal static class VehicleMaterials
{
    public static Material[] All =>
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
                Albedo = new(.05f, .052f, .058f),
                Roughness = .38f,
                Metalness = .4f,
                ClearCoat = .6f,
                Kind = MaterialKind.Weave,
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
            new("Plate")
            {
                Albedo = new(.78f),
                Roughness = .45f,
                Kind = MaterialKind.Plate,
            },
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
}
