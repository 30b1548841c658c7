namespace Movaria.Rendering;

/// <summary>Lends the arrays for one piece of work, and takes all of them back at its end. Any thread may take some.</summary>
/// <param name="pool">Where they come from; without one they are new.</param>
public sealed class Scratch(ScratchPool? pool) : IDisposable
{
    private readonly List<Action> _returns = [];

    /// <summary>For arrays that may go back earlier.</summary>
    public Scratch Inner() => new(pool);

    /// <summary>All zero, and at least so long. It may be longer.</summary>
    public T[] Take<T>(int length)
    {
        if (pool is null)
            return new T[length];

        var lender = pool.Of<T>();
        var array = lender.Rent(length);
        array.AsSpan(0, length).Clear();
        lock (_returns)
            _returns.Add(() => lender.Return(array));
        return array;
    }

    /// <summary>Nobody may use its arrays any more.</summary>
    public void Dispose()
    {
        foreach (var giveBack in _returns)
            giveBack();
        _returns.Clear();
    }
}
