using Movaria.Sound.Spatial;

namespace Movaria.Sound;

/// <summary>How to start a sound.</summary>
public record struct PlayOptions()
{
    /// <summary>dB.</summary>
    public float Volume { get; set; }

    public float Pitch { get; set; } = 1f;
    public bool Loop { get; set; }
    public float FadeIn { get; set; }

    /// <summary>Higher ones are heard first when too many sounds play.</summary>
    public int Priority { get; set; } = 1;

    /// <summary>Place in the world; null plays straight to the speakers.</summary>
    public Emitter? Emitter { get; set; }
}
