using Movaria.Cars.Drawing;
using Movaria.Game.Livery.Layers;

namespace Movaria.Game.LiveryStudio.Editing;

// New layers, and what follows from opening and closing a placement.
public sealed partial class LiveryCreator
{
    /// <summary>The scale of new texts, with which a name fits on a door.</summary>
    private const float TextScale = 0.4f;

    public bool PendingPlacement => layers.Open is not null;

    /// <summary>The layer is not paid for yet.</summary>
    public bool IsNewLayerPlacement => layers.Open?.Unpaid is not null;

    /// <summary>What <see cref="PasteDecal"/> would place there, upright as the player sees it. Null if nothing is chosen.</summary>
    public DecalLayer? NextAt(PaintPoint point)
    {
        float rotation = Brush.BrushRotation + surface.TurnAt(point.OnSheet);
        if (Decal is not null)
            return new DecalLayer(Decal, 0, DecalColor, point.OnSheet, Brush.Scale, rotation) { MeshWorldPosition = point.Place };

        return !IsTextMode || Text.IsBlank || Text.Font is null
            ? null
            : new DecalLayer(Text.Words, Text.Font, 0, DecalColor, point.OnSheet, Brush.Scale * TextScale, rotation)
            {
                TextBasisFontSize = LayerManager.RuntimeTextFontSize,
                TextBold = Text.IsBold,
                TextItalic = Text.IsItalic,
                TextUnderline = Text.IsUnderlined,
                MeshWorldPosition = point.Place,
            };
    }

    /// <summary>Places the chosen decal or text there.</summary>
    public bool PasteDecal(PaintPoint point)
    {
        if (NextAt(point) is not { } next)
            return false;
        EndMultiSelect();
        return layers.Place(next);
    }

    /// <summary>A new layer goes, others are again as they were.</summary>
    public void CancelPlacement() => layers.Drop();

    public void DeleteSelectedLayer()
    {
        if (IsNewLayerPlacement)
        {
            CancelPlacement();
            return;
        }

        DecalLayer[] goes = [.. Selected];
        layers.DeselectLayer();
        layers.DeleteLayers(goes);
    }

    /// <summary>Up or down in the list.</summary>
    public void MoveInList(int by) => layers.MoveLayers(Selected, by);

    protected override void OnCreated()
    {
        layers.OnLayerSelected += OnLayerSelected;
        Listen(Topics.Customization.LIVERY_LEAVES, OnLiveryLeaves);
    }

    private void OnLiveryLeaves() => ConfirmWithEconomy();

    private void OnLayerSelected(DecalLayer? active)
    {
        Brush.ResetBrushState();
        if (active is null)
        {
            OnPlacementEnded?.Invoke();
            return;
        }

        ActiveEditMode = LiveryEditMode.Move;
        OnEditModeChanged?.Invoke(ActiveEditMode);
        if (!layers.MultiSelectMode)
            Brush.InitBrushStateFromLayer(active);
        DecalColor = active.Color;
        OnDecalColorSyncRequested?.Invoke(active.Color);
        OnPlacementStarted?.Invoke();
    }
}
