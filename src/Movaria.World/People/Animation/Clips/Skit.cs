using Movaria.People.Animation.Rig;

namespace Movaria.People.Animation.Clips;

/// <summary>Collects key postures on a time line and draws the curve through them.</summary>
internal sealed class Skit(float length, bool loops)
{
    private readonly List<(float Time, Sketch Sketch)> _keys = [];
    private Action<float, Sketch>? _life;

    /// <summary>Adds a key that starts from the one before.</summary>
    public Skit At(float time, Action<Sketch> change)
    {
        var sketch = _keys.Count == 0 ? new Sketch() : _keys[^1].Sketch.Copy();
        change(sketch);
        _keys.Add((time, sketch));
        return this;
    }

    /// <summary>Holds the last key until a time.</summary>
    public Skit Hold(float time) => At(time, _ => { });

    /// <summary>Returns to the first key.</summary>
    public Skit Back(float time)
    {
        _keys.Add((time, _keys[0].Sketch.Copy()));
        return this;
    }

    /// <summary>Small movement on top of the keys, such as breath.</summary>
    public Skit With(Action<float, Sketch> always)
    {
        _life = always;
        return this;
    }

    public Clip Shoot(Skeleton skeleton, bool reversed = false) => new(length, loops, time =>
        {
            time = reversed ? length - time : time;
            var sketch = Sketch.Between(Around, time);
            _life?.Invoke(time, sketch);
            return sketch.Finish(skeleton);
        });

    private (Sketch, Sketch, Sketch, Sketch, float) Around(float time)
    {
        if (loops && time < 0)
            time += length;
        time = Math.Clamp(time, _keys[0].Time, _keys[^1].Time);
        var i = 0;
        while (i < _keys.Count - 2 && time >= _keys[i + 1].Time)
            i++;
        var span = _keys[i + 1].Time - _keys[i].Time;
        Sketch before = i > 0 ? _keys[i - 1].Sketch
            : loops ? _keys[^2].Sketch
            : _keys[0].Sketch,
            after = i < _keys.Count - 2 ? _keys[i + 2].Sketch
            : loops ? _keys[1].Sketch
            : _keys[^1].Sketch;
        return (before, _keys[i].Sketch, _keys[i + 1].Sketch, after, span > 0 ? (time - _keys[i].Time) / span : 0);
    }
}
