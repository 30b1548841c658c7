namespace Movaria.Game.Ads;

/// <summary>Keeps commercials away while memory is short, and for a while after that.</summary>
internal sealed class MemoryUsage(Clock time)
{
    private const double MEMORY_USAGE_UNSAFE_COOLDOWN = 180,
        SecondsApart = 10;

    private double _unsafeUntil = double.NegativeInfinity,
        _nextLook;

    public bool Safe => time.RealNow >= _unsafeUntil;

    /// <summary>The runtime begins to collect more eagerly from a threshold of its own.</summary>
    public void Look()
    {
        if (time.RealNow < _nextLook)
            return;
        _nextLook = time.RealNow + SecondsApart;
        var memory = GC.GetGCMemoryInfo();
        if (memory.HighMemoryLoadThresholdBytes > 0 && memory.MemoryLoadBytes >= memory.HighMemoryLoadThresholdBytes)
            MarkUnsafe();
    }

    public void MarkUnsafe() => _unsafeUntil = time.RealNow + MEMORY_USAGE_UNSAFE_COOLDOWN;
}
