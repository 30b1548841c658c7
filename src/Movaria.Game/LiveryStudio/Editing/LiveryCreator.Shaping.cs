using Movaria.Cars.Body;
using Movaria.Game.Livery.Layers;

namespace Movaria.Game.LiveryStudio.Editing;

// Moving, scaling, turning and mirroring what is selected. A group does so as one, on each side of the car about its middle there.
public sealed partial class LiveryCreator
{
    private readonly Dictionary<DecalLayer, (Vector2 Place, float Rotation)> _moved = [];
    private Vector2 _movedFrom;
    private float _turnThere;

    /// <summary>The place on the car that the handles belong to.</summary>
    public Vector3? SelectionPlace =>
        Selected.Count == 0 ? null
        : HasGroup ? surface.PlaceOf(SelectionAnchor, PlaceOf(Selected[0]))
        : PlaceOf(Selected[0]);

    /// <summary>The same on the livery's sheet: the layer's anchor, or the middle of the group on the side of its first layer.</summary>
    public Vector2 SelectionAnchor
    {
        get
        {
            var side = surface.SideOf(Selected[0].UvPosition);
            var (sum, count) = (Vector2.Zero, 0);
            foreach (var layer in Selected)
            {
                if (surface.SideOf(layer.UvPosition) == side)
                    (sum, count) = (sum + layer.UvPosition, count + 1);
            }

            return sum / count;
        }
    }

    /// <summary>The player takes hold of the selection there; <see cref="MoveTo"/> then keeps that point under the pointer.</summary>
    public void BeginMove(Vector2 onSheet)
    {
        (_movedFrom, _turnThere) = (onSheet, surface.TurnAt(onSheet));
        _moved.Clear();
        foreach (var layer in Selected)
            _moved[layer] = (layer.UvPosition, layer.Rotation);
    }

    /// <summary>
    /// What is on the other side of the car goes along, forward with forward. Only what was taken hold of changes sides, and
    /// stays upright as it does.
    /// </summary>
    public void MoveTo(Vector2 onSheet)
    {
        var (held, to) = (surface.SideOf(_movedFrom), surface.SideOf(onSheet));
        float turn = to == held ? 0 : surface.TurnAt(onSheet) - _turnThere;
        var by = onSheet - _movedFrom;
        foreach (var (layer, (start, rotation)) in _moved)
        {
            var side = surface.SideOf(start);
            if (side == held)
            {
                layer.Rotation = rotation + turn;
                Place(layer, surface.Within(to, onSheet + Turned(start - _movedFrom, turn)));
            }
            else if (to == held)
            {
                Place(layer, surface.Within(side, start + (side == LiveryView.Right != (held == LiveryView.Right) ? by with { X = -by.X } : by)));
            }
        }

        if (!HasGroup && layers.SelectedLayer is { } moved)
            Brush.SetBrushRotation(moved.Rotation);
    }

    /// <summary>Moves the middle of the selection there.</summary>
    private void Bring(Vector2 onSheet)
    {
        BeginMove(SelectionAnchor);
        MoveTo(onSheet);
    }

    private static Vector2 MiddleOf(IReadOnlyList<DecalLayer> group) =>
        group.Aggregate(Vector2.Zero, (sum, layer) => sum + layer.UvPosition) / group.Count;

    /// <summary>Values below zero leave what they stand for as it is.</summary>
    public void SetBrushScale(float uniform, float sx, float sy)
    {
        float before = Brush.BrushScale;
        Brush.SetBrushScale(uniform, sx, sy);
        if (HasGroup)
            ApplyMultiScaleDelta(Brush.BrushScale / before - 1);
        ApplyBrush();
    }

    /// <summary>Adds to the size and to both stretches of one layer; a group grows by this share.</summary>
    public void Resize(float change)
    {
        if (HasGroup)
            ApplyMultiScaleDelta(change);
        else
            SetBrushScale(Changed(Brush.BrushScale), Changed(Brush.BrushSheerX), Changed(Brush.BrushSheerY));

        float Changed(float value) => Math.Clamp(value + change, LiveryBrush.ScaleMinClamp, LiveryBrush.ScaleMaxClamp);
    }

