namespace Movaria.Services.Clients;

/// <summary>Disposes what was added to it, also what is added after it was disposed itself.</summary>
internal sealed class Watch : IDisposable
{
    private readonly Lock _lock = new();
    private IDisposable? _held;

    public bool HasEnded { get; private set; }

    public void Hold(IDisposable held)
    {
        lock (_lock)
        {
            if (!HasEnded)
            {
                _held = held;
                return;
            }
        }

        held.Dispose();
    }

    public void Dispose()
    {
        IDisposable? held;
        lock (_lock)
        {
            HasEnded = true;
            (held, _held) = (_held, null);
        }

        held?.Dispose();
    }
}
