using SkiaSharp;

namespace Movaria.Interface.Painting;

public static class ColorMixing
{
    /// <summary>The opaque colour that lies a share (0 to 1) of the way to another.</summary>
    public static SKColor Mix(SKColor a, SKColor b, float share) =>
        new((byte)(a.Red + (b.Red - a.Red) * share), (byte)(a.Green + (b.Green - a.Green) * share), (byte)(a.Blue + (b.Blue - a.Blue) * share));
}
