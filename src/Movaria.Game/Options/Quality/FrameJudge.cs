namespace Movaria.Game.Options.Quality;

/// <summary>Tells from the lengths of frames whether the picture is fluid.</summary>
/// <param name="longest">Seconds that a frame may take on average.</param>
internal sealed class FrameJudge(float longest)
{
    /// <summary>Shaders and pictures that are needed for the first time make the first frames slow anywhere.</summary>
    private const float SecondsToSettle = 2,
        SecondsToJudge = 3;

    private float _seconds;
    private int _frames;

    public void StartAgain() => (_seconds, _frames) = (-SecondsToSettle, 0);

    /// <summary>Once every few seconds true or false, otherwise nothing.</summary>
    public bool? IsFluid(float frameSeconds)
    {
        bool counts = _seconds >= 0;
        _seconds += frameSeconds;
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
