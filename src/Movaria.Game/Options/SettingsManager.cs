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

    [Inject]
    private Preferences _preferences;

    private Settings _currentSettings = Settings.DefaultSettings;

    public Settings GetCurrentSettings() => _currentSettings;

    public void SetData(Settings? settings)
    {
        if (settings is null)
            return;

        _currentSettings = settings;
        Publish(Topics.Settings.APPLIED, settings);
    }

    /// <summary>True once the privacy policy has been accepted.</summary>
    public bool IsFirstStart() => _currentSettings.PrivacyPolicyAccepted;

    public bool UsesArrows() => _currentSettings.Controls == (int)ControlsType.ArrowsLeft;

    protected override void OnCreated()
    {
        _saves.GetDataHandler<SettingsDataHandler>().HandTo(TakeRecord, UntilDestroyed);
        Listen(Strings.LocaleChanged, NoteLanguage);
    }

    // The preferences are written later than the record, so after a crash or an import the record knows better.
    private void TakeRecord(SettingsData record)
    {
        KeepSteering(record);
        SetData(record.settings);
        var language = (LanguageType)record.settings.Language;
        if (_saves.ConditionOf<SettingsData>() is FileCondition.Missing or FileCondition.Lost || !Enum.IsDefined(language))
            record.settings.Language = (int)_languages.Current;
        else if (_preferences.Get(LANGUAGE_LOCAL_ID, "") != language.Code())
            _languages.ChangeLocale(language.Code());
    }

    /// <summary>After an update the car answers as it did before.</summary>
    private static void KeepSteering(SettingsData record)
    {
        if (record.MoreSensitivitySteersMore)
            return;

        var settings = record.settings;
        bool hasWheel = (ControlsType)settings.Controls is ControlsType.SteeringWheelLeft or ControlsType.ManualGearbox;
        settings.Sensitivity = hasWheel ? 1 - settings.Sensitivity : Settings.DefaultSettings.Sensitivity;
        record.MoreSensitivitySteersMore = true;
    }

    private void NoteLanguage()
    {
        _currentSettings.Language = (int)_languages.Current;
        _saves.GetDataHandler<SettingsDataHandler>().SaveData();
    }
}
