using System.Reflection;

namespace Movaria.Game.Menus.Parts;

public static class BuildVersionResolver
{
    private const int ShortChangeset = 7;

    /// <summary>The number of the version and, where the build knew them, the branch and the change that it was made from.</summary>
    public static string Version(Strings strings)
    {
        var game = Assembly.GetEntryAssembly();
        string full = game?.GetCustomAttribute<AssemblyInformationalVersionAttribute>()?.InformationalVersion ?? "";
        if (full.Split('+') is not [var number, { Length: >= ShortChangeset } change])
            return strings.Get("VERSION_LABEL", full);

        string? branch = game!.GetCustomAttributes<AssemblyMetadataAttribute>().FirstOrDefault(known => known.Key == "SourceBranch")?.Value;
        return strings.Get("VERSION_LABEL", string.Join(" - ", ((string?[])[number, branch, change[..ShortChangeset]]).OfType<string>()));
    }
}
