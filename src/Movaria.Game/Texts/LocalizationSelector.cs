using Movaria.Engine.Window;

namespace Movaria.Game.Texts;

/// <summary>Chooses the language of the texts and remembers the player's choice.</summary>
public sealed class LocalizationSelector(Strings strings, Preferences preferences, GameOptions options)
{
    public const string PreferenceKey = "Language";

    public LanguageType Current => Languages.FromCode(strings.Locale) ?? LanguageType.ENGLISH;

    /// <summary>A code that is none of our languages changes nothing.</summary>
    public void ChangeLocale(string code)
    {
        if (!strings.SetLocale(code))
            return;

        preferences.Set(PreferenceKey, code);
        preferences.Save();
    }

    /// <summary>The language chosen earlier, else the first of the system's that we have, else English.</summary>
    public void SetSelectedLanguage()
    {
        // Plays and tests read the same on every machine.
        var wishes = options is { Display: DisplayKind.Window, IsScripted: false } ? Desktop.Locales() : [];
        var language = wishes.Prepend(preferences.Get(PreferenceKey, "")).Select(Languages.FromCode).FirstOrDefault(known => known is not null);
        strings.SetLocale((language ?? LanguageType.ENGLISH).Code());
    }
}
