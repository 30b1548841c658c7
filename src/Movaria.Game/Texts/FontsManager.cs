namespace Movaria.Game.Texts;

/// <summary>
/// The game's own font has Latin and Cyrillic letters; Japanese and Korean ones come from the system, or else from the fonts
/// for texts on cars. Finding those takes longer than a frame, so it is done in the background before they are needed.
/// </summary>
public static class FontsManager
{
    /// <summary>The folder with the fonts for texts on cars.</summary>
    public const string CarFonts = "livery/fonts";

    /// <summary>Returns when the selected language can be shown. The fonts of the others follow later.</summary>
    public static async Task Initialize()
    {
        var game = GameHost.Current;
        var language = game.Get<LocalizationSelector>().Current;
        string content = game.Get<GameOptions>().ContentFolder;
        TextShaper.SpareFonts = [.. game.Get<Assets>().AddressesIn(CarFonts, "ttf").Select(font => Path.Combine(content, font + ".ttf"))];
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
