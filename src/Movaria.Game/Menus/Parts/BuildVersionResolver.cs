using System.Reflection;

namespace Movaria.Game.Menus.Parts;

public static class BuildVersionResolver
{
    private const int ShortChangeset = 7;

    /// <summary>The number of the version and, where the build knew it, the change that it was made from.</summary>
    public static string Version(Strings strings)
    {
        string full = Assembly.GetEntryAssembly()?.GetCustomAttribute<AssemblyInformationalVersionAttribute>()?.InformationalVersion ?? "";
        return strings.Get(
            "VERSION_LABEL",
            full.Split('+') is [var number, { Length: >= ShortChangeset } change] ? $"{number} - {change[..ShortChangeset]}" : full
        );
    }
}
