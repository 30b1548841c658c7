namespace Movaria.Rendering;

/// <summary>Allocates contiguous ranges of a table, and reuses those that were freed.</summary>
internal sealed class Blocks
{
    private readonly Dictionary<int, Stack<int>> _free = [];

    /// <summary>The table needs so many places.</summary>
    public int End { get; private set; }

    public int Take(int length)
    {
        if (_free.TryGetValue(length, out var places) && places.TryPop(out var first))
            return first;
        End += length;
        return End - length;
    }

    public void GiveBack(int first, int length)
    {
        if (!_free.TryGetValue(length, out var places))
            _free[length] = places = [];
        places.Push(first);
    }
}
