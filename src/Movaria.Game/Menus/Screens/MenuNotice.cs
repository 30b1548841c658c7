namespace Movaria.Game.Menus.Screens;

/// <summary>What may wait for the player on the main menu; the first that is due comes first.</summary>
public enum NoticePlace
{
    NewVersion,
    WhatsNew,
    DailyReward,
    Rating,
    Offers,
}

/// <summary>A popup for players who come to the main menu. It is found by being there, and lives as long as the game runs.</summary>
public abstract class MenuNotice(NoticePlace place)
{
    public NoticePlace Place => place;

    /// <param name="menu">Another one with each visit to the garage.</param>
    /// <returns>Null if nothing is due.</returns>
    public abstract Popup? Create(GameHost game, MainMenuScreen menu);
}

public sealed class MenuNotices
{
    private object? _firstMenu;

    public IReadOnlyList<MenuNotice> All { get; } = [.. Feature.FindAll<MenuNotice>(typeof(MenuNotices).Assembly).OrderBy(notice => notice.Place)];

    /// <summary>Whether this is the menu with which this run of the game began.</summary>
    public bool IsFirst(MainMenuScreen menu) => (_firstMenu ??= menu) == menu;
}
