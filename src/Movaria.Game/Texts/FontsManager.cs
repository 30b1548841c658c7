namespace Movaria.Game.Texts;

/// <summary>
/// The game's own font has Latin and Cyrillic letters; Japanese and Korean ones come from the system. Finding those
/// takes longer than a frame, so it is done in the background before they are needed.
/// </summary>
public static class FontsManager
{
    /// <summary>Returns when the selected language can be shown. The fonts of the others follow later.</summary>
    public static async Task Initialize()
    {
        var game = GameHost.Current;
        var language = game.Get<LocalizationSelector>().Current;
        if (!await game.Dispatcher.InBackground(() => TextShaper.PrepareFonts(language.OwnName())))
        {
            game.Log.Warning($"[FontsManager] No localized font config for {language.Code()}");
            // English can be read; empty boxes can't.
            game.Get<Strings>().SetLocale(Strings.Fallback);
        }

        game.Dispatcher.InBackground(PrepareAll).Forget();
    }

    private static void PrepareAll()
    {
        foreach (var language in Languages.All)
            TextShaper.PrepareFonts(language.OwnName());
    }
}
