using System.Globalization;
using Movaria.Cars.Design;

namespace Movaria.Cars.Drawing;

/// <summary>A small picture of a whole car in its first colour, seen from its front corner.</summary>
public static class CarSketch
{
    /// <summary>Raise it when cars are built or drawn differently: kept pictures are then made anew.</summary>
    public const int Version = 6;

    /// <inheritdoc cref="MeshSketch.ToRgba"/>
    public static byte[] Draw(CarDesign car, int width, int height, float around = 56)
    {
        var mesh = new Workshop(car).Model.Assemble(interior: car.Side.Open);

        var sketch = new MeshSketch(width, height, around, above: 7);
        sketch.Frame([mesh], fill: Math.Clamp(0.5f + car.Size.Length * 0.09f, 0.84f, 0.95f));
        sketch.Draw(mesh, material => ColourOf(material, car));
        return sketch.ToRgba();
    }

    private static Vector4 ColourOf(string material, CarDesign car) =>
        Rgb(
            material switch
            {
                "BodyPaint" => car.Colours[0].Hex,
                "PaintSecond" => car.Colours[0].Second,
                "Seat" => car.Upholstery,
                "Glass" or "TintedGlass" => "#222e3b",
                "DayLight" or "HeadLight" or "Plate" or "ReverseLight" => "#ffffff",
                "Rim" or "Chrome" or "Alu" => "#dfe3e8",
                "LampHousing" or "RimDark" => "#4a4f56",
                "TailLight" or "BrakeLight" or "Caliper" => "#d81e18",
                "Indicator" or "Destination" => "#f09a1c",
                _ => "#151618",
            }
        );

    private static Vector4 Rgb(string hex)
    {
        int colour = int.Parse(hex.AsSpan(1), NumberStyles.HexNumber, CultureInfo.InvariantCulture);
        return new Vector4(colour >> 16, colour >> 8 & 255, colour & 255, 255) / 255;
    }
}
