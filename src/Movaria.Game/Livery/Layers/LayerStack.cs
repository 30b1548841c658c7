namespace Movaria.Game.Livery.Layers;

/// <summary>
/// The layers in three groups, in the order in which they are drawn: those below the selected ones, the selected ones, and
/// those above. A layer between two selected ones is drawn below both as long as they are selected.
/// </summary>
internal sealed class LayerStack
{
    public LayerStack(IReadOnlyList<DecalLayer> layers, IReadOnlyList<DecalLayer> selected)
    {
        Live = [.. selected.OrderBy(layer => layer.SortOrder)];
        int top = Live.Count == 0 ? layers.Count : Live[^1].SortOrder;
        var others = layers.Except(Live).ToLookup(layer => layer.SortOrder > top, layer => layer.Clone());
        (Below, Above) = ([.. others[false]], [.. others[true]]);
    }

    /// <summary>The layers themselves; the others are copies, which the background may read.</summary>
    public List<DecalLayer> Live { get; }

    public List<DecalLayer> Below { get; }

    public List<DecalLayer> Above { get; }
}
