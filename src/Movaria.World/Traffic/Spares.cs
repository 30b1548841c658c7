namespace Movaria.Traffic;

/// <summary>
/// A pool of cars or people who have left the traffic, reused so that a drive allocates nothing. Each rests until all
/// before it have had their turn: a minute or more, in which others may drop their references to it.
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
