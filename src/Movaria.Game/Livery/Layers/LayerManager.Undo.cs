namespace Movaria.Game.Livery.Layers;

public sealed partial class LayerManager
{
    private readonly List<List<DecalLayer>> _undoStack = [],
        _redoStack = [];

    private bool _isInStep;

    public int MaxUndoSteps { get; init; } = 20;

    /// <summary>Undo remembers the layers as they are now.</summary>
    public void SaveUndoState()
    {
        if (_isInStep)
            return;

        _redoStack.Clear();
        _undoStack.Add(Copy());
        if (_undoStack.Count > MaxUndoSteps)
            _undoStack.RemoveAt(0);
    }

    public void Undo() => Step(_undoStack, _redoStack);

    /// <summary>Takes back an undo, so that no layer is lost by one that was paid for.</summary>
    public void Redo() => Step(_redoStack, _undoStack);

    /// <summary>Undo takes back all these changes at once.</summary>
    public void AsOneStep(Action changes)
    {
        SaveUndoState();
        _isInStep = true;
        try
        {
            changes();
        }
        finally
        {
            _isInStep = false;
        }

        // Nothing may have come of it.
        if (_undoStack[^1].Select(layer => layer.LayerId).SequenceEqual(_layers.Select(layer => layer.LayerId)))
            _undoStack.RemoveAt(_undoStack.Count - 1);
    }

    /// <summary>Removes the layer that was added last and never paid for: no undo brings it back.</summary>
    public void Discard(DecalLayer unpaid)
    {
        _undoStack.RemoveAll(step => step.Exists(layer => layer.LayerId == unpaid.LayerId));
        // The newest step is now that from before it was added.
        if (_undoStack.Count > 0)
            _undoStack.RemoveAt(_undoStack.Count - 1);
        _layers.Remove(unpaid);
        if (SelectedLayer == unpaid)
            SelectedLayer = null;
        Renew();
    }

    private void ForgetSteps()
    {
        _undoStack.Clear();
        _redoStack.Clear();
    }

    private void Step(List<List<DecalLayer>> from, List<List<DecalLayer>> to)
    {
        if (from.Count == 0)
            return;

        to.Add(Copy());
        _layers = from[^1];
        from.RemoveAt(from.Count - 1);
        SelectLayer(null);
        OnLayersChanged?.Invoke();
    }

    private List<DecalLayer> Copy() => _layers.ConvertAll(layer => layer.Clone());
}
