using System.Buffers;
using System.Collections.Concurrent;

namespace Movaria.Rendering;

/// <summary>
/// Arrays for work that comes again and again. Each new array of more than 85 kB would have the garbage collector look
/// through the whole game. One for all threads, where that of .NET keeps some for each; whoever drops it frees them.
/// </summary>
public sealed class ScratchPool
{
    private const int MostLength = 1 << 20,
        MostOfALength = 4;

    private readonly ConcurrentDictionary<Type, object> _pools = new();

    internal ArrayPool<T> Of<T>() => (ArrayPool<T>)_pools.GetOrAdd(typeof(T), static _ => ArrayPool<T>.Create(MostLength, MostOfALength));
}
