using Movaria.Engine.Window;
using Movaria.Game.Audio;
using Movaria.Game.Options;
using Movaria.Game.Options.Quality;
using Movaria.Game.Saving;
using Movaria.Game.Texts;

namespace Movaria.Game.Menus.SettingsScreens;

/// <summary>Changes a setting and brings about what follows from it, at once. The screens only show and call this.</summary>
public sealed class SettingsEditor(
    Messenger messenger,
    LocalizationSelector languages,
    PersistentDataManager saves,
    Display display,
    UISizeController displaySize
)
{
    public Settings Current => SettingsManager.Instance.GetCurrentSettings();

    public LanguageType Language => languages.Current;

    public UISizeController DisplaySize => displaySize;

    public bool IsFullScreen
    {
        get => display.IsFullScreen;
        set => display.IsFullScreen = value;
    }

    public void OnQualitySettingsChanged(int option) => ChangePicture(settings => settings.SetQuality(option));

    public void ChangePicture(Action<Settings> change)
    {
        change(Current);
        QualityFinder.InstanceOrNull.Alive?.Finish();
        QualitySettingsManager.InitGO().Apply();
    }

    public void OnSoundVolumeChanged(float volume) => AudioManager.Instance.SetMasterVolume(Current.SoundVolume = volume, AudioCategoryID.Gameplay);

    public void OnMusicVolumeChanged(float volume) => AudioManager.Instance.SetVolume(Current.MusicVolume = volume, AudioCategoryID.MenuMusic);

    public void OnRadioVolumeChanged(float volume) => AudioManager.Instance.SetVolume(Current.RadioVolume = volume, AudioCategoryID.RadioMusic);

    public void OnAnnouncerVoiceVolume(float volume) =>
        AudioManager.Instance.SetVolume(Current.AnnouncerVoiceVolume = volume, AudioCategoryID.AnnouncerVoice);

    public void OnControlsSettingsChanged(int type) => messenger.Publish(Topics.Settings.CONTROLLER_SCHEME, Current.Controls = type);

    public void OnSensitivityChanged(float sensitivity)
    {
        Current.Sensitivity = sensitivity;
        messenger.Publish(Topics.Settings.WHEEL_SENSITIVITY);
    }

    public void OnUnitsSettingsChanged(int units) => messenger.Publish(Topics.Settings.UNITS, Current.Units = units);

    public void OnSliderPedalSettingsChanged(int option) => messenger.Publish(Topics.Settings.SLIDER_PEDAL_CHANGED, Current.SliderPedal = option);

    public void OnLanguageSettingsChanged(LanguageType language)
    {
        Current.Language = (int)language;
        languages.ChangeLocale(language.Code());
    }

    public void Save()
    {
        saves.SaveData<SettingsData>();
        saves.SaveData();
    }
}
