using Movaria.Cars.Design;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Driving;
using SkiaSharp;
using static Movaria.Game.Looks.AnchorNames;
using static Movaria.Game.Looks.Paint.MaterialPropertyKeyword;

namespace Movaria.Game.Looks.Paint;

/// <summary>What can be painted on a car, how it leaves the factory, and which materials show it.</summary>
public static class PaintSurfaces
{
    public const float DEFAULT_RIM_METALLIC = 0.5f,
        DEFAULT_RIM_SMOOTHNESS = 1;

    /// <summary>Over a dark cabin the stored shade alone would hardly show.</summary>
    private const float TintStrength = 4;

    private static readonly MaterialPropertyKeyword Metallic = new(METALLIC, MaterialModifierType.Float, "PAINT_METALLIC"),
        Smoothness = new(SMOOTHNESS, MaterialModifierType.Float, "PAINT_SMOOTHNESS"),
        Tint = new(COLOR, MaterialModifierType.Transparency, "PAINT_TINT"),
        Intensity = new(EMISSION_COLOR, MaterialModifierType.HDRIntensity, "PAINT_INTENSITY");

    /// <summary>New surfaces in the factory's paint.</summary>
    public static List<ColoredBodyPart> Of(CarDesign car) =>
        [
            Lacquer(PAINT_BODY_ANCHOR, "BodyPaint", car.Colours[0].Hex, car.Colours[0].Finish),
            .. car.HasSecondColour ? [Lacquer(PAINT_SECOND_ANCHOR, "PaintSecond", car.Colours[0].Second, "solid")] : (ColoredBodyPart[])[],
            Rims(),
            Windshield(),
            DayLights(),
            CabinLight(LED_STRIP_ANCHOR, "CabinLight", "#0091ff"),
            CabinLight(DASHBOARD_BUTTONS_ANCHOR, "ButtonLight", "#ff9900"),
        ];

    private static ColoredBodyPart Lacquer(string anchor, string material, string hex, string finish)
    {
        var (metallic, smoothness) = finish switch
        {
            "solid" => (0, 1),
            "matte" => (0.4f, 0),
            "pearl" => (0.35f, 1),
            _ => (0.5f, 1),
        };
        return new(
            anchor,
            [Color(BASE_COLOR, hex)],
            [new(Metallic, 0, 0.84f) { RawValue = metallic }, new(Smoothness, 0, 1) { RawValue = smoothness }],
            (car, block) =>
            {
                float metal = block.GetFloat(METALLIC),
                    gloss = block.GetFloat(SMOOTHNESS);
                car.Shown.Change(material, standard =>
                    standard with
                    {
                        Albedo = block.GetColor(BASE_COLOR),
                        Metalness = metal,
                        Roughness = 0.5f - metal * float.Lerp(0.12f, 0.29f, gloss),
                        Flakes = MathF.Min(0.4f, metal) * gloss,
                        ClearCoat = gloss,
                    }
                );
            }
        );
    }

    internal static ColoredBodyPart Rims() =>
        new(
            PAINT_RIM_ANCHOR,
            [new(BASE_COLOR)],
            [new(Metallic, 0.2f, 1) { RawValue = DEFAULT_RIM_METALLIC }, new(Smoothness, 0.2f, 0.73f) { RawValue = DEFAULT_RIM_SMOOTHNESS }],
            (car, block) =>
            {
                var color = block.GetColor(BASE_COLOR);
                float saturation = SaturationOf(color);
                Dye("Rim", float.Lerp(0.61f, 0.9f, saturation));
                // White is bare metal, and leaves dark spokes dark.
                Dye("RimDark", float.Lerp(0.06f, 0.4f, saturation));

                void Dye(string material, float brightness) =>
                    car.Shown.Change(material, standard =>
                        standard with
                        {
                            Albedo = color * brightness,
                            Metalness = block.GetFloat(METALLIC),
                            Roughness = 1 - block.GetFloat(SMOOTHNESS),
                        }
                    );
            }
        );

    // Never so dark that the driver can't see the road.
    private static ColoredBodyPart Windshield() =>
        new(PAINT_WINDSHIELD_ANCHOR, [Color(COLOR, "#111314")], [new(Tint, 0.27f, 0.77f) { RawValue = 0.3f }], (car, block) =>
            car.Shown.Change("Glass", standard => standard with { Albedo = block.GetColor(COLOR) * TintStrength, Opacity = block.GetAlpha(COLOR) })
        );

    private static ColoredBodyPart DayLights() =>
        new(PAINT_LED_ANCHOR, [Color(EMISSION_COLOR, "#eaf3ff")], [new(Intensity, 0.5f, 10.5f) { RawValue = 0.6f }], (car, block) =>
        {
            // Full strength and a white lens would both wash a colour out.
            var light = block.GetColor(EMISSION_COLOR);
            car.Object.GetRequired<CarLamps>().DayLight = light * float.Lerp(1.15f, 0.2f, SaturationOf(light));
            foreach (string lens in (string[])["DayLight", "DayLightLeft", "DayLightRight"])
                car.Shown.Change(lens, standard => standard with { Albedo = light / MathF.Max(light.Length(), 1) });
        });

    private static ColoredBodyPart CabinLight(string anchor, string material, string hex) =>
        new(anchor, [Color(EMISSION_COLOR, hex)], [new(Intensity, 0, 4) { RawValue = 0.15f }], (car, block) =>
            car.Shown.Glow(material, block.GetColor(EMISSION_COLOR))
        );

    private static float SaturationOf(Vector3 color) =>
        1 - MathF.Min(color.X, MathF.Min(color.Y, color.Z)) / MathF.Max(MathF.Max(color.X, color.Y), MathF.Max(color.Z, 0.001f));

    private static MaterialColorProperty Color(string name, string hex) => new(name) { Color = StoredColor.Of(SKColor.Parse(hex)) };
}
