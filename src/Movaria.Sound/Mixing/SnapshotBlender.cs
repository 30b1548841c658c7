namespace Movaria.Sound.Mixing;

/// <summary>Moves all groups from wherever they are to a snapshot. A new blend may start in the middle of another.</summary>
public sealed class SnapshotBlender(IReadOnlyList<MixGroup> groups)
{
    private float[] _from = [];
    private MixSnapshot? _target;
    private float _seconds;
    private float _elapsed;

    public MixSnapshot? Current => _target;

    public void BlendTo(MixSnapshot snapshot, float seconds)
    {
        if (_from.Length != groups.Count * MixParameters.Count)
            _from = new float[groups.Count * MixParameters.Count];
        for (int i = 0; i < _from.Length; i++)
            _from[i] = groups[i / MixParameters.Count][(MixParameter)(i % MixParameters.Count)];
        (_target, _seconds, _elapsed) = (snapshot, seconds, 0f);
        Update(0f);
    }

    public void Update(float deltaSeconds)
    {
        if (_target == null || _elapsed > _seconds)
            return;
        _elapsed += deltaSeconds;
        float amount = _seconds <= 0f ? 1f : Math.Clamp(_elapsed / _seconds, 0f, 1f);
        for (int i = 0; i < _from.Length; i++)
        {
            var group = groups[i / MixParameters.Count];
            var parameter = (MixParameter)(i % MixParameters.Count);
            group[parameter] = MixParameters.Blend(parameter, _from[i], _target.Value(group, parameter), amount);
        }
        if (amount >= 1f)
            _elapsed = _seconds + 1f;
    }
}
