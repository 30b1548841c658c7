namespace Movaria.Game.Menus.Parts;

/// <summary>Heading, tabs and key hints around the content of an inner screen. The top bar lies over its upper corners.</summary>
public sealed class MenuPage : Element
{
    /// <summary>The room that content keeps free for heading and hints, unless it is a picture that runs under them.</summary>
    public static readonly Edges ContentMargin = new(Space.Page, 108, Space.Page, 72);

    private Action<int>? _turn;
    private Action? _goOn;

    public MenuPage(Strings strings, string title, Element content, Choice? tabs = null)
    {
        Heading = new Row(36) { new Label(title, TypeScale.Title).Shrinking(), tabs }.Packs(Align.Center);
        Hints = new KeyHints(strings, KeyHint.Choose, KeyHint.Back);
        Add(content);
        Add(Heading.High(64).Pin(Anchor.TopEdge, left: 112, top: 20, right: 356).EnterFrom(24, 0));
        Add(Hints);
        if (tabs is not null)
            TurnsWith(KeyHint.Page, by => tabs.Select(tabs.Selected + by));
    }

    public Row Heading { get; }

    public KeyHints Hints { get; }

    /// <summary>The way back, in its corner: the top bar's, or that of a page which lies over a level.</summary>
    public static Button BackButton(Action goBack) =>
        new Button("", icon: Symbol.ChevronLeft).Named("Back").OnClick(goBack).Pin(Anchor.TopLeft, left: Space.Page - 4, top: 28);

    /// <summary>Frosts the world behind the page and keeps the content clear of heading and hints.</summary>
    public MenuPage Frosted()
    {
        Children[0].Margin = ContentMargin;
        Insert(0, Plates.Frost(Palette.Ink.WithAlpha(200)));
        return this;
    }

    /// <summary>Gives the page keys and shoulder buttons a meaning; they tell -1 or 1.</summary>
    /// <returns>The hint on the screen.</returns>
    public Element TurnsWith(KeyHint hint, Action<int> turn)
    {
        _turn = turn;
        return Hints.Add(hint);
    }

    /// <summary>What the confirm key does on a card or an option that is chosen already: the same as the page's main button.</summary>
    public void GoesOnWith(Action goOn) => _goOn = goOn;

    protected override void OnKey(ref KeyEvent e)
    {
        switch (e.Key)
        {
            case UiKey.Accept when _goOn is not null:
                e.Handled = true;
                _goOn();
                break;
            case UiKey.PageLeft or UiKey.PageRight when _turn is not null:
                e.Handled = true;
                Root?.Play(UiCue.Click);
                _turn(e.Key == UiKey.PageRight ? 1 : -1);
                break;
        }
    }
}
