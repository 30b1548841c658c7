namespace Movaria.Game.Menus.Screens;

/// <summary>What may wait for the player on the main menu, in the order in which it comes.</summary>
public enum NoticePlace
{
    NewVersion,
    WhatsNew,
    DailyReward,
    Rating,
    Offers,
}

/// <summary>A popup for players who come to the main menu. It is found by being there.</summary>
public abstract class MenuNotice(NoticePlace place)
{
    public NoticePlace Place => place;

    /// <returns>Null if nothing is due.</returns>
    public abstract Popup? Create(GameHost game);
}
