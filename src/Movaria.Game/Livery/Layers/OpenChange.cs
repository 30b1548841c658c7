namespace Movaria.Game.Livery.Layers;

/// <summary>
/// What the player is working on: the selected layers, and how each was before he took hold of it. It is confirmed, dropped
/// or undone as a whole.
/// </summary>
public sealed class OpenChange
{
    private readonly OrderedDictionary<DecalLayer, DecalLayer?> _before;

    private OpenChange(IEnumerable<KeyValuePair<DecalLayer, DecalLayer?>> before) => _before = new(before);

    /// <summary>In the order in which they were selected.</summary>
    public IReadOnlyList<DecalLayer> Layers => _before.Keys;

    /// <summary>A new layer, which has no state before: it has its price when the change is confirmed, and goes when that is dropped.</summary>
    public DecalLayer? Unpaid => _before.GetAt(0) is { Value: null, Key: var layer } ? layer : null;

    public bool HasChanged => _before.Any(part => part.Value?.IsSameAs(part.Key) != true);

    internal static OpenChange? Of(IEnumerable<DecalLayer> layers) =>
        layers.Select(layer => KeyValuePair.Create(layer, (DecalLayer?)layer.Clone())).ToList() is { Count: > 0 } before ? new(before) : null;

    internal static OpenChange OfNew(DecalLayer layer) => new([KeyValuePair.Create(layer, (DecalLayer?)null)]);

    /// <summary>The same with this layer too, or without it; null if none is left.</summary>
    internal OpenChange? Toggled(DecalLayer layer)
    {
        var next = new OpenChange(_before);
        if (!next._before.Remove(layer))
            next._before.Add(layer, layer.Clone());
        return next._before.Count > 0 ? next : null;
    }

    /// <summary>The layer as it is without this change; null for the new one.</summary>
    internal DecalLayer? Before(DecalLayer layer) => _before.TryGetValue(layer, out var before) ? before : layer;
}
