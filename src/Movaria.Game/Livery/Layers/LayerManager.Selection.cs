using SkiaSharp;

namespace Movaria.Game.Livery.Layers;

public sealed partial class LayerManager
{
    private readonly List<DecalLayer> _selectedLayers = [];

    /// <summary>With null when the selection was cleared.</summary>
    public event Action<DecalLayer?>? OnLayerSelected;

    public event Action<IReadOnlyList<DecalLayer>>? OnMultiSelectionChanged;

    public DecalLayer? SelectedLayer { get; private set; }

    /// <summary>In the order in which they were added.</summary>
    public IReadOnlyList<DecalLayer> SelectedLayers => _selectedLayers;

    /// <summary>Taps toggle layers in the multi-selection instead of selecting one.</summary>
    public bool MultiSelectMode
    {
        get;
        set
        {
            field = value;
            RebakeComposites();
        }
    }

    /// <summary>The frame of the last change, so that the tap that made a selection does nothing else.</summary>
    public long SelectionFrame { get; private set; } = -1;

    /// <summary>What is being worked on: it is drawn by itself, between the layers below and those above.</summary>
    internal IReadOnlyList<DecalLayer> LiveLayers =>
        MultiSelectMode && _selectedLayers.Count > 0 ? [.. _selectedLayers.OrderBy(layer => layer.SortOrder)]
        : SelectedLayer is { } layer ? [layer]
        : [];

    public void SelectLayer(DecalLayer? layer)
    {
        SelectedLayer = layer;
        MarkSelection();
        OnLayerSelected?.Invoke(layer);
    }

    public void ToggleLayerSelection(DecalLayer? layer)
    {
        if (layer is null)
            return;

        if (_selectedLayers.Remove(layer))
            SelectedLayer = _selectedLayers.LastOrDefault();
        else
            _selectedLayers.Add(SelectedLayer = layer);
        MarkSelection();
        OnMultiSelectionChanged?.Invoke(_selectedLayers);
        OnLayerSelected?.Invoke(SelectedLayer);
    }

    public void DeselectLayer()
    {
        SelectedLayer = null;
        RebakeComposites();
        OnLayerSelected?.Invoke(null);
    }

    public void DeselectAllLayers()
    {
        _selectedLayers.Clear();
        SelectedLayer = null;
        RebakeComposites();
        OnMultiSelectionChanged?.Invoke(_selectedLayers);
        OnLayerSelected?.Invoke(null);
    }

    public bool IsLayerSelected(DecalLayer layer) => MultiSelectMode ? _selectedLayers.Contains(layer) : SelectedLayer == layer;

    public void MoveSelectedLayer(Vector2 newPosition)
    {
        if (SelectedLayer is { } layer)
            layer.UvPosition = newPosition;
    }

    /// <param name="scale">Null leaves it as it is, and so with the rotation.</param>
    public void UpdateLayerTransform(DecalLayer layer, Vector2? scale, float? rotation)
    {
        (layer.Scale, layer.Rotation) = (scale ?? layer.Scale, rotation ?? layer.Rotation);
        ShowChangeOf(layer);
    }

    public void ConfirmLayerPosition()
    {
        if (SelectedLayer is not null)
            SaveUndoState();
    }

    /// <summary>What a layer covers in its own units, from left to right and bottom to top. False if it draws nothing.</summary>
    public static bool TryGetLayerLocalRect(DecalLayer layer, out float left, out float right, out float bottom, out float top)
    {
        var box = layer.Outline.TightBounds;
        (left, right, bottom, top) = (box.Left, box.Right, box.Top, box.Bottom);
        return !layer.Outline.IsEmpty;
    }

    /// <summary>
    /// The corners around what is selected, on the sheet: upper left, upper right, lower right, lower left. They turn with a
    /// single layer, and stand upright around several.
    /// </summary>
    public bool TryGetSelectionCorners(Span<Vector2> corners)
    {
        var live = LiveLayers;
        if (live.Count == 1)
            return TryGetCorners(live[0], corners);

        Vector2 least = new(float.MaxValue),
            most = new(float.MinValue);
        foreach (var layer in live)
        {
            if (!TryGetCorners(layer, corners))
                continue;
            foreach (var corner in corners[..4])
                (least, most) = (Vector2.Min(least, corner), Vector2.Max(most, corner));
        }

        (corners[0], corners[1], corners[2], corners[3]) = (new(least.X, most.Y), most, new(most.X, least.Y), least);
        return least.X <= most.X;
    }

    // A mirrored layer has its corners where they would be without the mirror.
    private static bool TryGetCorners(DecalLayer layer, Span<Vector2> corners)
    {
        if (!TryGetLayerLocalRect(layer, out float left, out float right, out float bottom, out float top))
            return false;

        var place = layer.Placement;
        var (near, far) = layer.Scale.X < 0 ? (right, left) : (left, right);
        var (low, high) = layer.Scale.Y < 0 ? (top, bottom) : (bottom, top);
        (corners[0], corners[1], corners[2], corners[3]) = (At(near, high), At(far, high), At(far, low), At(near, low));
        return true;

        Vector2 At(float x, float y)
        {
            SKPoint point = place.MapPoint(x, y);
            return new(point.X, point.Y);
        }
    }

    private void ShowChangeOf(DecalLayer layer)
    {
        if (!LiveLayers.Contains(layer))
            RebakeComposites();
    }

    private void MarkSelection()
    {
        SelectionFrame = time.Frame;
        RebakeComposites();
    }
}
