namespace Movaria.Game.Audio;

/// <summary>How a sound is played. By default that is once, with the volume and pitch of its element.</summary>
public readonly record struct PlayManner
{
    /// <summary>Seconds.</summary>
    public float FadeIn { get; init; }

    /// <summary>Seconds before its end.</summary>
    public float FadeOut { get; init; }

    public bool Loop { get; init; }

    /// <summary>Anywhere in the range, not in its middle.</summary>
    public bool RandomVolume { get; init; }

    public bool RandomPitch { get; init; }

    /// <summary>In place of the element's.</summary>
    public AudioElementValues? Volume { get; init; }

    /// <inheritdoc cref="Volume"/>
    public AudioElementValues? Pitch { get; init; }

    /// <summary>Comes when the sound ends by itself, as its fade-out starts.</summary>
    public Action<Guid>? OnStop { get; init; }
}
