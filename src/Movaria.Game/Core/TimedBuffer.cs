namespace Movaria.Game.Core;

public interface ITimedBufferElement
{
    float Time { get; set; }
}

/// <summary>Keeps elements for a window of time and hands each back when it falls out: for running averages.</summary>
public sealed class TimedBuffer<T>
    where T : ITimedBufferElement
{
    private readonly Queue<T> _elements = [];
    private float _time;

    /// <summary>Called when the element no longer counts in <see cref="Count"/>.</summary>
    public Action<T>? OnElementRemoved { get; set; }

    /// <summary>In seconds.</summary>
    public float Duration { get; set; } = 0.5f;

    public int Count => _elements.Count;

    public void AddElement(T element)
    {
        element.Time = _time;
        _elements.Enqueue(element);
    }

    public void Update(float deltaTime)
    {
        _time += deltaTime;
        while (_elements.TryPeek(out var oldest) && _time - oldest.Time > Duration)
        {
            _elements.Dequeue();
            OnElementRemoved?.Invoke(oldest);
        }
    }
}
