using System.Text.Json;
using System.Text.RegularExpressions;
using Movaria.Game.Multiplayer.Chat;
using Movaria.Game.Startup;
using Movaria.Game.Texts;

namespace Movaria.Game.Tests.Texts;

/// <summary>Checks everything in content/strings, and names file and key.</summary>
public class StringTableTests
{
    // Read entry by entry: a dictionary would swallow a key that stands twice in one file.
    private static readonly List<(string File, string Key, ILookup<string, string?> Texts)> Entries =
    [
        .. from path in Directory.GetFiles(Path.Combine(new GameOptions().ContentFolder, "strings"), "*.json")
        from entry in Json.Read<JsonElement>(File.ReadAllBytes(path)).EnumerateObject()
        select (Path.GetFileName(path), entry.Name, entry.Value.EnumerateObject().ToLookup(text => text.Name, text => text.Value.GetString())),
    ];

    [Fact]
    public void NoKeyStandsTwice() =>
        AssertNone(
            from entry in Entries
            group entry.File by entry.Key into files
            where files.Count() > 1
            select $"{files.Key} stands in {string.Join(" and ", files)}"
        );

    [Fact]
    public void EveryKeyHasOneTextInEachOfOurLanguagesAndNoOther()
    {
        var codes = Languages.All.Select(language => language.Code()).ToList();
        AssertNone(
            from entry in Entries
            from code in codes.Union(entry.Texts.Select(texts => texts.Key))
            where !codes.Contains(code) || entry.Texts[code].ToList() is not [{ Length: > 0 }]
            select $"{entry.File}, {entry.Key}: \"{code}\" is missing, empty, doubled or no language of ours"
        );
    }

    [Fact]
    public void EveryTranslationHasThePlaceholdersOfTheEnglishText() =>
        AssertNone(
            from entry in Entries
            from texts in entry.Texts
            where !Placeholders(texts).SetEquals(Placeholders(entry.Texts[Strings.Fallback]))
            select $"{entry.File}, {entry.Key}: \"{texts.Key}\" has other placeholders"
        );

    /// <summary>The chat masks the words of all languages at once, so a bad word of one must not be an everyday word of another.</summary>
    [Fact]
    public void NoTextHasWordsThatTheChatWouldMask()
    {
        using var game = GameSetup.Create();
        var filter = game.Get<BadWordsFilter>();
        AssertNone(
            from entry in Entries
            from texts in entry.Texts
            from text in texts
            where filter.ContainsBadWords(text!)
            select $"{entry.File}, {entry.Key}: {filter.FilterBadWords(text!)}"
        );
    }

    private static HashSet<string> Placeholders(IEnumerable<string?> texts) =>
        [.. Regex.Matches(string.Concat(texts), @"\{[^{}]*\}").Select(match => match.Value)];

    private static void AssertNone(IEnumerable<string> faults) => Assert.True(!faults.Any(), string.Join('\n', faults));
}
