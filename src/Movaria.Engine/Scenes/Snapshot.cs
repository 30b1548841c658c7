using System.Collections;

namespace Movaria.Engine.Scenes;

/// <summary>
/// What a list held when it was asked for. Adding, moving or destroying items while you loop over it is safe.
/// </summary>
public readonly struct Snapshot<T> : IReadOnlyList<T>
    where T : class
{
    private readonly T?[] _items;

    internal Snapshot(T?[] items, int count)
    {
        _items = items;
        Count = count;
    }

    public int Count { get; }

    public T this[int index] => (uint)index < (uint)Count ? _items[index]! : throw new ArgumentOutOfRangeException(nameof(index));

    public Enumerator GetEnumerator() => new(_items, Count);

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public struct Enumerator : IEnumerator<T>
    {
        private readonly T?[] _items;
        private readonly int _count;
        private int _index = -1;

        internal Enumerator(T?[] items, int count)
        {
            _items = items;
            _count = count;
        }

        public readonly T Current => _items[_index]!;

        readonly object IEnumerator.Current => Current;

        public bool MoveNext() => ++_index < _count;

        public void Reset() => _index = -1;

        public readonly void Dispose() { }
    }
}

/// <summary>A list that hands out snapshots without copying: it copies only if it is changed after one was taken.</summary>
internal struct SnapshotList<T>
    where T : class
{
    private T?[]? _items;
    private int _count;
    private bool _lent;

    public readonly int Count => _count;

    public readonly T this[int index] => _items![index]!;

    public Snapshot<T> Snapshot()
    {
        _lent = _count > 0;
        return new Snapshot<T>(_items ?? [], _count);
    }

    /// <summary>For loops that run no foreign code.</summary>
    public readonly ReadOnlySpan<T> Span => _items.AsSpan(0, _count)!;

    public void Add(T item)
    {
        if (_items is null || _count == _items.Length)
            Reallocate(Math.Max(4, _count * 2));
        else if (_lent)
            Reallocate(_items.Length);

        _items![_count++] = item;
    }

    public bool Remove(T item)
    {
        int index = IndexOf(item);
        if (index < 0)
            return false;
        if (_lent)
            Reallocate(_items!.Length);

        _count--;
        Array.Copy(_items!, index + 1, _items!, index, _count - index);
        _items![_count] = null;
        return true;
    }

    private readonly int IndexOf(T item)
    {
        // From the end: what was added last is removed most often.
        for (int i = _count - 1; i >= 0; i--)
        {
            if (ReferenceEquals(_items![i], item))
                return i;
        }

        return -1;
    }

    private void Reallocate(int capacity)
    {
        var copy = new T?[capacity];
        Array.Copy(_items ?? [], copy, _count);
        _items = copy;
        _lent = false;
    }
}
