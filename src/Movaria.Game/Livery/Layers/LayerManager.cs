using SkiaSharp;

namespace Movaria.Game.Livery.Layers;

/// <summary>The layers of the livery that is being edited, the bottom one first, with what is selected of them and an undo.</summary>
/// <remarks>
/// Moving, turning and colouring a layer needs no call: the canvas looks at the selected layers in each frame. After
/// changing one that isn't selected, call <see cref="RebakeComposites"/>.
/// </remarks>
public sealed partial class LayerManager(LayerReader reader, LiveryFontRegistry fonts, Clock time, Log log)
{
    /// <summary>Of a text made in the editor.</summary>
    public const float RuntimeTextFontSize = 1;

    private List<DecalLayer> _layers = [];

    /// <summary>The list has changed: layers, their order or their identity.</summary>
    public event Action? OnLayersChanged;

    /// <summary>Colour, text or style of a layer have changed.</summary>
    public event Action<DecalLayer>? OnLayerAppearanceChanged;

    public IReadOnlyList<DecalLayer> Layers => _layers;

    /// <summary>Grows with every change after which more than the selected layers must be drawn anew.</summary>
    internal int Revision { get; private set; }

    public void RebakeComposites() => Revision++;

    /// <returns>Null without a decal, and when the livery is full.</returns>
    public DecalLayer? AddLayer(Decal? sprite, SKColorF color, Vector2 position, Vector2 scale, float rotation)
    {
        if (sprite is not null)
            return Add(new DecalLayer(sprite, _layers.Count, color, position, scale, rotation));

        log.Warning("LayerManager.AddLayer: sprite is null, ignoring.");
        return null;
    }

    /// <returns>Null without any text or font, and when the livery is full.</returns>
    public DecalLayer? AddTextLayer(
        string text,
        LiveryFont? font,
        bool bold,
        bool italic,
        bool underline,
        SKColorF color,
        Vector2 position,
        Vector2 scale,
        float rotation
    )
    {
        font ??= fonts.GetDefaultFont();
        if (string.IsNullOrWhiteSpace(text) || font is null)
        {
            log.Warning($"LayerManager.AddTextLayer: {(font is null ? "no font available" : "text is empty")}, ignoring.");
            return null;
        }

        text = text[..Math.Min(text.Length, Documents.LiverySaveData.LongestText)];
        return Add(
            new DecalLayer(text, font, _layers.Count, color, position, scale, rotation)
            {
                TextBasisFontSize = RuntimeTextFontSize,
                TextBold = bold,
                TextItalic = italic,
                TextUnderline = underline,
            }
        );
    }

    /// <summary>Clear the multi-selection first if the layer is in it.</summary>
    public void DeleteLayer(DecalLayer layer)
    {
        SaveUndoState();
        _layers.Remove(layer);
        if (SelectedLayer == layer)
            SelectedLayer = null;
        Renew();
    }

    /// <summary>The copy lies right above its source.</summary>
    public DecalLayer? DuplicateLayer(DecalLayer? source)
    {
        if (source is null || IsFull())
            return null;

        SaveUndoState();
        var copy = source.Clone();
        copy.LayerId = Guid.NewGuid().ToString();
        copy.DisplayName += DecalLayer.CopyMark;
        _layers.Insert(_layers.IndexOf(source) + 1, copy);
        Renew();
        return copy;
    }

    public void MoveLayerUp(DecalLayer layer) => Move(layer, _layers.IndexOf(layer) + 1);

    public void MoveLayerDown(DecalLayer layer) => Move(layer, _layers.IndexOf(layer) - 1);

    public void MoveLayerToTop(DecalLayer layer) => Move(layer, _layers.Count - 1);

    public void MoveLayerToBottom(DecalLayer layer) => Move(layer, 0);

    /// <summary>Undo can bring them back.</summary>
    public void ClearAllLayers()
    {
        _layers = [];
        SelectedLayer = null;
        Renew();
    }

    /// <summary>For another car.</summary>
    public void ResetForNewTarget()
    {
        ForgetSteps();
        _layers = [];
        SelectLayer(null);
        OnLayersChanged?.Invoke();
    }

    public int GetLayerCount() => _layers.Count;

    public DecalLayer? GetLastLayer() => _layers.LastOrDefault();

    public DecalLayer? FindTopmostLayerAtUV(Vector2 uv) => _layers.FindLast(layer => ContainsLayerUV(layer, uv, checkSpriteAlpha: true));

    /// <summary>A text is hit anywhere in its rectangle, a decal only where it has colour.</summary>
    public static bool ContainsLayerUV(DecalLayer layer, Vector2 uv, bool checkSpriteAlpha) =>
        layer.IsTextLayer || !checkSpriteAlpha ? layer.BoxContainsUV(uv) : layer.ContainsUV(uv);

    /// <summary>Call it after changing a layer's colour, text or style.</summary>
    public void NotifyLayerAppearanceChanged(DecalLayer layer)
    {
        ShowChangeOf(layer);
        OnLayerAppearanceChanged?.Invoke(layer);
    }

    private DecalLayer? Add(DecalLayer layer)
    {
        if (IsFull())
            return null;

        SaveUndoState();
        _layers.Add(layer);
        Renew();
        return layer;
    }

    private bool IsFull()
    {
        if (_layers.Count < Documents.LiverySaveData.MostLayers)
            return false;

        log.Warning($"A livery can't have more than {Documents.LiverySaveData.MostLayers} layers");
        return true;
    }

    private void Move(DecalLayer layer, int to)
    {
        int from = _layers.IndexOf(layer);
        if (from < 0 || to == from || to < 0 || to >= _layers.Count)
            return;

        SaveUndoState();
        _layers.RemoveAt(from);
        _layers.Insert(to, layer);
        Renew();
    }

    private void Renew()
    {
        for (int i = 0; i < _layers.Count; i++)
            _layers[i].SortOrder = i;
        RebakeComposites();
        OnLayersChanged?.Invoke();
    }
}
