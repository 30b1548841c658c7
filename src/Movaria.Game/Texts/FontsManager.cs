namespace Movaria.Game.Texts;

/// <summary>
/// The house font has Latin and Cyrillic letters; Japanese and Korean ones come from the system. Finding those takes
/// longer than a frame, so it is done beside the game before they are needed.
/// </summary>
public static class FontsManager
{
    /// <summary>Selects the language and returns when it can be shown. The fonts of the others follow later.</summary>
    public static async Task Initialize()
    {
        var game = GameHost.Current;
        var selector = game.Get<LocalizationSelector>();
        selector.SetSelectedLanguage();

        var language = selector.Current;
        if (!await game.Dispatcher.InBackground(() => TextShaper.PrepareFonts(language.OwnName())))
        {
            game.Log.Warning($"[FontsManager] This system has no font for \"{language.Code()}\"; the texts are shown in English.");
            game.Get<Strings>().SetLocale(Strings.Fallback);
        }

        game.Dispatcher.InBackground(() => Languages.All.Count(other => TextShaper.PrepareFonts(other.OwnName()))).Forget();
    }
}
