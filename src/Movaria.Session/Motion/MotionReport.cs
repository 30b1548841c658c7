namespace Movaria.Session.Motion;

/// <summary>Where an own object is, and what the others have heard of it. All of it is in the time of one room.</summary>
internal sealed class MotionReport
{
    private const double StillInterval = 0.9;

    private double _sent = double.NegativeInfinity;
    private int _stillSent;

    /// <summary>Null until the object has moved in this room.</summary>
    public MotionSample? Latest { get; set; }

    /// <summary>
    /// What is to be sent now, if anything. Things that stand report seldom, but say several times that they have stopped: one
    /// message may get lost.
    /// </summary>
    public bool TryTake(out MotionSample sample)
    {
        sample = Latest.GetValueOrDefault();
        double pause = sample.IsStill && _stillSent >= 4 ? StillInterval : 0;
        if (Latest is null || sample.Time <= _sent + pause)
            return false;
        _sent = sample.Time;
        _stillSent = sample.IsStill ? _stillSent + 1 : 0;
        return true;
    }
}
