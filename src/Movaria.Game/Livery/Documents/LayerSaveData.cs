using System.Text.Json.Serialization;
using Movaria.Game.Livery.Layers;

namespace Movaria.Game.Livery.Documents;

/// <summary>One layer of a livery as it is stored. The keys are short, since a livery travels to other players.</summary>
public sealed class LayerSaveData
{
    /// <summary>The decal's name.</summary>
    public string? s;

    [JsonPropertyName("t")]
    public bool isText;

    public string? tx;

    /// <summary>The font's name.</summary>
    public string? fn;

    /// <summary>The size at which the text is set before the layer's scale applies.</summary>
    public float? tfs;

    public bool? tb,
        ti,
        tu;

    public float cr,
        cg,
        cb,
        ca;

    /// <summary>Where the layer sits on the sheet, from its lower left corner.</summary>
    public float px,
        py;

    public float sx,
        sy;

    /// <summary>Degrees, counter-clockwise.</summary>
    public float r;

    /// <summary>The name in the list of layers, if it isn't that of the decal.</summary>
    public string? dn;

    /// <summary>The place on the car.</summary>
    public float wx,
        wy,
        wz;

    public float pox,
        poy;

    public static LayerSaveData FromDecalLayer(DecalLayer layer)
    {
        string? sprite = layer.Sprite?.Name;
        var data = new LayerSaveData
        {
            s = sprite,
            isText = layer.IsTextLayer,
            cr = LiverySaveData.Round(layer.Color.Red),
            cg = LiverySaveData.Round(layer.Color.Green),
            cb = LiverySaveData.Round(layer.Color.Blue),
            ca = LiverySaveData.Round(layer.Color.Alpha),
            px = LiverySaveData.Round(layer.UvPosition.X),
            py = LiverySaveData.Round(layer.UvPosition.Y),
            sx = LiverySaveData.Round(layer.Scale.X),
            sy = LiverySaveData.Round(layer.Scale.Y),
            r = LiverySaveData.Round(layer.Rotation),
            dn = layer.DisplayName == sprite ? null : layer.DisplayName,
            wx = LiverySaveData.Round(layer.MeshWorldPosition.X),
            wy = LiverySaveData.Round(layer.MeshWorldPosition.Y),
            wz = LiverySaveData.Round(layer.MeshWorldPosition.Z),
            pox = LiverySaveData.Round(layer.PivotOffset.X),
            poy = LiverySaveData.Round(layer.PivotOffset.Y),
        };
        if (!layer.IsTextLayer)
            return data;

        (data.tx, data.fn) = (layer.Text, layer.Font?.Name);
        (data.tb, data.ti, data.tu) = (layer.TextBold, layer.TextItalic, layer.TextUnderline);
        if (layer.TextBasisFontSize > 0)
            data.tfs = LiverySaveData.Round(layer.TextBasisFontSize);
        return data;
    }

    /// <param name="sprite">What <see cref="s"/> names.</param>
    /// <param name="font">What <see cref="fn"/> names.</param>
    public DecalLayer ToDecalLayer(Decal? sprite, LiveryFont? font)
    {
        var color = new SkiaSharp.SKColorF(cr, cg, cb, ca);
        Vector2 position = new(px, py),
            scale = new(sx, sy);
        var layer = isText ? new DecalLayer(tx ?? "", font, 0, color, position, scale, r) : new DecalLayer(sprite, 0, color, position, scale, r);
        layer.DisplayName =
            !string.IsNullOrEmpty(dn) ? dn
            : !isText ? s ?? ""
            : string.IsNullOrWhiteSpace(tx) ? "Text Layer"
            : tx;
        layer.MeshWorldPosition = new(wx, wy, wz);
        layer.PivotOffset = new(pox, poy);
        layer.TextBasisFontSize = tfs ?? 0;
        (layer.TextBold, layer.TextItalic, layer.TextUnderline) = (tb ?? false, ti ?? false, tu ?? false);
        return layer;
    }
}
