using SkiaSharp;

namespace Movaria.Interface.Text;

public readonly record struct TextSpan(string Text, bool Bold, SKColor? Color);

/// <summary>
/// Inline marks for translated texts: [b]bold[/], [signal]coloured[/], [amber], [brake], [go], [route], [mist].
/// Marks nest; [/] ends the latest one. Anything else in brackets stays as written.
/// </summary>
public static class RichText
{
    private static readonly Dictionary<string, SKColor> Colors = new()
    {
        ["signal"] = Palette.Signal,
        ["amber"] = Palette.Amber,
        ["brake"] = Palette.Brake,
        ["go"] = Palette.Go,
        ["route"] = Palette.Route,
        ["mist"] = Palette.Mist,
    };

    public static List<TextSpan> Parse(string text)
    {
        var spans = new List<TextSpan>();
        var open = new Stack<(bool Bold, SKColor? Color)>();
        open.Push((false, null));
        var start = 0;
        for (var i = 0; i < text.Length; i++)
        {
            if (text[i] != '[' || text.IndexOf(']', i) is var close && close < 0)
                continue;
            var mark = text[(i + 1)..close];
            var (bold, color) = open.Peek();
            if (mark != "b" && mark != "/" && !Colors.ContainsKey(mark))
                continue;
            if (i > start)
                spans.Add(new TextSpan(text[start..i], bold, color));
            if (mark == "/")
            {
                if (open.Count > 1)
                    open.Pop();
            }
            else if (mark == "b")
                open.Push((true, color));
            else
                open.Push((bold, Colors[mark]));
            start = close + 1;
            i = close;
        }
        if (start < text.Length || spans.Count == 0)
            spans.Add(new TextSpan(text[start..], open.Peek().Bold, open.Peek().Color));
        return spans;
    }
}
