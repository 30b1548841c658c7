namespace Movaria.Engine.Clocks;

/// <summary>
/// Game time, which can be slowed and paused, and real time, which can't. Both are in seconds and stand still
/// within a frame.
/// </summary>
public sealed class Clock
{
    private readonly float _longestFrame;
    private double _frameNow;
    private float _frameDelta;
    private double _unspent;

    internal Clock(float fixedStep, float longestFrame)
    {
        FixedStep = fixedStep;
        _longestFrame = longestFrame;
    }

    /// <summary>Game seconds since the last frame; within a fixed step, the length of the step.</summary>
    public float Delta { get; private set; }

    public float RealDelta { get; private set; }

    /// <summary>Game seconds since the start.</summary>
    public double Now { get; private set; }

    public double RealNow { get; private set; }

    public long Frame { get; private set; }

    /// <summary>Length of one step of rules and physics.</summary>
    public float FixedStep { get; }

    /// <summary>How far this frame lies between the last two fixed steps, 0 to 1: draw moving bodies in between.</summary>
    public float StepFraction { get; private set; }

    /// <summary>Speed of game time: 1 is normal. To stop it, use <see cref="Pause"/>, which others can't undo.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>Who keeps game time still. <c>Time.Paused.Any</c> tells whether it is.</summary>
    public Holds Paused { get; } = new();

    /// <summary>
    /// Stops game time until the hold is disposed or the token cancelled: <c>Time.Pause(UntilDisabled)</c>.
    /// Time goes on when the last hold is gone.
    /// </summary>
    public IDisposable Pause(CancellationToken until) => Paused.Take(until);

    internal void BeginFrame(float realSeconds)
    {
        Frame++;
        RealDelta = realSeconds;
        RealNow += realSeconds;
        // After a long hitch the game goes on where it was instead of leaping ahead.
        _frameDelta = Paused.Any ? 0 : Math.Min(realSeconds, _longestFrame) * Math.Max(0, Scale);
        _frameNow = Now + _frameDelta;
        _unspent += _frameDelta;
    }

    /// <summary>
    /// A little less than a step is a step, or 50 frames of 0.02 s could give 49. A pause that begins in a step
    /// holds back the next ones.
    /// </summary>
    internal bool IsStepDue => _unspent >= FixedStep - 1e-6 && !Paused.Any;

    internal void BeginStep()
    {
        _unspent = Math.Max(0, _unspent - FixedStep);
        Delta = FixedStep;
        Now = _frameNow - _unspent;
    }

    internal void EndSteps()
    {
        // Steps held back by a pause are dropped, not made up for later.
        _unspent = Math.Min(_unspent, FixedStep);
        StepFraction = (float)Math.Clamp(_unspent / FixedStep, 0, 1);
        Delta = _frameDelta;
        Now = _frameNow;
    }
}
