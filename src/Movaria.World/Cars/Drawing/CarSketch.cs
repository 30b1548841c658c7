using System.Globalization;
using Movaria.Cars.Design;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Drawing;

/// <summary>A small picture of a whole car in its first colour, seen from its front corner.</summary>
public static class CarSketch
{
    /// <summary>Raise it when cars are built or drawn differently: kept pictures are then made anew.</summary>
    public const int Version = 7;

    /// <summary>The share of a car's mirror image for which there is room.</summary>
    private const float ImageInPicture = 0.4f;

    private static readonly Vector4 Shadow = new(0, 0, 0, 0.75f);

    /// <inheritdoc cref="MeshSketch.ToRgba"/>
    /// <param name="onFloor">It stands on a polished floor, which mirrors it.</param>
    public static byte[] Draw(CarDesign car, int width, int height, float around = 56, bool onFloor = false)
    {
        var mesh = new Workshop(car).Model.Assemble(interior: car.Side.Open);

        var sketch = new MeshSketch(width, height, around, above: 7);
        sketch.Frame(onFloor ? [mesh, Stretched(mesh, -ImageInPicture)] : [mesh], fill: Math.Clamp(0.5f + car.Size.Length * 0.09f, 0.84f, 0.95f));
        if (onFloor)
        {
            sketch.Draw(Stretched(mesh, -1), material => ColourOf(material, car) with { W = 0.22f });
            sketch.FadeOut();
            sketch.SendToBack();
            sketch.Draw(Stretched(mesh, 0.001f), _ => Shadow);
            sketch.SendToBack();
        }

        sketch.Draw(mesh, material => ColourOf(material, car));
        return sketch.ToRgba();
    }

    /// <summary>Upwards from the floor.</summary>
    private static MeshData Stretched(MeshData car, float times)
    {
        var stretched = new MeshData();
        float floor = car.Positions.Min(position => position.Y);
        stretched.Append(car, Matrix4x4.CreateScale(new Vector3(1, times, 1), new Vector3(0, floor, 0)));
        return stretched;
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
