namespace Movaria.Rendering;

/// <summary>Hands out runs of places in a table, and gives those that come back to the next who asks for that length.</summary>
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
