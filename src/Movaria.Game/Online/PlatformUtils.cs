using Movaria.Engine.Window;

namespace Movaria.Game.Online;

/// <summary>What the system says about the player's place, and which version of the game is installed.</summary>
public static class PlatformUtils
{
    /// <summary>Such as "DE"; empty if the system doesn't say.</summary>
    public static string GetCountry() => Locale.Length > 1 ? Locale[^1] : "";

    /// <summary>Such as "de".</summary>
    public static string GetLanguage() => Locale.FirstOrDefault("");

    /// <summary>Grows with each version.</summary>
    public static int GetBundleVersionCode() =>
        typeof(PlatformUtils).Assembly.GetName().Version is { } version ? version.Major * 10_000 + version.Minor * 100 + version.Build : 0;

    private static string[] Locale => Desktop.Locales().FirstOrDefault("").Split('-', '_');
}
