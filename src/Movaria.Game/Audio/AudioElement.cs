namespace Movaria.Game.Audio;

/// <summary>One sound of the game. One that only a single place plays needs no id.</summary>
/// <param name="audioClip">Its file below <c>content/sounds</c>, without ending.</param>
public sealed class AudioElement(AudioElementID id, AudioCategoryID audioCategory, string audioClip)
{
    public AudioElement(AudioCategoryID audioCategory, string audioClip)
        : this(default, audioCategory, audioClip) { }

    public AudioElementID Id => id;

    public AudioCategoryID AudioCategory => audioCategory;

    public string AudioClip { get; private set; } = audioClip;

    /// <summary>What it plays where nothing else has been set.</summary>
    public string OwnClip { get; } = audioClip;

    /// <summary>A factor on the file's level.</summary>
    public AudioElementValues Volume { get; init; } = new(1);

    public AudioElementValues Pitch { get; init; } = new(1);

    /// <summary>All later plays use another file, such as that of another language; null brings back its own.</summary>
    public void SetAudioClip(string? clip) => AudioClip = clip ?? OwnClip;

    public override string ToString() => id == default ? AudioClip : id.ToString();
}

/// <summary>A volume or a pitch: the usual value, and the range from which a random one is drawn.</summary>
public readonly record struct AudioElementValues(float Preferred, float Min, float Max)
{
    public AudioElementValues(float always)
        : this(always, always, always) { }

    public float Pick(bool atRandom) => atRandom ? float.Lerp(Min, Max, Random.Shared.NextSingle()) : Preferred;
}
