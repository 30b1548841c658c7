namespace Movaria.Engine.Clocks;

/// <summary>
/// A switch with several owners: on while at least one of them holds it. For pausing, muting, blocking input.
/// A hold ends when it is disposed or when its token is cancelled, so an owner that vanishes can't leave it on.
/// </summary>
public sealed class Holds
{
    private readonly List<Hold> _holds = [];

    /// <summary>Raised when the switch turns on or off, not for each hold.</summary>
    public event Action<bool>? Changed;

    public bool Any => _holds.Count > 0;

    public IDisposable Take(CancellationToken until = default)
    {
        var hold = new Hold(this);
        if (until.IsCancellationRequested)
            return hold;

        _holds.Add(hold);
        hold.EndWith(until);
        if (_holds.Count == 1)
            Changed?.Invoke(true);
        return hold;
    }

    private sealed class Hold(Holds owner) : IDisposable
    {
        private CancellationTokenRegistration _registration;

        public void EndWith(CancellationToken until) => _registration = until.Register(Dispose);

        public void Dispose()
        {
            _registration.Unregister();
            if (owner._holds.Remove(this) && !owner.Any)
                owner.Changed?.Invoke(false);
        }
    }
}
