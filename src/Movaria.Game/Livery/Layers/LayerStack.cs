namespace Movaria.Game.Livery.Layers;

/// <summary>
/// The layers as they are drawn: those that are being worked on between all others. What lies between two selected layers
/// is shown below both meanwhile.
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
