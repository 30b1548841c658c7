namespace Movaria.Game.Menus.Screens;

/// <summary>The lines of the main menu, from the top.</summary>
public enum MenuPlace
{
    Drive,
    Together,
    Garage,
    Challenges,
    DailyRewards,
    Shop,
    Settings,
    Exit,
    Developer,
}

/// <summary>A line of the main menu. It is found by being there, and opens the screen that names its action in <c>OpenedBy</c>.</summary>
/// <param name="action">Null for a line that does all in <see cref="OnChosen"/>.</param>
public abstract class MenuLine(MenuPlace place, Enum? action, string textKey, Symbol symbol)
{
    public MenuPlace Place => place;

    public Enum? Action => action;

    public string TextKey => textKey;

    public Symbol Symbol => symbol;

    /// <summary>Asked each time the menu opens, of a line without an action; the others follow their screens.</summary>
    public virtual bool IsOffered => true;

    /// <summary>Stands at the end of the line.</summary>
    public virtual Element? Mark() => null;

    /// <summary>Before the screen opens.</summary>
    public virtual void OnChosen() { }
}
