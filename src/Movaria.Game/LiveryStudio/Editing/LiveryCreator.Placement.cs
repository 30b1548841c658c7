using Movaria.Cars.Drawing;
using Movaria.Game.Livery.Layers;

namespace Movaria.Game.LiveryStudio.Editing;

// From opening a placement to confirming, cancelling, copying or deleting what is selected.
public sealed partial class LiveryCreator
{
    /// <summary>Of new texts: a name then fits on a door.</summary>
    private const float TextScale = 0.4f;

    /// <summary>The selected layers as they were when they were selected.</summary>
    private readonly Dictionary<DecalLayer, DecalLayer> _snapshots = [];

    public bool PendingPlacement { get; private set; }

    /// <summary>The layer is not paid for yet.</summary>
    public bool IsNewLayerPlacement { get; private set; }

    /// <summary>What <see cref="PasteDecal"/> would place there, upright as the player sees it. Null if nothing is chosen.</summary>
    public DecalLayer? NextAt(PaintPoint point)
    {
        float rotation = Brush.BrushRotation + surface.TurnAt(point.OnSheet);
        if (Decal is not null)
            return new DecalLayer(Decal, 0, DecalColor, point.OnSheet, Brush.Scale, rotation);

        return !IsTextMode || Text.IsBlank
            ? null
            : new DecalLayer(Text.Words, Text.Font, 0, DecalColor, point.OnSheet, Brush.Scale * TextScale, rotation)
            {
                TextBold = Text.IsBold,
                TextItalic = Text.IsItalic,
                TextUnderline = Text.IsUnderlined,
            };
    }

    /// <summary>Places the chosen decal or text there.</summary>
    public bool PasteDecal(PaintPoint point)
    {
        if (NextAt(point) is not { } next)
            return false;
        // In a group, nobody would pay for it.
        if (layers.MultiSelectMode)
            ToggleMultiSelect();

        var layer = next.IsTextLayer
            ? layers.AddTextLayer(
                next.Text!,
                next.Font,
                next.TextBold,
                next.TextItalic,
                next.TextUnderline,
                next.Color,
                next.UvPosition,
                next.Scale,
                next.Rotation
            )
            : layers.AddLayer(next.Sprite, next.Color, next.UvPosition, next.Scale, next.Rotation);
        if (layer is null)
            return false;

        layer.MeshWorldPosition = point.Place;
        layers.SelectLayer(layer);
        EnterPlacement(isNewLayer: true);
        return true;
    }

    /// <summary>Keeps what is selected as it is now. For new layers go through <see cref="ConfirmWithEconomy"/>.</summary>
    internal void ConfirmPlacement()
    {
        if (!PendingPlacement)
            return;

        RememberForUndo();
        Deselect();
        OnConfirmed?.Invoke();
    }

    /// <summary>A new layer goes, others are again as they were.</summary>
    public void CancelPlacement()
    {
        if (!PendingPlacement)
            return;

        if (IsNewLayerPlacement && layers.SelectedLayer is { } unpaid)
        {
            layers.Discard(unpaid);
        }
        else
        {
            foreach (var (layer, before) in _snapshots)
            {
                layer.RestoreMutableStateFrom(before);
                layers.NotifyLayerAppearanceChanged(layer);
            }
        }

        Deselect();
    }

    public void DeleteSelectedLayer()
    {
        if (IsNewLayerPlacement)
        {
            CancelPlacement();
            return;
        }

        var goes = Selected.OrderByDescending(layer => layer.SortOrder).ToList();
        if (goes.Count == 0)
            return;

        Deselect();
        layers.AsOneStep(() => goes.ForEach(layers.DeleteLayer));
        OnConfirmed?.Invoke();
    }

