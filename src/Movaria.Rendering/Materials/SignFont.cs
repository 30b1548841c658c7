using SkiaSharp;

namespace Movaria.Rendering.Materials;

/// <summary>The bold typeface of everything that is printed in the world.</summary>
public static class SignFont
{
    private static readonly Lazy<SKTypeface> Face = new(() =>
    {
        using var stream = typeof(SignFont).Assembly.GetManifestResourceStream("sign-font.ttf")!;
        return SKTypeface.FromStream(stream);
    });

    public static SKTypeface Bold => Face.Value;
}
