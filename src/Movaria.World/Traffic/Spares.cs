namespace Movaria.Traffic;

/// <summary>
/// Cars or people who have left the traffic, kept to come back as others, so that a drive makes no garbage. Each rests
/// until all before it have had their turn: a minute or more, in which whoever still holds it lets go.
/// </summary>
internal sealed class Spares<T>
    where T : new()
{
    private const int Resting = 100;

    private readonly Queue<T> _queue = [];
    private int _made;

    /// <param name="inUse">The most that are about at a time.</param>
    public void MakeRoom(int inUse)
    {
        _queue.EnsureCapacity(inUse + Resting);
        for (; _made < inUse + Resting; _made++)
            _queue.Enqueue(new T());
    }

    public T Take()
    {
        MakeRoom(_made - _queue.Count + 1);
        return _queue.Dequeue();
    }

    public void PutBack(T spare) => _queue.Enqueue(spare);
}
