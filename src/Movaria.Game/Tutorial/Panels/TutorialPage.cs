using Movaria.Game.Menus.Parts;

namespace Movaria.Game.Tutorial.Panels;

/// <summary>Which page it is of how many that come.</summary>
internal readonly record struct PagePlace(int Number, int Of);

/// <summary>The frame of the three pages before the first drive: a heading, what it is about, and one way on.</summary>
internal sealed class TutorialPage : Element
{
    public TutorialPage(PagePlace place, string title, string? note, Element content, Button onward, Strings strings)
    {
        var way = new Row(6);
        for (int i = 1; i <= place.Of; i++)
            way.Add(Plates.Banner(i <= place.Number ? Palette.Signal : Palette.Paper.WithAlpha(50)).Size(34, 7));
        var heading = new Column(Space.S)
        {
            way,
            new Label(title, TypeScale.Hero).Shrinking(),
            note is null ? null : new Label(note, TypeScale.Body, Palette.Mist).Wraps(2).AtMost(860),
        };
        Add(Plates.Frost(Palette.Ink.WithAlpha(175)));
        Add(heading.Packs(Align.Start).Pin(Anchor.TopEdge, left: Space.Page, top: 40, right: Space.Page));
        Add(content.Pin(Anchor.Fill, left: Space.Page, top: 196, right: Space.Page, bottom: 120).EnterFrom(32, 0));
        Add(onward.Wide(280).High(56).Pin(Anchor.BottomRight, right: Space.Page, bottom: 40));
        Add(new KeyHints(strings, KeyHint.Choose));
    }
}
