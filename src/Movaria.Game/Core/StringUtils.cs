using System.Text;
using SkiaSharp;

namespace Movaria.Game.Core;

/// <summary>Small helpers for texts, for tools and search fields. The game itself needs none of them.</summary>
public static class StringUtils
{
    /// <summary>Whether every word of the search occurs in the target, in any order.</summary>
    public static bool IsMatch(string search, string target, StringComparison comparison) =>
        search.Split(' ').All(word => target.Contains(word, comparison));

    public static byte[] StringToByteArray(string text) => Encoding.UTF8.GetBytes(text);

    public static string ByteArrayToString(byte[] bytes) => Encoding.UTF8.GetString(bytes);

    /// <summary>As "RRGGBBAA".</summary>
    public static string ToHexString(this SKColor color) => $"{color.Red:X2}{color.Green:X2}{color.Blue:X2}{color.Alpha:X2}";
}
