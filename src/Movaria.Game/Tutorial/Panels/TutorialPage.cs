using Movaria.Game.Menus.Parts;

namespace Movaria.Game.Tutorial.Panels;

/// <summary>Which page it is of how many that come.</summary>
/// <param name="GoBack">Null for the first, from which nobody goes back by mistake.</param>
internal readonly record struct PagePlace(int Number, int Of, Action? GoBack);

/// <summary>The frame of the three pages before the first drive: a heading, what it is about, the way on and the way back.</summary>
internal sealed class TutorialPage : Element
{
    private readonly Button _onward;

    public TutorialPage(PagePlace place, string title, string? note, Element content, Button onward, Strings strings)
    {
        _onward = onward;
        var way = new Row(6);
        for (int i = 1; i <= place.Of; i++)
            way.Add(Plates.Banner(i <= place.Number ? Palette.Signal : Palette.Paper.WithAlpha(50)).Size(34, 7));
        var heading = new Column(Space.S)
        {
            way,
            new Label(title, TypeScale.Hero).Shrinking(),
            note is null ? null : new Label(note, TypeScale.Body, Palette.Mist).Wraps(2).AtMost(1000),
        };
        Add(Plates.Frost(Palette.Ink.WithAlpha(175)));
        Add(heading.Packs(Align.Start).Pin(Anchor.TopEdge, left: place.GoBack is null ? Space.Page : 112, top: 40, right: Space.Page));
        Add(content.Pin(Anchor.Fill, left: Space.Page, top: 196, right: Space.Page, bottom: 120));
        Add(onward.Wide(280).High(56).Pin(Anchor.BottomRight, right: Space.Page, bottom: 40));
        var hints = new KeyHints(strings, KeyHint.Choose);
        Add(hints);
        if (place.GoBack is null)
            return;

        hints.Add(KeyHint.Back);
        Add(MenuPage.BackButton(place.GoBack));
    }

    /// <summary>
    /// The chosen one of several options. The way up from the button leads to it, so that pressing Enter once too often
    /// changes nothing.
    /// </summary>
    public Element? Chosen { get; init; }

    protected override void OnKey(ref KeyEvent e)
    {
        var focus = Root!.Focus;
        if (e.Key == UiKey.Up && Chosen is not null && focus.Current == _onward)
        {
            e.Handled = true;
            focus.StepTo(Chosen);
        }
        else if (e.Key == UiKey.Down)
        {
            // The button is too far aside of the first options for the way down to find it.
            e.Handled = true;
            if (!focus.TryStepWithin(this, e.Key))
                focus.StepTo(_onward);
        }
    }
}
