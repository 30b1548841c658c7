/*
 * Draws a car design from behind and darkens it for the night in one pass over its pixels, while
 * the lamps keep shining.
 */
using Movaria.Cars.Design;
using Movaria.Cars.Drawing;
using SkiaSharp;

namespace Movaria.Game.Startup.Intro;

/// <summary>A car from behind, in the light of the street lamps.</summary>
internal static class CarAtNight
{
    private static readonly SKImageInfo Format = new(560, 400, SKColorType.Rgba8888, SKAlphaType.Premul);

    /// <summary>
    /// Factors for each channel: a grey of 200 becomes about 84, 76 and 88.
    /// </summary>
    private static readonly (float Red, float Green, float Blue) Light = (0.42f, 0.38f, 0.44f);

    public static SKImage From(CarDesign car)
    {
        byte[] pixels = CarSketch.Draw(car, Format.Width, Format.Height, around: 180);
        // Four bytes a pixel. Colours are premultiplied, so a lamp's red may rise to its alpha and
        // no further.
        for (int i = 0; i < pixels.Length; i += 4)
        {
            // Red stays bright: those are the lamps.
            bool isLamp = pixels[i] > 150 && pixels[i + 1] < 70;
            (pixels[i], pixels[i + 1], pixels[i + 2]) = isLamp
                ? (byte.Min(pixels[i + 3], 255), pixels[i + 1], pixels[i + 2])
                : ((byte)(pixels[i] * Light.Red), (byte)(pixels[i + 1] * Light.Green), (byte)(pixels[i + 2] * Light.Blue));
        }

        return SKImage.FromPixelCopy(Format, pixels);
    }
}
