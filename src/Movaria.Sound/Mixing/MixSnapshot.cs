namespace Movaria.Sound.Mixing;

/// <summary>
/// A state of some knobs of the mixer, such as "in the tunnel". It leaves alone what it doesn't name, so the
/// states of the camera, the place and the pause can change independently.
/// </summary>
public sealed class MixSnapshot
{
    internal List<(MixGroup Group, MixParameter Parameter, float Value)> Values { get; } = [];

    public MixSnapshot Set(MixGroup group, MixParameter parameter, float value)
    {
        Values.Add((group, parameter, value));
        return this;
    }
}
