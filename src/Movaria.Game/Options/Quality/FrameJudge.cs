namespace Movaria.Game.Options.Quality;

/// <summary>Decides from frame times whether the frame rate is smooth.</summary>
internal sealed class FrameJudge
{
    /// <summary>Shaders and pictures that are needed for the first time make the first frames slow anywhere.</summary>
    private const float SecondsToSettle = 2,
        SecondsToJudge = 3;

    /// <summary>A frame after a shorter one counts for no more: it may last for minutes while the player drags the window, or the machine sleeps.</summary>
    private const float LongestHitch = 0.5f;

    private float _seconds,
        _secondsBefore;
    private int _frames;

    public void StartAgain() => (_seconds, _frames) = (-SecondsToSettle, 0);

    /// <summary>Once every few seconds true or false, otherwise nothing.</summary>
    /// <param name="longest">Seconds that a frame may take on average.</param>
    public bool? IsFluid(float frameSeconds, float longest)
    {
        bool counts = _seconds >= 0;
        _seconds += _secondsBefore < LongestHitch ? MathF.Min(frameSeconds, LongestHitch) : frameSeconds;
        _secondsBefore = frameSeconds;
        if (!counts)
        {
            // The frame that ends the settling still belongs to it.
            _seconds = MathF.Min(_seconds, 0);
            return null;
        }

        _frames++;
        if (_seconds < SecondsToJudge)
            return null;

        bool isFluid = _seconds / _frames <= longest;
        (_seconds, _frames) = (0, 0);
        return isFluid;
    }
}
