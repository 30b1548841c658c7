using System.Globalization;

namespace Movaria.Interface.Text;

/// <summary>A line of text with a caret and a selection. All steps go by whole characters, as a reader sees them.</summary>
internal sealed class EditedText(string text, int maxLength)
{
    private int _anchor = text.Length;

    public string Text { get; private set; } = text;
    public int Caret { get; private set; } = text.Length;
    public (int Start, int End) Selection => (Math.Min(Caret, _anchor), Math.Max(Caret, _anchor));
    public bool IsSelecting => Caret != _anchor;
    public string Selected => Text[Selection.Start..Selection.End];

    public void Set(string text)
    {
        Text = text;
        Caret = _anchor = text.Length;
    }

    /// <param name="selects">The selection grows up to there instead of ending.</param>
    public void MoveTo(int index, bool selects = false)
    {
        Caret = EdgesOf(Text).Last(edge => edge <= Math.Clamp(index, 0, Text.Length));
        if (!selects)
            _anchor = Caret;
    }

    /// <param name="direction">-1 or 1.</param>
    public void Step(int direction, bool byWord, bool selects)
    {
        if (IsSelecting && !selects)
            MoveTo(direction < 0 ? Selection.Start : Selection.End);
        else
            MoveTo(Neighbour(direction, byWord), selects);
    }

    public void SelectAll() => (_anchor, Caret) = (0, Text.Length);

    public void SelectWord()
    {
        MoveTo(Neighbour(1, byWord: true));
        (_anchor, Caret) = (Neighbour(-1, byWord: true), Caret);
    }

    /// <summary>Puts something in place of the selection, as much of it as there is room for.</summary>
    public void Insert(string inserted)
    {
        var (start, end) = Selection;
        int room = Math.Max(0, maxLength - Text.Length + end - start);
        inserted = inserted[..EdgesOf(inserted).Last(edge => edge <= room)];
        Text = string.Concat(Text.AsSpan(0, start), inserted, Text.AsSpan(end));
        Caret = _anchor = start + inserted.Length;
    }

    /// <summary>Takes away the selection, or else what lies on one side of the caret.</summary>
    public void Erase(int direction, bool byWord)
    {
        if (!IsSelecting)
            MoveTo(Neighbour(direction, byWord), selects: true);
        Insert("");
    }

    /// <summary>Where a text can be cut without parting an emoji, or a letter from its accent.</summary>
    internal static int[] EdgesOf(string text) => [.. StringInfo.ParseCombiningCharacters(text), text.Length];

    private int Neighbour(int direction, bool byWord)
    {
        if (byWord)
            return WordEdge(direction);
        var edges = EdgesOf(Text);
        return direction < 0 ? edges.LastOrDefault(edge => edge < Caret) : edges.FirstOrDefault(edge => edge > Caret, Text.Length);
    }

    private int WordEdge(int direction)
    {
        int index = Caret;
        while (IsInText(index) && !IsLetter(index))
            index += direction;
        while (IsInText(index) && IsLetter(index))
            index += direction;
        return index;

        bool IsInText(int at) => direction < 0 ? at > 0 : at < Text.Length;
        bool IsLetter(int at) => char.IsLetterOrDigit(Text[direction < 0 ? at - 1 : at]);
    }
}
