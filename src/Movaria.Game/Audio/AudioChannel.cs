using Movaria.Sound;
using Movaria.Sound.Mixing;

namespace Movaria.Game.Audio;

/// <summary>A group of the mixer with a slider and a mute. The mute comes and goes softly, and leaves the slider alone.</summary>
public sealed class AudioChannel(MixGroup group)
{
    private const float MuteSeconds = 0.25f,
        UnmuteSeconds = 0.5f;

    private float _decibels;
    private float _heard = 1;

    public MixGroup Group => group;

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

    internal void FollowMute(float seconds)
    {
        if (_heard == (Muted.Any ? 0 : 1))
            return;

        _heard = Math.Clamp(_heard + seconds / (Muted.Any ? -MuteSeconds : UnmuteSeconds), 0, 1);
        Apply();
    }

    private void Apply() => group.PlayerVolume = _heard > 0 ? _decibels + AudioUtilities.PercentageToDecibels(_heard) : Decibels.Silence;
}
