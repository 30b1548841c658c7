using SkiaSharp;

namespace Movaria.Interface.Text;

/// <summary>One line of glyphs in one style, drawn in a single call and shared by all who show the same words.</summary>
public sealed class ShapedText
{
    internal ShapedText(SKTextBlob? blob, float width, float[] carets) => (Blob, Width, Carets) = (blob, width, carets);

    internal SKTextBlob? Blob { get; }
    public float Width { get; }

    /// <summary>Left edge of each character, plus the end of the text.</summary>
    public float[] Carets { get; }
}
