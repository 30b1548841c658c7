using Movaria.Sound;
using Movaria.Sound.Mixing;

namespace Movaria.Game.Audio;

/// <summary>A group of the mixer with a slider and a mute. The mute leaves the slider alone.</summary>
public sealed class AudioChannel
{
    private float _decibels;

    public AudioChannel(MixGroup group)
    {
        Group = group;
        Muted.Changed += _ => Apply();
    }

    public MixGroup Group { get; }

    public Holds Muted { get; } = new();

    /// <summary>1 leaves the level as it is, 0 is silence.</summary>
    public float Volume
    {
        get => AudioUtilities.DecibelsToPercentage(_decibels);
        set
        {
            _decibels = AudioUtilities.PercentageToDecibels(value);
            Apply();
        }
    }

    private void Apply() => Group.PlayerVolume = Muted.Any ? Decibels.Silence : _decibels;
}
