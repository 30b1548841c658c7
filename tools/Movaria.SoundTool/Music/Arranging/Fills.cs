/*
 * Fill patterns for Kit.Play, which ends every part with the passage and silences the groove for
 * the length of the longest part.
 */
namespace Movaria.SoundTool.Music.Arranging;

/// <summary>How a drummer says that something new begins.</summary>
internal static class Fills
{
    public const string Short = "s:-xXX k:X---";
    public const string Snare = "s:x-xxooXX k:X---X---";
    public const string Toms = "s:XX------ t:--Xx---- m:----Xx-- l:------XX k:X---X---";
    /// <summary>
    /// Twelve sixteenths, so the groove stops three beats before the passage ends.
    /// </summary>
    public const string LongToms = "s:X-xxX------- t:-----XXx---- m:--------Xx-- l:----------XX k:X---X---X---";
    public const string Stumble = "k:X--X--X- s:-XX-XX-X";
    public const string Roll = "s:ooooooooxxxxXXXX k:X---X---X---X---";
    public const string Stop = "k:X------- s:X-------";
    public const string Machine = "c:X--X--XX s:--x--x-- k:X---X---";
}
