using SkiaSharp;

namespace Movaria.Interface.Text;

/// <summary>Hands out the house typeface in any weight and width, and system fonts for letters it lacks.</summary>
internal static class FontBook
{
    private static readonly SKTypeface House = LoadHouse();
    private static readonly Dictionary<(int Weight, float Width), FontFace> Faces = [];
    private static readonly List<(FontFace Face, bool ForBold)> Fallbacks = [];
    private static readonly HashSet<int> Unknown = [];

    public static FontFace Face(TextStyle style)
    {
        var key = (style.Weight, style.Width);
        if (Faces.TryGetValue(key, out var face))
            return face;
        var typeface = House.Clone([
            new SKFontVariationPositionCoordinate { Axis = SKFourByteTag.Parse("wght"), Value = style.Weight },
            new SKFontVariationPositionCoordinate { Axis = SKFourByteTag.Parse("wdth"), Value = style.Width },
        ]);
        return Faces[key] = new FontFace(typeface, style.Weight, style.Width);
    }

    /// <summary>The house face if it has the letter, else the first system font that does.</summary>
    public static FontFace FaceFor(int codepoint, FontFace preferred, bool bold)
    {
        if (preferred.Has(codepoint) || Unknown.Contains(codepoint))
            return preferred;
        if (Fallback(codepoint, bold) is { } known)
            return known;
        if (SystemFonts.Find(codepoint, bold) is { } typeface)
            return AddFallback(typeface, bold);
        Unknown.Add(codepoint);
        return preferred;
    }

    public static bool Has(int codepoint, bool bold) => Face(TypeScale.Body).Has(codepoint) || Fallback(codepoint, bold) is not null;

    /// <summary>A family without a bold cut serves for bold text too.</summary>
    public static FontFace AddFallback(SKTypeface typeface, bool forBold)
    {
        var face = new FontFace(typeface);
        Fallbacks.Add((face, forBold));
        return face;
    }

    private static FontFace? Fallback(int codepoint, bool bold) => Fallbacks.Find(entry => entry.ForBold == bold && entry.Face.Has(codepoint)).Face;

    private static SKTypeface LoadHouse()
    {
        using var stream = typeof(FontBook).Assembly.GetManifestResourceStream("Roboto.ttf")!;
        return SKTypeface.FromStream(stream);
    }
}
