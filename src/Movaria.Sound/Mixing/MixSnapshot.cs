namespace Movaria.Sound.Mixing;

/// <summary>A named state of the mixer, such as "paused" or "in the tunnel". What it does not name goes back to neutral.</summary>
public sealed class MixSnapshot(string name)
{
    private readonly Dictionary<(MixGroup Group, MixParameter Parameter), float> _values = [];

    public string Name => name;

    public MixSnapshot Set(MixGroup group, MixParameter parameter, float value)
    {
        _values[(group, parameter)] = value;
        return this;
    }

    internal float Value(MixGroup group, MixParameter parameter) =>
        _values.TryGetValue((group, parameter), out float value) ? value : MixParameters.Neutral(parameter);
}
