using SkiaSharp;

namespace Movaria.Interface.Text;

/// <param name="Link">The web address that it leads to.</param>
public readonly record struct TextSpan(string Text, bool Bold, SKColor? Color, string? Link = null);

/// <summary>
/// Inline marks for translated texts: [b]bold[/], [signal]coloured[/], [amber], [brake], [go], [route], [mist], and
/// [https://…]a link[/], which only looks like one: whoever shows the label opens it.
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
        var open = new Stack<(bool Bold, SKColor? Color, string? Link)>();
        open.Push((false, null, null));
        var start = 0;
        for (var i = 0; i < text.Length; i++)
        {
            if (text[i] != '[' || text.IndexOf(']', i) is var close && close < 0)
                continue;
            var mark = text[(i + 1)..close];
            var (bold, color, link) = open.Peek();
            var isLink = mark.StartsWith("https://", StringComparison.Ordinal) || mark.StartsWith("http://", StringComparison.Ordinal);
            if (mark != "b" && mark != "/" && !isLink && !Colors.ContainsKey(mark))
                continue;
            if (i > start)
                spans.Add(new TextSpan(text[start..i], bold, color, link));
            if (mark == "/")
            {
                if (open.Count > 1)
                    open.Pop();
            }
            else if (mark == "b")
                open.Push((true, color, link));
            else if (isLink)
                open.Push((bold, Palette.Route, mark));
            else
                open.Push((bold, Colors[mark], link));
            start = close + 1;
            i = close;
        }
        if (start < text.Length || spans.Count == 0)
            spans.Add(new TextSpan(text[start..], open.Peek().Bold, open.Peek().Color, open.Peek().Link));
        return spans;
    }
}
