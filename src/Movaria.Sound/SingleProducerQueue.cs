/*
 * A ring buffer whose two counters only ever step forward and are masked only to index the array.
 * Each side advances its own counter and reads the other's with Volatile, which takes the place of
 * a lock.
 */
namespace Movaria.Sound;

/// <summary>Fixed-size queue between exactly two threads: one writes, one reads. Never blocks, never allocates.</summary>
public sealed class SingleProducerQueue<T>
{
    private readonly T[] _items;
    private readonly int _mask;
    private int _read;
    private int _write;

    public SingleProducerQueue(int capacityPowerOfTwo)
    {
        if (!int.IsPow2(capacityPowerOfTwo))
            throw new ArgumentException("The capacity must be a power of two.");
        _items = new T[capacityPowerOfTwo];
        _mask = capacityPowerOfTwo - 1;
    }

    public bool TryEnqueue(in T item)
    {
        int write = _write;
        // The difference is the number of items held, even after the counters overflow. With
        // capacity 8, write 11 and read 3 mean full.
        if (write - Volatile.Read(ref _read) == _items.Length)
            return false;
        _items[write & _mask] = item;
        // Published after the item is stored, so the reader can't see an empty slot.
        Volatile.Write(ref _write, write + 1);
        return true;
    }

    public bool TryDequeue(out T item)
    {
        int read = _read;
        if (read == Volatile.Read(ref _write))
        {
            item = default!;
            return false;
        }
        item = _items[read & _mask];
        _items[read & _mask] = default!; // lets finished sounds be collected
        Volatile.Write(ref _read, read + 1);
        return true;
    }
}
