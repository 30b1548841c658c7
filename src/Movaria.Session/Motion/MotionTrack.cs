namespace Movaria.Session.Motion;

/// <summary>Interpolates a smooth motion from samples that arrive late, with gaps and in the wrong order.</summary>
public sealed class MotionTrack
{
    /// <summary>Further off than this, gliding to the right place would look worse than a jump.</summary>
    private const float LongestGlide = 12;

    private const int Kept = 24;

    private readonly List<MotionSample> _samples = new(Kept + 1);
    private double _delay = 0.15;
    private double _wantedDelay = 0.15;
    private double _lastShown;
    private Glide _place;
    private Glide _direction;
    private double _glideSince;
    private double _jumped = double.NegativeInfinity;

    /// <summary>
    /// Which moment one sees. 0: a moment ago, between two known places, so always on the way that was really taken.
    /// 1: now, as far as it can be foreseen, so that who is ahead is right; a crash then shows a little late.
    /// </summary>
    public float Foresight { get; set; } = 1;

    /// <summary>
    /// Where a car has to stop that drives from one place to another, or null if nothing is in its way. With it no car is
    /// foreseen in a house.
    /// </summary>
    public Func<Vector3, Vector3, Vector3?>? FindStop { get; set; }

    public bool HasSamples => _samples.Count > 0;

    /// <summary>The newest known sample.</summary>
    public MotionSample Newest => _samples[^1];

    /// <summary>How far behind the others are shown without foresight, in seconds.</summary>
    public double Delay => _delay;

    /// <summary>
    /// How much of it to show: 1 while news come in, 0 after a second without. After a jump it comes back gently.
    /// </summary>
    public float Visibility(double now)
    {
        if (!HasSamples)
            return 0;
        // Things that stand report seldom.
        double patience = Newest.IsStill ? 2.5 : 0.6;
        double lost = (now - Newest.Time - patience) / 0.6;
        double back = (now - _jumped) / 0.4;
        return (float)Math.Clamp(Math.Min(1 - lost, back), 0, 1);
    }

    /// <summary>Starts anew at a place, without gliding there.</summary>
    public void Reset(in MotionSample sample)
    {
        _samples.Clear();
        _samples.Add(sample);
        _place = _direction = default;
    }

    public void Add(in MotionSample sample, double now)
    {
        if (!HasSamples)
        {
            Reset(sample);
            return;
        }

        int place = _samples.Count;
        while (place > 0 && _samples[place - 1].Time >= sample.Time)
            place--;
        if (place < _samples.Count && _samples[place].Time == sample.Time)
            return;

        MotionSample before = At(now);
        Insert(place, sample);
        MeasureDelay(now - sample.Time);
        GlideFrom(before, now);
    }

    /// <summary>What to draw at a moment in the time of the room.</summary>
    public MotionSample At(double now)
    {
        MotionSample known = Known(now);
        float passed = (float)(now - _glideSince);
        (Vector3 gap, Vector3 gapSpeed) = _place.After(passed);
        (Vector3 turn, Vector3 turnSpeed) = _direction.After(passed);
        return known with
        {
            Position = known.Position + gap,
            Velocity = known.Velocity + gapSpeed,
            Rotation = Quaternion.Normalize(Turns.ToRotation(turn) * known.Rotation),
            Turning = known.Turning + turnSpeed,
        };
    }

    /// <summary>Lets the delay follow the connection. Call it once a frame.</summary>
    public void Advance(double now)
    {
        double passed = Math.Clamp(now - _lastShown, 0, 0.1);
        _lastShown = now;
        // Changing the delay changes the speed at which others seem to drive, so it goes slowly.
        _delay += Math.Clamp(_wantedDelay - _delay, -0.01 * passed, 0.05 * passed);
    }

    private void MeasureDelay(double lateness)
    {
        // Long enough for nearly all samples to be there in time: up at once, down slowly.
        double needed = Math.Min(lateness + 0.03, 0.6);
        _wantedDelay = needed > _wantedDelay ? needed : _wantedDelay + (needed - _wantedDelay) * 0.01;
    }

    private void Insert(int place, in MotionSample sample)
    {
        // Parked things report rarely. They stood until just before they moved, and didn't creep since the last report.
        if (place == _samples.Count && Newest.IsStill && sample.Time - Newest.Time > 0.15)
        {
            _samples.Add(Newest with { Time = sample.Time - 0.05 });
            place++;
        }

        _samples.Insert(place, sample);
        while (_samples.Count > Kept)
            _samples.RemoveAt(0);
    }

    /// <summary>New samples change what is known, but not at once what is seen.</summary>
    private void GlideFrom(in MotionSample before, double now)
    {
        MotionSample known = Known(now);
        Vector3 gap = before.Position - known.Position;
        _glideSince = now;
        if (gap.Length() > LongestGlide)
        {
            _place = _direction = default;
            _jumped = now;
            return;
        }

        _place = new Glide(gap, before.Velocity - known.Velocity);
        _direction = new Glide(Turns.Between(known.Rotation, before.Rotation), before.Turning - known.Turning);
    }

    private MotionSample Known(double now)
    {
        double time = now - _delay * (1 - Foresight);
        if (time >= Newest.Time)
            return StopAtWalls(Continuation.Of(Newest, PushForward(), time));

        for (int i = _samples.Count - 2; i >= 0; i--)
        {
            if (_samples[i].Time <= time)
                return Between(_samples[i], _samples[i + 1], time);
        }

        return _samples[0];
    }

    private MotionSample StopAtWalls(in MotionSample foreseen) =>
        FindStop?.Invoke(Newest.Position, foreseen.Position) is { } stop ? foreseen with { Position = stop, Velocity = Vector3.Zero } : foreseen;

    /// <summary>How hard the car gets faster or slower, from the newest two samples that aren't too close.</summary>
    private float PushForward()
    {
        for (int i = _samples.Count - 2; i >= 0; i--)
        {
            double apart = Newest.Time - _samples[i].Time;
            if (apart > 0.3)
                break;
            if (apart >= 0.08)
                return (float)((Newest.Velocity.Length() - _samples[i].Velocity.Length()) / apart);
        }

        return 0;
    }

    /// <summary>A curve that has the right place and speed at both ends.</summary>
    private static MotionSample Between(in MotionSample from, in MotionSample to, double time)
    {
        float length = (float)(to.Time - from.Time);
        float t = (float)(time - from.Time) / length;
        // After a crash or a jump the speeds don't fit the way; a straight line then looks better than a loop.
        Vector3 way = to.Position - from.Position;
        Vector3 expected = (from.Velocity + to.Velocity) * (length / 2);
        bool fits = (way - expected).LengthSquared() < 0.25f + way.LengthSquared() * 0.1f;
        Vector3 start = fits ? from.Velocity * length : way;
        Vector3 end = fits ? to.Velocity * length : way;

        float t2 = t * t,
            t3 = t2 * t;
        Vector3 position = from.Position + way * (3 * t2 - 2 * t3) + start * (t3 - 2 * t2 + t) + end * (t3 - t2);
        Vector3 velocity = (way * (6 * t - 6 * t2) + start * (3 * t2 - 4 * t + 1) + end * (3 * t2 - 2 * t)) / length;
        return new MotionSample(time, position, Quaternion.Slerp(from.Rotation, to.Rotation, t), velocity, Vector3.Lerp(from.Turning, to.Turning, t));
    }
}
