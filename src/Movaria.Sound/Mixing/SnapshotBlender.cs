namespace Movaria.Sound.Mixing;

/// <summary>Moves knobs from wherever they are to a snapshot. A new blend may start in the middle of another.</summary>
public sealed class SnapshotBlender
{
    private readonly Dictionary<(MixGroup Group, MixParameter Parameter), (float From, float To, double Start, float Seconds)> _blends = [];
    private double _now;

    public void BlendTo(MixSnapshot snapshot, float seconds)
    {
        foreach (var (group, parameter, value) in snapshot.Values)
            _blends[(group, parameter)] = (group[parameter], value, _now, seconds);
        Update(0);
    }

    internal void Update(float seconds)
    {
        _now += seconds;
        foreach (var (knob, blend) in _blends)
        {
            float amount = blend.Seconds <= 0 ? 1 : (float)(_now - blend.Start) / blend.Seconds;
            knob.Group[knob.Parameter] = amount < 1 ? MixParameters.Blend(knob.Parameter, blend.From, blend.To, amount) : blend.To;
            if (amount >= 1)
                _blends.Remove(knob);
        }
    }
}
