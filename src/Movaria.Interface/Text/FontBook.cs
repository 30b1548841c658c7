using SkiaSharp;

namespace Movaria.Interface.Text;

/// <summary>
/// Hands out the house typeface in the weights and widths that lie in Fonts, and system fonts for letters it lacks. One
/// variable font would do for all, but some systems draw only its regular weight.
/// </summary>
internal static class FontBook
{
    private static readonly Dictionary<(int Weight, int Width), FontFace> Faces = [];
    private static readonly List<(FontFace Face, bool ForBold)> Fallbacks = [];
    private static readonly HashSet<int> Unknown = [];

    public static FontFace Face(TextStyle style)
    {
        var key = (style.Weight, style.Width);
        if (Faces.TryGetValue(key, out var face))
            return face;
        var name = $"Roboto-{style.Weight}-{style.Width}.ttf";
        using var stream = typeof(FontBook).Assembly.GetManifestResourceStream(name)
            ?? throw new FileNotFoundException($"No {name}: the README of Movaria.Interface says how to add a weight or width");
        return Faces[key] = new FontFace(SKTypeface.FromStream(stream));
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

    private static FontFace? Fallback(int codepoint, bool bold) => Fallbacks.Find(entry => entry.ForBold == bold && entry.Face.Draws(codepoint)).Face;
}
