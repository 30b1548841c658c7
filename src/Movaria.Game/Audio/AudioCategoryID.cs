namespace Movaria.Game.Audio;

/// <summary>The groups of sounds whose volume can be set, and which can be muted and stopped together.</summary>
public enum AudioCategoryID
{
    Gameplay = 0,
    MenuMusic = 1,
    RadioMusic = 2,
    UI = 3,
    Ambient = 4,
    InteractionSFX = 6,
    AnnouncerVoice = 8,
}
