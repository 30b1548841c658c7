using Movaria.Game.Livery.Documents;
using SkiaSharp;

namespace Movaria.Game.Livery.Layers;

/// <summary>One layer of a livery: a decal or a line of text, and where and how it sits on the sheet.</summary>
public sealed class DecalLayer
{
    /// <summary>The end of a copy's name.</summary>
    internal const string CopyMark = " Copy";

    private (string? Text, LiveryFont? Font, float Size, bool Bold, bool Italic, bool Underline) _set;
    private SKPath _outline = new();

    public DecalLayer(Decal? sprite, int order, SKColorF color, Vector2 position, Vector2 scale, float rotation)
        : this(order, color, position, scale, rotation)
    {
        Sprite = sprite;
        DisplayName = sprite?.Name ?? $"Layer {order}";
    }

    public DecalLayer(string text, LiveryFont? font, int order, SKColorF color, Vector2 position, Vector2 scale, float rotation)
        : this(order, color, position, scale, rotation)
    {
        (IsTextLayer, Text, Font) = (true, text, font);
        DisplayName = string.IsNullOrWhiteSpace(text) ? $"Text {order}" : text;
    }

    private DecalLayer(int order, SKColorF color, Vector2 position, Vector2 scale, float rotation) =>
        (SortOrder, Color, UvPosition, Scale, Rotation) = (order, color, position, scale, rotation);

    public string LayerId { get; internal set; } = Guid.NewGuid().ToString();

    /// <summary>Null for a text.</summary>
    public Decal? Sprite { get; set; }

    public bool IsTextLayer { get; private set; }
    public string? Text { get; set; }
    public LiveryFont? Font { get; set; }

    /// <summary>The size at which the text is set before <see cref="Scale"/> applies; 0 counts as 1.</summary>
    public float TextBasisFontSize { get; set; }

    public bool TextBold { get; set; }
    public bool TextItalic { get; set; }
    public bool TextUnderline { get; set; }
    public SKColorF Color { get; set; }

    /// <summary>The anchor on the sheet, 0 to 1 from its lower left corner.</summary>
    public Vector2 UvPosition { get; set; }

    /// <summary>A negative factor mirrors.</summary>
    public Vector2 Scale { get; set; }

    /// <summary>Degrees, counter-clockwise.</summary>
    public float Rotation { get; set; }

    /// <summary>Its place in the list, 0 at the bottom.</summary>
    public int SortOrder { get; internal set; }

    public string DisplayName { get; set; } = "";

    public bool IsCopy => DisplayName != Text && DisplayName.EndsWith(CopyMark, StringComparison.Ordinal);

    /// <summary>Where on the car it was placed, in the car's space: the car may turn on its stand.</summary>
    public Vector3 MeshWorldPosition { get; set; }

    /// <summary>Moves what is drawn away from the anchor, in the layer's own units.</summary>
    public Vector2 PivotOffset { get; set; }

    /// <summary>What is drawn, in the layer's own units with y upwards; empty if there is nothing to draw.</summary>
    internal SKPath Outline
    {
        get
        {
            if (!IsTextLayer)
                return Sprite?.Outline ?? _outline;

            var wanted = (Text, Font, TextBasisFontSize, TextBold, TextItalic, TextUnderline);
            if (wanted == _set)
                return _outline;

            _set = wanted;
            float size = TextBasisFontSize > 0 ? TextBasisFontSize : 1;
            return _outline =
                Font is null || string.IsNullOrWhiteSpace(Text) ? new SKPath() : Font.Set(Text, size, TextBold, TextItalic, TextUnderline);
        }
    }

    /// <summary>Gives back the memory of a text's shape, which is made anew if it is wanted again.</summary>
    internal void FreeOutline()
    {
        if (!IsTextLayer)
            return;
        _outline.Dispose();
        (_outline, _set) = (new SKPath(), default);
    }

    /// <summary>From the layer's own units to the sheet.</summary>
    internal SKMatrix Placement =>
        SKMatrix
            .CreateTranslation(PivotOffset.X, PivotOffset.Y)
            .PostConcat(SKMatrix.CreateScale(Scale.X, Scale.Y))
            .PostConcat(SKMatrix.CreateRotationDegrees(Rotation))
            .PostConcat(SKMatrix.CreateTranslation(UvPosition.X, UvPosition.Y));

    /// <summary>Everything but the id and the place in the list.</summary>
    private (
        (Decal?, bool, string?, LiveryFont?, float, bool, bool, bool) Content,
        (SKColorF, Vector2, Vector2, float, Vector2, Vector3) Place,
        string Name
    ) State
    {
        get =>
            (
                (Sprite, IsTextLayer, Text, Font, TextBasisFontSize, TextBold, TextItalic, TextUnderline),
                (Color, UvPosition, Scale, Rotation, PivotOffset, MeshWorldPosition),
                DisplayName
            );
        set
        {
            (Sprite, IsTextLayer, Text, Font, TextBasisFontSize, TextBold, TextItalic, TextUnderline) = value.Content;
            (Color, UvPosition, Scale, Rotation, PivotOffset, MeshWorldPosition) = value.Place;
            DisplayName = value.Name;
        }
    }

    /// <summary>Keeps the id.</summary>
    public DecalLayer Clone() => (DecalLayer)MemberwiseClone();

    /// <summary>Another layer that looks the same.</summary>
    internal DecalLayer Copy()
    {
        var copy = Clone();
        // Names have the same limit as texts, and the mark must not be cut off.
        string name = DisplayName[..Math.Min(DisplayName.Length, LiverySaveData.LongestText - CopyMark.Length)];
        (copy.LayerId, copy.DisplayName) = (Guid.NewGuid().ToString(), name + CopyMark);
        return copy;
    }

    /// <summary>Takes over everything but the id and the place in the list.</summary>
    public void RestoreMutableStateFrom(DecalLayer? snapshot) => State = snapshot?.State ?? State;

    /// <summary>Whether it is the same layer, and nothing of it has changed but its place in the list.</summary>
    internal bool IsSameAs(DecalLayer other) => this == other || LayerId == other.LayerId && State == other.State;

    /// <summary>Whether both give the same picture.</summary>
    internal bool LooksLike(DecalLayer other) =>
        ReferenceEquals(Outline, other.Outline)
        && (Color, UvPosition, Scale, Rotation, PivotOffset) == (other.Color, other.UvPosition, other.Scale, other.Rotation, other.PivotOffset);

    /// <summary>Where the middle of what is drawn lies on the sheet.</summary>
    public Vector2 GetVisualPosition()
    {
        var point = Placement.MapPoint(0, 0);
        return new(point.X, point.Y);
    }

    /// <summary>Whether the drawn shape covers a point of the sheet, holes left out.</summary>
    public bool ContainsUV(Vector2 uv) => TryToLocal(uv, out var point) && Outline.Contains(point.X, point.Y);

    /// <summary>The same for the rectangle around the shape: letters are thin, and hard to hit.</summary>
    public bool BoxContainsUV(Vector2 uv) => TryToLocal(uv, out var point) && !Outline.IsEmpty && Outline.TightBounds.Contains(point.X, point.Y);

    private bool TryToLocal(Vector2 uv, out SKPoint point)
    {
        bool hasSize = Placement.TryInvert(out var inverse);
        point = hasSize ? inverse.MapPoint(uv.X, uv.Y) : default;
        return hasSize;
    }
}
