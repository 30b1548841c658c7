namespace Movaria.Game.Menus.Popups;

public static class PopupNames
{
    /// <summary>Title, message, button.</summary>
    public const string OneButton = "MVOneButtonPopup";

    /// <summary>Title, message, yes, no.</summary>
    public const string TwoButtons = "MVTwoButtonsPopup";

    /// <summary>For a session that has ended under the player; the same to look at, since popups need no camera.</summary>
    public const string OneButtonWithDisconnectCamera = "MVOneButtonPopupWithDisconnectCamera";

    /// <summary>Title and message, while something takes its time. Whoever shows it takes it away.</summary>
    public const string NoButton = "MVNoButtonPopup";

    internal static int? ButtonsOf(string name) =>
        name switch
        {
            OneButton or OneButtonWithDisconnectCamera => 1,
            TwoButtons => 2,
            NoButton => 0,
            _ => null,
        };
}
