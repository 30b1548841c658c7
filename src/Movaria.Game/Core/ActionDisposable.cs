namespace Movaria.Game.Core;

/// <summary>
/// Does one thing when it is disposed, and does it once. It ends a subscription to something that comes only once, such as the
/// first answer of the clock; topics and held switches bring ends of their own.
/// </summary>
public sealed class ActionDisposable(Action? dispose) : IDisposable
{
    private Action? _dispose = dispose;

    public void Dispose() => Interlocked.Exchange(ref _dispose, null)?.Invoke();
}

/// <summary>Stands for such a subscription when there is nothing left to end.</summary>
public sealed class Disposable : IDisposable
{
    public static readonly Disposable Empty = new();

    public void Dispose() { }
}
