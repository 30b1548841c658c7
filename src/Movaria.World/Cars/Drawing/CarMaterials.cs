using Movaria.Cars.Parts;
using Movaria.Rendering;
using Movaria.Rendering.Materials;

namespace Movaria.Cars.Drawing;

/// <summary>Car materials beyond the standard ones, and the paint finishes on sale.</summary>
public static class CarMaterials
{
    public static void Define(Renderer renderer)
    {
        foreach (var material in All)
            renderer.Define(material);
        foreach (string glass in (ReadOnlySpan<string>)[MirrorGlass.Centre, MirrorGlass.Left, MirrorGlass.Right])
            renderer.Define(renderer.MaterialNamed("Mirror") with { Name = glass });
        foreach (string lamp in LampSides.Lamps)
        {
            renderer.Define(renderer.MaterialNamed(lamp) with { Name = lamp + "Left" });
            renderer.Define(renderer.MaterialNamed(lamp) with { Name = lamp + "Right" });
        }
    }

    /// <summary>The look of a paint: "solid", "metallic", "pearl" or "matte".</summary>
    public static Material Painted(Material paint, Vector3 colour, string finish) =>
        finish switch
        {
            "solid" => paint with { Albedo = colour, Metalness = 0, Roughness = .5f, Flakes = 0, ClearCoat = 1 },
            "matte" => paint with { Albedo = colour, Metalness = .35f, Roughness = .46f, Flakes = 0, ClearCoat = 0 },
            "pearl" => paint with { Albedo = colour, Metalness = .3f, Roughness = .34f, Flakes = .25f, ClearCoat = 1 },
            _ => paint with { Albedo = colour, Metalness = .42f, Roughness = .38f, Flakes = .4f, ClearCoat = 1 },
        };

    /// <summary>Under road dust, 0 to 1: browner and duller.</summary>
    public static Material Soiled(Material paint, float dirt) =>
        dirt <= 0
            ? paint
            : paint with
            {
                Albedo = Vector3.Lerp(paint.Albedo, new(.13f, .10f, .065f), dirt * .5f),
                Roughness = float.Lerp(paint.Roughness, .85f, dirt),
                Metalness = paint.Metalness * (1 - dirt * .7f),
                ClearCoat = paint.ClearCoat * (1 - dirt * .85f),
            };

    public static Material[] All =>
        [
            new("Glass")
            {
                Albedo = new(.010f, .013f, .014f),
                Opacity = .42f,
                Roughness = .02f,
                Pass = DrawPass.Glass,
            },
            new("TintedGlass")
            {
                Albedo = new(.004f),
                Opacity = .93f,
                Roughness = .02f,
                Pass = DrawPass.Glass,
            },
            new("Lens")
            {
                Albedo = new(.01f),
                Opacity = .06f,
                Roughness = .02f,
                Pass = DrawPass.Glass,
            },
            new("PaintSecond")
            {
                Albedo = new(.012f),
                Roughness = .4f,
                ClearCoat = 1,
                Kind = MaterialKind.Paint,
            },
            new("DayLight")
            {
                Albedo = new(.8f),
                Emission = new(3.4f, 3.7f, 4.1f),
                Roughness = .3f,
            },
            new("HeadLight")
            {
                Albedo = new(.30f, .33f, .37f),
                Roughness = .08f,
                Metalness = .5f,
                ClearCoat = 1,
            },
            new("LampHousing")
            {
                Albedo = new(.035f),
                Roughness = .25f,
                Metalness = .3f,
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
            new("Destination") { Albedo = new(.3f, .15f, .01f), Emission = new(2.6f, 1.1f, .06f) },
            new("Grille") { Albedo = new(.009f), Roughness = .45f },
            new("Rim")
            {
                Albedo = new(.60f, .61f, .63f),
                Roughness = .27f,
                Metalness = .6f,
            },
            new("RimDark")
            {
                Albedo = new(.06f),
                Roughness = .3f,
                Metalness = .6f,
                ClearCoat = .5f,
            },
            new("Interior") { Albedo = new(.062f, .06f, .06f), Roughness = .75f },
            new("Headliner") { Albedo = new(.15f, .145f, .14f), Roughness = .95f },
            new("Seat") { Albedo = new(.085f, .055f, .038f), Roughness = .6f },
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
                Pass = DrawPass.Decal,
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