    public void SetBrushRotation(float rotation)
    {
        if (HasGroup)
            ApplyMultiRotationDelta(rotation - Brush.BrushRotation);
        Brush.SetBrushRotation(rotation);
        ApplyBrush();
    }

    public void FlipHorizontal()
    {
        Brush.HFlip = !Brush.HFlip;
        if (HasGroup)
            FlipMulti(new(-1, 1));
        ApplyBrush();
    }

    public void FlipVertical()
    {
        Brush.VFlip = !Brush.VFlip;
        if (HasGroup)
            FlipMulti(new(1, -1));
        ApplyBrush();
    }

    /// <summary>Makes the group larger by this share. It stops as a whole where one of its layers reaches a limit.</summary>
    public void ApplyMultiScaleDelta(float delta)
    {
        float factor = 1 + delta;
        foreach (var layer in Selected)
        {
            var size = Vector2.Abs(layer.Scale);
            float least = MathF.Min(size.X, size.Y),
                most = MathF.Max(size.X, size.Y);
            factor = MathF.Max(factor, MathF.Min(1, LiveryBrush.ScaleMinClamp / least));
            factor = MathF.Min(factor, MathF.Max(1, LiveryBrush.ScaleMaxClamp / most));
        }

        Reshape(way => way * factor, (scale, rotation) => (scale * factor, rotation));
    }

    /// <summary>
    /// Stretches the selection, or else the next layer, to the right and upwards. In a group each layer does so along its own
    /// axes, and stays where it is.
    /// </summary>
    public void Stretch(Vector2 by)
    {
        if (!HasGroup)
        {
            var sheer = Vector2.Clamp(
                new Vector2(Brush.BrushSheerX, Brush.BrushSheerY) + by,
                new(LiveryBrush.ScaleMinClamp),
                new(LiveryBrush.ScaleMaxClamp)
            );
            SetBrushScale(-1, by.X == 0 ? -1 : sheer.X, by.Y == 0 ? -1 : sheer.Y);
            return;
        }

        foreach (var layer in Selected)
        {
            var size = Vector2.Clamp(Vector2.Abs(layer.Scale) + by, new(LiveryBrush.ScaleMinClamp), new(LiveryBrush.ScaleMaxClamp));
            layers.UpdateLayerTransform(layer, new(MathF.CopySign(size.X, layer.Scale.X), MathF.CopySign(size.Y, layer.Scale.Y)), null);
        }
    }

    /// <summary>Degrees, against the clock.</summary>
    public void ApplyMultiRotationDelta(float deltaDegrees) =>
        Reshape(way => Turned(way, deltaDegrees), (scale, rotation) => (scale, rotation + deltaDegrees));

    // Mirroring also turns a layer the other way.
    private void FlipMulti(Vector2 mirror) => Reshape(way => way * mirror, (scale, rotation) => (scale * mirror, -rotation));

    private void Reshape(Func<Vector2, Vector2> place, Func<Vector2, float, (Vector2, float)> shape)
    {
        if (!HasGroup)
            return;

        foreach (var side in Selected.GroupBy(layer => surface.SideOf(layer.UvPosition)))
        {
            var centre = MiddleOf([.. side]);
            foreach (var layer in side)
            {
                var (scale, rotation) = shape(layer.Scale, layer.Rotation);
                layers.UpdateLayerTransform(layer, scale, rotation);
                Place(layer, surface.Within(side.Key, centre + place(layer.UvPosition - centre)));
            }
        }
    }

    private void ApplyBrush()
    {
        if (!HasGroup && layers.SelectedLayer is { } layer)
            layers.UpdateLayerTransform(layer, Brush.Scale, Brush.BrushRotation);
    }

    private void Place(DecalLayer layer, Vector2 onSheet)
    {
        layer.UvPosition = onSheet;
        layer.MeshWorldPosition = surface.PlaceOf(onSheet) ?? layer.MeshWorldPosition;
    }

    private Vector3 PlaceOf(DecalLayer layer) =>
        layer.MeshWorldPosition != default ? layer.MeshWorldPosition : surface.PlaceOf(layer.UvPosition) ?? default;
}
