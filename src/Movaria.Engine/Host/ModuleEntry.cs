namespace Movaria.Engine.Host;

/// <summary>A module's place in the frame. The container owns the module once, so it is disposed once.</summary>
internal sealed record ModuleEntry(FrameModule Module, string Name)
{
    /// <summary>One that fails in so many frames in a row won't recover: the player would look at a black window.</summary>
    private const int MostFailures = 10;

    private int _failures;
    private long _lastFailure = -1;

    /// <returns>Whether the game can't go on.</returns>
    public bool HasFailedForGood(long frame)
    {
        if (frame != _lastFailure)
            (_failures, _lastFailure) = (frame == _lastFailure + 1 ? _failures + 1 : 1, frame);
        return _failures >= MostFailures;
    }
}