    /// <summary>Up or down in the list. What a layer of the group at its end keeps back stays, too.</summary>
    public void MoveInList(int by)
    {
        int end = by > 0 ? layers.Layers.Count - 1 : 0;
        layers.AsOneStep(() =>
        {
            foreach (var layer in Selected.OrderBy(layer => -by * layer.SortOrder).ToList())
            {
                if (layer.SortOrder == end)
                    end -= by;
                else if (by > 0)
                    layers.MoveLayerUp(layer);
                else
                    layers.MoveLayerDown(layer);
            }
        });
    }

    /// <summary>A copy of one layer is paid for like any new one. Those of a group are paid for at once: all, or none is made.</summary>
    private void DuplicateSelectedLayer()
    {
        var sources = Selected.ToList();
        bool isGroup = layers.MultiSelectMode;
        ConfirmPlacement();
        if (!isGroup)
        {
            DuplicateLayerFromSource(sources.FirstOrDefault());
            return;
        }

        if (!CanAffordCopies(sources))
            return;

        List<DecalLayer> copies = [];
        layers.AsOneStep(() => copies.AddRange(sources.Select(layers.DuplicateLayer).OfType<DecalLayer>()));
        foreach (var copy in copies)
        {
            if (LiveryPricing.GetLayerPriceId(copy) is { } priceId && LiveryPricing.GetDecalPrice(priceId) > 0)
                Buy(priceId);
            layers.ToggleLayerSelection(copy);
        }

        OnMultiSelectionChanged();
        OnConfirmed?.Invoke();
    }

    private void DuplicateLayerFromSource(DecalLayer? source)
    {
        if (layers.DuplicateLayer(source) is not { } copy)
            return;

        // Right on top of its source nobody would see it.
        Place(copy, surface.Within(surface.SideOf(copy.UvPosition), copy.UvPosition + new Vector2(0.02f, -0.02f)));
        layers.SelectLayer(copy);
        EnterPlacement(isNewLayer: true);
    }

    private void EnterPlacement(bool isNewLayer)
    {
        (PendingPlacement, IsNewLayerPlacement, ActiveEditMode) = (true, isNewLayer, LiveryEditMode.Move);
        OnEditModeChanged?.Invoke(ActiveEditMode);
        foreach (var left in _snapshots.Keys.Except(Selected).ToList())
            _snapshots.Remove(left);
        foreach (var layer in Selected)
            _snapshots.TryAdd(layer, layer.Clone());
        if (layers.SelectedLayer is { } active)
        {
            Brush.InitBrushStateFromLayer(active);
            DecalColor = active.Color;
            OnDecalColorSyncRequested?.Invoke(active.Color);
        }

        if (layers.MultiSelectMode)
            Brush.ResetBrushState();
        OnPlacementStarted?.Invoke();
    }

    private void Deselect()
    {
        _snapshots.Clear();
        Brush.ResetBrushState();
        if (layers.MultiSelectMode)
            layers.DeselectAllLayers();
        else
            layers.DeselectLayer();
        if (!PendingPlacement)
            return;

        (PendingPlacement, IsNewLayerPlacement) = (false, false);
        OnPlacementEnded?.Invoke();
    }

    /// <summary>Undo then leads back to how the layers were before this placement.</summary>
    private void RememberForUndo()
    {
        if (IsNewLayerPlacement || !_snapshots.Any(pair => HasChanged(pair.Key, pair.Value)))
            return;

        var now = _snapshots.Keys.Select(layer => (Layer: layer, State: layer.Clone())).ToList();
        foreach (var (layer, before) in _snapshots)
            layer.RestoreMutableStateFrom(before);
        layers.SaveUndoState();
        foreach (var (layer, state) in now)
            layer.RestoreMutableStateFrom(state);
    }

    private static bool HasChanged(DecalLayer layer, DecalLayer before) =>
        (layer.UvPosition, layer.Scale, layer.Rotation, layer.Color, layer.PivotOffset)
            != (before.UvPosition, before.Scale, before.Rotation, before.Color, before.PivotOffset)
        || (layer.Text, layer.Font, layer.TextBold, layer.TextItalic, layer.TextUnderline)
            != (before.Text, before.Font, before.TextBold, before.TextItalic, before.TextUnderline);
}
