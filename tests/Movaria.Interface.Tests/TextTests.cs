using SkiaSharp;

namespace Movaria.Interface.Tests;

public class TextTests
{
    [Fact]
    public void Lines_break_between_words_and_the_last_one_ends_in_dots()
    {
        var label = new Label("The quick brown fox jumps over the lazy dog and keeps running").Wraps(2).Wide(160).Pin(Anchor.TopLeft);
        _ = new Stage(label);
        Assert.Equal(2 * label.Style.LineAdvance, label.Bounds.Height, 0.1f);
        var layout = new TextLayout([new TextSpan(label.Text, false, null)], label.Style, label.Style, 160, 2);
        Assert.True(layout.IsCut);
        Assert.InRange(layout.Width, 100, 160);
    }

    [Theory]
    [InlineData("Le coffre rapporte |20 000")]
    [InlineData("Vous êtes |prêt ?")]
    [InlineData("Choisissez |« Conduire »")]
    [InlineData("運転する|チャ")]
    public void A_line_that_is_a_little_short_breaks_before_what_belongs_together(string text)
    {
        var style = TypeScale.Body;
        float WidthOf(string line) => TextShaper.Shape(line, style).Width;
        var whole = text.Replace("|", "");
        var layout = new TextLayout([new TextSpan(whole, false, null)], style, style, WidthOf(whole) - 1, 2);
        Assert.Equal(text.Split('|').Max(line => WidthOf(line.Trim())), layout.Width, 0.1f);
    }

    [Theory]
    [InlineData("😀", 1, "…")]
    [InlineData("😀", 9, "")]
    [InlineData("👩‍🚒", 9, "")]
    public void No_emoji_is_cut_in_two(string emoji, int lines, string end)
    {
        var style = TypeScale.Body;
        float WidthOf(string line) => TextShaper.Shape(line, style).Width;
        var row = new TextSpan(string.Concat(Enumerable.Repeat(emoji, 9)), false, null);
        float two = WidthOf(emoji + emoji + end);
        for (float spare = 0.5f; spare < WidthOf(emoji); spare++)
            Assert.Equal(two, new TextLayout([row], style, style, two + spare, lines).Width, 0.1f);
    }

    [Theory]
    [InlineData("plain", 1)]
    [InlineData("a [b]bold[/] word", 3)]
    [InlineData("[signal]all[/]", 1)]
    [InlineData("array[0] stays", 1)]
    public void Marks_split_a_text_into_spans(string text, int spans) => Assert.Equal(spans, RichText.Parse(text).Count);

    [Fact]
    public void Marks_nest()
    {
        var spans = RichText.Parse("[b]stop [brake]now[/] please[/]");
        Assert.Equal([(true, (SKColor?)null), (true, Palette.Brake), (true, null)], spans.Select(s => (s.Bold, s.Color)));
    }

    [Fact]
    public void Digits_of_changing_numbers_are_equally_wide() =>
        Assert.Equal(TextShaper.Shape("111", TypeScale.Figure).Width, TextShaper.Shape("888", TypeScale.Figure).Width, 0.01f);

    [Fact]
    public void Letters_that_no_font_has_leave_no_font_open()
    {
        const string openFiles = "/proc/self/maps";
        Assert.SkipUnless(File.Exists(openFiles), "Only Linux tells which files are open");
        var font = Path.GetTempFileName();
        using (var file = File.Create(font))
            typeof(TextShaper).Assembly.GetManifestResourceStream("Roboto-400-100.ttf")!.CopyTo(file);
        TextShaper.SpareFonts = [font];
        TextShaper.Shape("\uFDD0\uFDD1\uFDD2", TypeScale.Body);
        Assert.DoesNotContain(File.ReadLines(openFiles), line => line.EndsWith(font));
        File.Delete(font);
    }
}
