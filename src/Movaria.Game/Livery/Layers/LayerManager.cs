using Movaria.Game.Livery.Documents;
using SkiaSharp;

namespace Movaria.Game.Livery.Layers;

/// <summary>The layers of the livery that is being edited, the bottom one first, with what is selected of them and an undo.</summary>
/// <remarks>
/// Moving, turning and colouring a layer needs no call: the canvas looks at the selected layers in each frame. After
/// changing one that isn't selected, call <see cref="RebakeComposites"/>.
/// </remarks>
public sealed partial class LayerManager(LayerReader reader, LiveryFontRegistry fonts, Log log)
{
    /// <summary>The font size of a text that was made in the editor.</summary>
    public const float RuntimeTextFontSize = 1;

    private List<DecalLayer> _layers = [];

    /// <summary>The list has changed: layers, their order or their identity.</summary>
    public event Action? OnLayersChanged;

    /// <summary>Colour, text or style of a layer have changed.</summary>
    public event Action<DecalLayer>? OnLayerAppearanceChanged;

    public IReadOnlyList<DecalLayer> Layers => _layers;

    /// <summary>What is to be drawn: another one after every change of more than the selected layers.</summary>
    internal LayerStack Stack
    {
        get => field ??= new LayerStack(_layers, SelectedLayers);
        private set;
    }

    public void RebakeComposites() => Stack = null!;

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

        text = text[..Math.Min(text.Length, LiverySaveData.LongestText)];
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

    /// <summary>Adds a layer that is still to be paid for, and selects it.</summary>
    /// <param name="above">The layer right above which it goes; null for the top of the list.</param>
    /// <returns>False when the livery is full.</returns>
    public bool Place(DecalLayer layer, DecalLayer? above = null)
    {
        if (RoomLeft(1) == 0)
            return false;

        int at = above is null ? _layers.Count : _layers.IndexOf(above) + 1;
        Change([.. _layers[..at], layer, .. _layers[at..]], OpenChange.OfNew(layer));
        return true;
    }

    public void DeleteLayer(DecalLayer layer) => DeleteLayers([layer]);

    public void DeleteLayers(IReadOnlyCollection<DecalLayer> layers) =>
        Change([.. _layers.Except(layers)], SelectedLayers.Intersect(layers).Any() ? null : Open);

    /// <summary>Selects the copies, each right above its source. There are fewer if the livery gets full.</summary>
    public void DuplicateLayers(IReadOnlyCollection<DecalLayer> sources)
    {
        List<DecalLayer> layers = [.. _layers],
            copies = [];
        foreach (var source in sources.Take(RoomLeft(sources.Count)))
        {
            copies.Add(source.Copy());
            layers.Insert(layers.IndexOf(source) + 1, copies[^1]);
        }

        Change(layers, OpenChange.Of(copies));
    }

    public void MoveLayerUp(DecalLayer layer) => MoveLayers([layer], 1);

    public void MoveLayerDown(DecalLayer layer) => MoveLayers([layer], -1);

    /// <summary>Moves layers by one place, up or down. One at the end of the list stays there, and so do those right behind it.</summary>
    public void MoveLayers(IReadOnlyCollection<DecalLayer> moved, int by)
    {
        List<DecalLayer> layers = [.. _layers];
        for (int i = by > 0 ? layers.Count - 2 : 1; i >= 0 && i < layers.Count; i -= by)
        {
            if (moved.Contains(layers[i]) && !moved.Contains(layers[i + by]))
                (layers[i], layers[i + by]) = (layers[i + by], layers[i]);
        }

        Change(layers, Open);
    }

    public void MoveLayerToTop(DecalLayer layer) => MoveLayersToTop([layer]);

    public void MoveLayerToBottom(DecalLayer layer) => MoveLayersToBottom([layer]);

    public void MoveLayersToTop(IReadOnlyCollection<DecalLayer> moved) => Change([.. _layers.OrderBy(moved.Contains)], Open);

    public void MoveLayersToBottom(IReadOnlyCollection<DecalLayer> moved) => Change([.. _layers.OrderByDescending(moved.Contains)], Open);

    /// <summary>Undo can bring them back.</summary>
    public void ClearAllLayers() => Change([], null);

    /// <summary>For another car.</summary>
    public void ResetForNewTarget()
    {
        _undoStack.Clear();
        _redoStack.Clear();
        Show([], null);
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
        if (RoomLeft(1) == 0)
            return null;

        Change([.. _layers, layer], Open);
        return layer;
    }

    /// <summary>How many of the wanted new layers the livery has room for.</summary>
    private int RoomLeft(int wanted)
    {
        int room = Math.Max(0, LiverySaveData.MostLayers - _layers.Count);
        if (room < wanted)
            log.Warning($"A livery can't have more than {LiverySaveData.MostLayers} layers");
        return Math.Min(room, wanted);
    }

    private void Show(List<DecalLayer> layers, OpenChange? open)
    {
        var (layersBefore, openBefore) = (_layers, Open);
        (_layers, Open) = (layers, open);
        for (int i = 0; i < layers.Count; i++)
            layers[i].SortOrder = i;
        RebakeComposites();
        if (layers != layersBefore)
            OnLayersChanged?.Invoke();
        if (open != openBefore)
            OnLayerSelected?.Invoke(SelectedLayer);
    }
}
