namespace Movaria.Game.Livery.Layers;

// Undo, redo and the saved file hold the layers without the open change.
public sealed partial class LayerManager
{
    private readonly List<List<DecalLayer>> _undoStack = [],
        _redoStack = [];

    /// <summary>The livery is another one than before, apart from the open change: time to save.</summary>
    public event Action? OnKept;

    public int MaxUndoSteps { get; init; } = 20;

    /// <summary>Null while nothing is selected.</summary>
    public OpenChange? Open { get; private set; }

    /// <summary>Takes the open change back, or else the last one before it.</summary>
    public void Undo()
    {
        bool isOpen = Open?.HasChanged == true;
        // Redo can bring the change back. But if there is something to redo already, that stays: it may hold layers that
        // were paid for.
        if (isOpen && Open!.Unpaid is null && _redoStack.Count == 0)
            Push(_redoStack, _layers);
        Drop();
        if (!isOpen)
            Step(_undoStack, _redoStack);
    }

    /// <summary>Takes back an undo, so that a layer that was paid for isn't lost by one. The open change is dropped.</summary>
    public void Redo() => Step(_redoStack, _undoStack);

    /// <summary>Drops the open change: a new layer goes, and the others are as they were before.</summary>
    public void Drop()
    {
        if (Open is not { } change)
            return;

        foreach (var layer in change.Layers)
            layer.RestoreMutableStateFrom(change.Before(layer));
        Show([.. _layers.Where(layer => change.Before(layer) is not null)], null);
    }

    private static List<DecalLayer> Without(OpenChange? open, List<DecalLayer> layers) =>
        open is null ? layers : [.. layers.Select(open.Before).OfType<DecalLayer>()];

    /// <summary>Every change goes through here, and only here undo steps are made: one for each change that the player can see.</summary>
    private void Change(List<DecalLayer> layers, OpenChange? open)
    {
        var (before, after) = (Without(Open, _layers), Without(open, layers));
        bool isStep = before.Count != after.Count || before.Zip(after).Any(pair => !pair.First.IsSameAs(pair.Second));
        if (isStep)
        {
            Push(_undoStack, before);
            _redoStack.Clear();
        }

        Show(layers, open);
        if (isStep)
            OnKept?.Invoke();
    }

    private void Step(List<List<DecalLayer>> from, List<List<DecalLayer>> to)
    {
        if (from.Count == 0)
            return;

        Push(to, Without(Open, _layers));
        var layers = from[^1];
        from.RemoveAt(from.Count - 1);
        Show(layers, null);
        OnKept?.Invoke();
    }

    private void Push(List<List<DecalLayer>> steps, List<DecalLayer> layers)
    {
        steps.Add(layers.ConvertAll(layer => layer.Clone()));
        if (_undoStack.Count > MaxUndoSteps)
            _undoStack.RemoveAt(0);
    }
}
