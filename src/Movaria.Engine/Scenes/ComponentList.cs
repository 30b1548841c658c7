namespace Movaria.Engine.Scenes;

/// <summary>Which place a component has in one kind of list, so that it can leave without being searched.</summary>
internal interface IListSlot
{
    static abstract ref int Of(Component component);
}

/// <summary>Components in the order they came; leaving costs the same however long the list is.</summary>
internal sealed class ComponentList<TSlot>
    where TSlot : struct, IListSlot
{
    private Component?[] _items = new Component?[16];
    private int _end;
    private int _gaps;

    /// <summary>Places used, gaps included.</summary>
    public int End => _end;

    public Component? this[int index] => _items[index];

    public void Add(Component component)
    {
        if (_end == _items.Length)
            Array.Resize(ref _items, _end * 2);

        _items[_end++] = component;
        TSlot.Of(component) = _end; // One more than the index: 0 means "in no list".
    }

    public void Remove(Component component)
    {
        ref int slot = ref TSlot.Of(component);
        if (slot == 0)
            return;

        _items[slot - 1] = null;
        slot = 0;
        _gaps++;
    }

    /// <summary>Closes the gaps once they are worth it. Never call this from within a loop over the list.</summary>
    public void Tidy()
    {
        if (_gaps * 4 <= _end)
            return;

        int kept = 0;
        for (int i = 0; i < _end; i++)
        {
            if (_items[i] is not { } component)
                continue;

            _items[kept++] = component;
            TSlot.Of(component) = kept;
        }

        Array.Clear(_items, kept, _end - kept);
        _end = kept;
        _gaps = 0;
    }
}
