using Movaria.Game.Audio;
using Movaria.Game.Saving;
using Movaria.Game.Texts;

namespace Movaria.Game.Options;

/// <summary>Holds the settings in use: the very object that is saved.</summary>
public sealed class SettingsManager : Manager<SettingsManager>
{
    public const string LANGUAGE_LOCAL_ID = LocalizationSelector.PreferenceKey;

    [Inject]
    private PersistentDataManager _saves;

    [Inject]
    private LocalizationSelector _languages;

    private Settings _currentSettings = Settings.DefaultSettings;

    public Settings GetCurrentSettings() => _currentSettings;

    public void SetData(Settings? settings)
    {
        if (settings is null)
            return;

        _currentSettings = settings;
        FollowLanguageOfTexts();
        if (AudioManager.InstanceOrNull.Alive is not { } audio)
            return;

        audio.SetVolume(settings.MusicVolume, AudioCategoryID.MenuMusic);
        audio.SetVolume(settings.RadioVolume, AudioCategoryID.RadioMusic);
        audio.SetMasterVolume(settings.SoundVolume, AudioCategoryID.Gameplay);
    }

    /// <summary>True once the privacy policy has been accepted.</summary>
    public bool IsFirstStart() => _currentSettings.PrivacyPolicyAccepted;

    public bool UsesArrows() => _currentSettings.Controls == (int)ControlsType.ArrowsLeft;

    protected override void OnCreated()
    {
        _saves.SettingsDataHandler.HandTo(data => SetData(data.settings), UntilDestroyed);
        Listen(Strings.LocaleChanged, FollowLanguageOfTexts);
    }

    private void FollowLanguageOfTexts() => _currentSettings.Language = (int)_languages.Current;
}
