namespace Movaria.Game.Core;

/// <summary>Does one thing when it is disposed, and does it once.</summary>
public sealed class ActionDisposable(Action? dispose) : IDisposable
{
    private Action? _dispose = dispose;

    public void Dispose() => Interlocked.Exchange(ref _dispose, null)?.Invoke();
}

/// <summary>Stands for a subscription that there is nothing left to end of.</summary>
public sealed class Disposable : IDisposable
{
    public static readonly Disposable Empty = new();

    public void Dispose() { }
}
