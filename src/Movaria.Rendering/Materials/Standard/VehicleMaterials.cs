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
                Albedo = new(.010f, .013f, .014f),
                Opacity = .66f,
                Roughness = .02f,
                ClearCoat = .9f,
                Pass = DrawPass.Glass,
            },
            new("WetGlass")
            {
                Opacity = .62f,
                Roughness = .04f,
                Kind = MaterialKind.Drops,
                Pass = DrawPass.Glass,
            },
            new("StreetGlass")
            {
                Albedo = new(.012f, .02f, .022f),
                Opacity = .72f,
                Roughness = .02f,
                ClearCoat = .9f,
                Pass = DrawPass.Glass,
            },
            new("TintedGlass")
            {
                Albedo = new(.004f),
                Opacity = .93f,
                Roughness = .02f,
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
                Albedo = new(.30f, .33f, .37f),
                Roughness = .08f,
                Metalness = .5f,
                ClearCoat = 1,
            },
            new("TailLight")
            {
                Albedo = Colour.Hex(0x7A0608),
                Emission = new(2.6f, .05f, .045f),
                Roughness = .14f,
                ClearCoat = 1,
            },
            new("BrakeLight")
            {
                Albedo = Colour.Hex(0x6A0608),
                Roughness = .12f,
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
            new("Tyre") { Albedo = new(.052f, .052f, .053f), Roughness = .82f },
            new("Rim")
            {
                Albedo = new(.60f, .61f, .63f),
                Roughness = .27f,
                Metalness = .6f,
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
            new("Interior") { Albedo = new(.062f, .06f, .06f), Roughness = .75f },
            new("Suede") { Albedo = new(.03f), Roughness = .95f },
            new("Walnut")
            {
                Albedo = new(.2f, .065f, .018f),
                Roughness = .4f,
                ClearCoat = .4f,
            },
            new("DashGrey") { Albedo = new(.17f, .175f, .18f), Roughness = .7f },
            new("DashSand") { Albedo = new(.3f, .25f, .18f), Roughness = .7f },
            new("DashBlue") { Albedo = new(.07f, .13f, .22f), Roughness = .7f },
            new("Seat") { Albedo = new(.085f, .055f, .038f), Roughness = .6f },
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
            new("Grille") { Albedo = new(.009f), Roughness = .45f },
            new("Intake") { Albedo = new(.006f), Roughness = .8f },
            new("Gap") { Albedo = new(.004f), Roughness = .9f },
            new("ShutLine") { Kind = MaterialKind.ShutLine, Pass = DrawPass.Glass },
            new("LampHousing")
            {
                Albedo = new(.035f),
                Roughness = .25f,
                Metalness = .3f,
            },
            new("Lens")
            {
                Albedo = new(.01f),
                Opacity = .06f,
                Roughness = .02f,
                Pass = DrawPass.Glass,
            },
            new("DayLight")
            {
                Albedo = new(.8f),
                Emission = new(3.4f, 3.7f, 4.1f),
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
            new("PaintSecond")
            {
                Albedo = new(.012f),
                Roughness = .4f,
                ClearCoat = 1,
                Kind = MaterialKind.Paint,
            },
            new("Destination") { Albedo = new(.3f, .15f, .01f), Emission = new(2.6f, 1.1f, .06f) },
            new("RimDark")
            {
                Albedo = new(.06f),
                Roughness = .3f,
                Metalness = .6f,
                ClearCoat = .5f,
            },
            new("Headliner") { Albedo = new(.15f, .145f, .14f), Roughness = .95f },
            new("Screen")
            {
                Albedo = new(.002f),
                Roughness = .5f,
                Kind = MaterialKind.Screen,
            },
            new("CabinLight") { Albedo = new(.05f), Roughness = .4f },
            new("GaugeNeedle")
            {
                Albedo = new(.9f, .1f, .03f),
                Emission = new(1.6f, .2f, .06f),
                Roughness = .4f,
            },
            new("ButtonLight") { Albedo = new(.12f), Roughness = .3f },
            new("ToyYellow") { Albedo = new(.9f, .6f, .03f), Roughness = .35f },
            new("ToyRed") { Albedo = new(.7f, .04f, .02f), Roughness = .35f },
            new("ToyGreen") { Albedo = new(.05f, .38f, .08f), Roughness = .5f },
            new("ToyBrown") { Albedo = new(.42f, .18f, .06f), Roughness = .7f },
            new("ToyWhite") { Albedo = new(.85f), Roughness = .4f },
            new("ExhaustThroat") { Albedo = new(.003f), Roughness = 1 },
            new("Smoke")
            {
                Albedo = new(.72f),
                Roughness = 1,
                Pass = DrawPass.TopDecal,
            },
            new("SkidMark")
            {
                Albedo = new(.008f),
                Roughness = .8f,
                Opacity = .55f,
                Pass = DrawPass.Decal,
            },
            new("Bed") { Albedo = new(.022f), Roughness = .8f },
            new("Rubber") { Albedo = new(.010f), Roughness = .75f },
        ];
}
