using SkiaSharp;

namespace Movaria.Game.Livery.Layers;

public sealed partial class LayerManager
{
    /// <summary>The selection is another one; with null when it was cleared.</summary>
    public event Action<DecalLayer?>? OnLayerSelected;

    /// <summary>The one that was selected last.</summary>
    public DecalLayer? SelectedLayer => SelectedLayers is [.., var last] ? last : null;

    /// <summary>In the order in which they were selected.</summary>
    public IReadOnlyList<DecalLayer> SelectedLayers => Open?.Layers ?? [];

    /// <summary>Taps toggle layers in the selection instead of selecting one.</summary>
    public bool MultiSelectMode { get; set; }

    /// <summary>Selects this layer alone. Changes to the layers that were selected before are confirmed.</summary>
    public void SelectLayer(DecalLayer? layer) => Change(_layers, OpenChange.Of(layer is null ? [] : [layer]));

    public void ToggleLayerSelection(DecalLayer layer) => Change(_layers, Open is null ? OpenChange.Of([layer]) : Open.Toggled(layer));

    /// <summary>Confirms the open change.</summary>
    public void DeselectLayer() => Change(_layers, null);

    public bool IsLayerSelected(DecalLayer layer) => SelectedLayers.Contains(layer);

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

    /// <summary>Confirms the open change and leaves the layer selected. The next undo leads back to this state.</summary>
    public void ConfirmLayerPosition() => SelectLayer(SelectedLayer);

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
        if (SelectedLayers is [var only])
            return TryGetCorners(only, corners);

        Vector2 least = new(float.MaxValue),
            most = new(float.MinValue);
        foreach (var layer in SelectedLayers)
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
        if (!IsLayerSelected(layer))
            RebakeComposites();
    }
}
