namespace Movaria.Game.Texts;

/// <summary>The numbers are saved with the settings: never change the order.</summary>
public enum LanguageType
{
    ENGLISH,
    JAPANESE,
    FRENCH,
    GERMAN,
    ITALIAN,
    KOREAN,
    PORTUGUESE,
    RUSSIAN,
    SPANISH,
    TURKISH,
}

public static class Languages
{
    private static readonly (string Code, string OwnName)[] Table =
    [
        ("en", "English"),
        ("ja", "日本語"),
        ("fr", "Français"),
        ("de", "Deutsch"),
        ("it", "Italiano"),
        ("ko", "한국어"),
        ("pt", "Português"),
        ("ru", "Русский"),
        ("es", "Español"),
        ("tr", "Türkçe"),
    ];

    public static IReadOnlyList<LanguageType> All { get; } = Enum.GetValues<LanguageType>();

    /// <summary>The number itself if it is that of a language, else that of English.</summary>
    public static int IsValidLanguage(int index) => (uint)index < Table.Length ? index : 0;

    public static bool HasVoiceLocalization(LanguageType language) => language is not (LanguageType.RUSSIAN or LanguageType.TURKISH);

    /// <summary>What the language is called in the table of texts and in the preferences.</summary>
    public static string Code(this LanguageType language) => Table[IsValidLanguage((int)language)].Code;

    /// <summary>What its speakers call it, so that they find it in any list.</summary>
    public static string OwnName(this LanguageType language) => Table[IsValidLanguage((int)language)].OwnName;

    /// <summary>A region doesn't matter: "pt", "pt-BR" and "pt_PT" are all Portuguese.</summary>
    public static LanguageType? FromCode(string? code)
    {
        string? language = code?.Split('-', '_')[0].ToLowerInvariant();
        int index = Array.FindIndex(Table, entry => entry.Code == language);
        return index < 0 ? null : (LanguageType)index;
    }
}
