using Movaria.Sound.Spatial;

namespace Movaria.Sound;

/// <summary>How to start a sound. All values have sensible defaults: <c>audio.Play(clip, group)</c> is enough.</summary>
public record struct PlayOptions()
{
    /// <summary>dB.</summary>
    public float Volume { get; set; } = 0f;

    /// <summary>-1 left, 1 right. Ignored for emitters.</summary>
    public float Pan { get; set; } = 0f;
    public float Pitch { get; set; } = 1f;
    public bool Loop { get; set; } = false;
    public float FadeIn { get; set; } = 0f;

    /// <summary>Higher ones are heard first when too many sounds play.</summary>
    public int Priority { get; set; } = 1;

    /// <summary>Mixer clock at which to start, exact to the sample; 0 is at once.</summary>
    public long StartFrame { get; set; } = 0;

    /// <summary>Place in the world; null plays straight to the speakers.</summary>
    public Emitter? Emitter { get; set; } = null;
}
