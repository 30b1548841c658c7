namespace Movaria.Interface.Animation;

/// <summary>Advanced by the root once per frame in real time, so a paused game still has a living menu.</summary>
public interface ITicker
{
    /// <returns>False when there is nothing left to do; the root then forgets the ticker.</returns>
    bool Tick(float seconds);
}

/// <summary>One number that glides to its target and repaints its owner on the way.</summary>
public sealed class AnimatedValue(Element owner, float initial, Action<float>? apply = null) : ITicker
{
    private Motion _motion;
    private float _from,
        _elapsed,
        _delay,
        _velocity;
    private bool _running;

    public float Value { get; private set; } = initial;
    public float Target { get; private set; } = initial;

    public void Jump(float value)
    {
        Target = value;
        _running = false;
        Set(value);
    }

    /// <summary>Starts the next move from a value that was set by hand in the meantime.</summary>
    internal AnimatedValue From(float value)
    {
        if (Value != value)
        {
            Value = value;
            Target = float.NaN;
        }
        return this;
    }

    public void To(float target, Motion how, float delaySeconds = 0)
    {
        if (Target == target && (_running || Value == target))
            return;
        Target = target;
        if (owner.Root is not { } root)
        {
            // Nobody is watching a detached element: arrive at once.
            Jump(target);
            return;
        }
        _motion = how;
        _from = Value;
        _elapsed = 0;
        _delay = delaySeconds;
        if (!_running)
        {
            _running = true;
            root.AddTicker(this);
        }
    }

    public bool Tick(float seconds)
    {
        if (!_running)
            return false;
        if (owner.Root is null)
        {
            // Taken away half-way: it must not come back half-way.
            Jump(Target);
            return false;
        }
        if (_delay > 0)
        {
            _delay -= seconds;
            return true;
        }
        if (_motion.IsSpring)
            StepSpring(seconds);
        else
        {
            _elapsed += seconds;
            var progress = Math.Min(1, _elapsed / _motion.Seconds);
            _running = progress < 1;
            Set(_running ? _from + (Target - _from) * _motion.At(progress) : Target);
        }
        return _running;
    }

    private void StepSpring(float seconds)
    {
        // Small fixed steps keep stiff springs stable when a frame takes long.
        const float step = 1 / 240f;
        var value = Value;
        for (var left = seconds; left > 0; left -= step)
        {
            var dt = Math.Min(step, left);
            _velocity += ((Target - value) * _motion.Stiffness - _velocity * _motion.Damping) * dt;
            value += _velocity * dt;
        }
        _running = MathF.Abs(_velocity) > 0.01f || MathF.Abs(Target - value) > 0.002f;
        if (!_running)
            _velocity = 0;
        Set(_running ? value : Target);
    }

    private void Set(float value)
    {
        if (Value == value)
            return;
        Value = value;
        if (apply is null)
            owner.Invalidate();
        else
            apply(value);
    }
}
