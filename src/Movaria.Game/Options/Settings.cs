using System.ComponentModel.DataAnnotations;
using Movaria.Game.Texts;

namespace Movaria.Game.Options;

/// <summary>The player's options. There is one live object: the screens change it in place and mark its record.</summary>
public sealed class Settings
{
    public bool PrivacyPolicyAccepted;

    [Range(0, 3)]
    public int Quality = 1;

    // Switches: 0 is off.
    [Range(0, 1)]
    public int PostProcessing = 1;

    [Range(0, 1)]
    public int Bloom = 1;

    [Range(0, 1)]
    public int Colors = 1;

    [Range(0, 1)]
    public int SSAO = 1;

    [Range(0, 1)]
    public int Mirror;

    [Range(0d, 1)]
    public float TrafficDensity = 1;

    [Range(0d, 1)]
    public float SoundVolume = 1;

    [Range(0d, 1)]
    public float MusicVolume = 0.5f;

    [Range(0d, 1)]
    public float RadioVolume = 0.5f;

    [Range(0d, 1)]
    public float AnnouncerVoiceVolume = 0.5f;

    /// <summary>A <see cref="ControlsType"/>.</summary>
    [EnumDataType(typeof(ControlsType))]
    public int Controls;

    /// <summary>Of the steering.</summary>
    [Range(0d, 1)]
    public float Sensitivity = 0.5f;

    /// <summary>A <see cref="Options.Units"/>.</summary>
    [EnumDataType(typeof(Options.Units))]
    public int Units;

    /// <summary>0: the pedals work as sliders.</summary>
    [Range(0, 1)]
    public int SliderPedal;

    /// <summary>A <see cref="Texts.LanguageType"/>. It changes together with the locale of the texts.</summary>
    [EnumDataType(typeof(LanguageType))]
    public int Language;

    /// <summary>A <see cref="PostProcessingPresetType"/>.</summary>
    [EnumDataType(typeof(PostProcessingPresetType))]
    public int PostProcessingPreset;

    /// <summary>The share of a map's cars that is there at the least density: streets without any would be dead.</summary>
    public const float LeastTraffic = 0.2f;

    /// <summary>A level brings its traffic and mirrors along.</summary>
    public void SetQuality(int level) => (Quality, TrafficDensity, Mirror) = (level, level == 0 ? 0 : 0.5f, level > 1 ? 1 : 0);

    /// <summary>A new object each time, so that nobody's choices become the defaults.</summary>
    public static Settings DefaultSettings => new();
}
