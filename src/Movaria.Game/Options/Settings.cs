namespace Movaria.Game.Options;

/// <summary>The player's options. There is one live object: the screens change it in place and mark its record.</summary>
public sealed class Settings
{
    public bool PrivacyPolicyAccepted;

    /// <summary>0 to 3.</summary>
    public int Quality = 1;

    // Switches: 0 is off.
    public int PostProcessing = 1;
    public int Bloom = 1;
    public int Colors = 1;
    public int SSAO = 1;
    public int Mirror;

    // Amounts from 0 to 1.
    public float TrafficDensity = 1;
    public float SoundVolume = 1;
    public float MusicVolume = 0.5f;
    public float RadioVolume = 0.5f;
    public float AnnouncerVoiceVolume = 0.5f;

    /// <summary>A <see cref="ControlsType"/>.</summary>
    public int Controls;

    /// <summary>Of the steering, 0 to 1.</summary>
    public float Sensitivity = 0.5f;

    /// <summary>A <see cref="Options.Units"/>.</summary>
    public int Units;

    /// <summary>0: the pedals work as sliders.</summary>
    public int SliderPedal;

    /// <summary>A <see cref="Texts.LanguageType"/>. It changes together with the locale of the texts.</summary>
    public int Language;

    /// <summary>A <see cref="PostProcessingPresetType"/>.</summary>
    public int PostProcessingPreset;

    /// <summary>A level brings its traffic and mirrors along.</summary>
    public void SetQuality(int level) => (Quality, TrafficDensity, Mirror) = (level, level == 0 ? 0 : 0.5f, level > 1 ? 1 : 0);

    /// <summary>A new object each time, so that nobody's choices become the defaults.</summary>
    public static Settings DefaultSettings => new();
}
