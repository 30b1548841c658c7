using System.Text;
using HarfBuzzSharp;
using SkiaSharp;
using Buffer = HarfBuzzSharp.Buffer;

namespace Movaria.Interface.Text;

/// <summary>Turns strings into positioned glyphs with kerning and font fallback, and remembers the results.</summary>
public static class TextShaper
{
    /// <summary>The first of <see cref="Digits"/>.</summary>
    internal const char FirstDigit = '.';

    private const char LastDigit = ':';
    private const int GenerationSize = 3000;
    private static readonly Feature[] Plain = [];
    private static readonly Feature[] Tabular = [Feature.Parse("tnum")];

    // Two generations make a cheap "least recently used": what is still wanted moves to the young one.
    private static Dictionary<(string, TextStyle), ShapedText> _young = [],
        _old = [];

    private static readonly Dictionary<TextStyle, ShapedText[]> DigitsByStyle = [];

    // All fonts are reached from here, so one lock lets games run side by side and fonts warm up on another thread.
    private static readonly Lock Shaping = new();

    /// <summary>Font files for letters that neither the house typeface nor any font of the system has.</summary>
    public static IReadOnlyList<string> SpareFonts
    {
        set => SystemFonts.SetSpare(value);
    }

    public static ShapedText Shape(string text, TextStyle style)
    {
        using var shaping = Shaping.EnterScope();
        var key = (text, style);
        if (_young.TryGetValue(key, out var shaped))
            return shaped;
        if (_young.Count >= GenerationSize)
            (_old, _young) = (_young, new(GenerationSize));
        return _young[key] = _old.TryGetValue(key, out shaped) ? shaped : Build(text, style);
    }

    /// <summary>
    /// 0 to 9 and what stands between them, each by itself and in the order of their codes: a number that is put together
    /// from them leaves no garbage, whatever its value.
    /// </summary>
    internal static ShapedText[] Digits(TextStyle style)
    {
        using var shaping = Shaping.EnterScope();
        if (DigitsByStyle.TryGetValue(style, out var digits))
            return digits;

        digits = new ShapedText[LastDigit - FirstDigit + 1];
        for (var digit = FirstDigit; digit <= LastDigit; digit++)
            digits[digit - FirstDigit] = Build($"{digit}", style);
        return DigitsByStyle[style] = digits;
    }

    /// <summary>Finds the fonts for these letters without holding up other threads. False if the system has none for one.</summary>
    public static bool PrepareFonts(string letters)
    {
        foreach (var (codepoint, bold) in letters.EnumerateRunes().SelectMany(letter => new[] { (letter.Value, false), (letter.Value, true) }))
        {
            lock (Shaping)
                if (FontBook.Has(codepoint, bold))
                    continue;
            if (SystemFonts.Find(codepoint, bold) is not { } typeface)
                return false;
            lock (Shaping)
                FontBook.AddFallback(typeface, bold);
        }
        return true;
    }

    private static ShapedText Build(string text, TextStyle style)
    {
        var carets = new float[text.Length + 1];
        if (text.Length == 0)
            return new ShapedText(null, 0, carets);
        // Upper-casing keeps the length for every language the game has, so carets stay valid.
        var shown = style.Caps ? text.ToUpperInvariant() : text;
        using var builder = new SKTextBlobBuilder();
        var x = 0f;
        for (var start = 0; start < shown.Length; )
        {
            var (end, face) = NextRun(shown, start, style);
            x = AddRun(builder, shown, start, end, face, style, x, carets);
            start = end;
        }
        carets[^1] = x;
        return new ShapedText(builder.Build(), Math.Max(0, x - style.Tracking), carets);
    }

    private static (int End, FontFace Face) NextRun(string text, int start, TextStyle style)
    {
        var house = FontBook.Face(style);
        FontFace? current = null;
        var index = start;
        while (index < text.Length)
        {
            Rune.DecodeFromUtf16(text.AsSpan(index), out var rune, out var length);
            // Spaces join whatever run they are in, so that a sentence is not cut at each word.
            if (!(Rune.IsWhiteSpace(rune) && current is not null))
            {
                var face = FontBook.FaceFor(rune.Value, house, style.Weight >= 600);
                if (current is not null && face != current)
                    break;
                current = face;
            }
            index += length;
        }
        return (index, current ?? house);
    }

    private static float AddRun(SKTextBlobBuilder builder, string text, int start, int end, FontFace face, TextStyle style, float x, float[] carets)
    {
        using var buffer = new Buffer();
        buffer.AddUtf16(text.AsSpan(), start, end - start);
        buffer.GuessSegmentProperties();
        face.Shaper.Shape(buffer, style.Tabular ? Tabular : Plain);

        var infos = buffer.GetGlyphInfoSpan();
        var positions = buffer.GetGlyphPositionSpan();
        var glyphs = new ushort[infos.Length];
        var points = new SKPoint[infos.Length];
        var scale = style.Size / face.UnitsPerEm;
        for (var i = 0; i < infos.Length; i++)
        {
            glyphs[i] = (ushort)infos[i].Codepoint;
            points[i] = new SKPoint(x + positions[i].XOffset * scale, -positions[i].YOffset * scale);
            var next = x + positions[i].XAdvance * scale + style.Tracking;
            var cluster = (int)infos[i].Cluster;
            var clusterEnd = i + 1 < infos.Length ? (int)infos[i + 1].Cluster : end;
            for (var c = cluster; c < clusterEnd; c++)
                carets[c] = x + (next - x) * (c - cluster) / (clusterEnd - cluster);
            x = next;
        }
        using var font = new SKFont(face.Typeface, style.Size, 1, -style.Lean)
        {
            Subpixel = true,
            LinearMetrics = true,
            Hinting = SKFontHinting.None,
            Edging = SKFontEdging.Antialias,
        };
        builder.AddPositionedRun(glyphs, font, points);
        return x;
    }
}
