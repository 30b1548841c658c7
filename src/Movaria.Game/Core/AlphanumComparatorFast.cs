using System.Text.RegularExpressions;

namespace Movaria.Game.Core;

/// <summary>
/// The order in which people expect names: "item2" before "item10". Spaces and punctuation don't count. The game's lists
/// have an order of their own; this is for one that players name things in.
/// </summary>
public sealed partial class AlphanumComparatorFast : IComparer<string?>
{
    public int Compare(string? x, string? y)
    {
        if (x is null || y is null)
            return 0;

        var (left, right) = (Chunks(x), Chunks(y));
        return Enumerable
            .Range(0, Math.Max(left.Count, right.Count))
            .Select(i => CompareChunks(left.ElementAtOrDefault(i) ?? "", right.ElementAtOrDefault(i) ?? ""))
            .FirstOrDefault(order => order != 0);
    }

    [GeneratedRegex(@"\d+|'?[^\d']+")]
    private static partial Regex Chunk();

    private static List<string> Chunks(string text) =>
        [.. Chunk().Matches(text).Select(match => string.Concat(match.Value.Where(char.IsLetterOrDigit))).Where(chunk => chunk.Length > 0)];

    private static int CompareChunks(string x, string y)
    {
        if (!int.TryParse(x, out int left) || !int.TryParse(y, out int right) || left == 0 || right == 0)
            return string.Compare(x, y, StringComparison.CurrentCulture);

        int byZeros = LeadingZeros(y).CompareTo(LeadingZeros(x));
        return byZeros != 0 ? byZeros : left.CompareTo(right);
    }

    private static int LeadingZeros(string number) => number.Length - number.TrimStart('0').Length;
}
