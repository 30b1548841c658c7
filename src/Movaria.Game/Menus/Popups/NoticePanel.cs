namespace Movaria.Game.Menus.Popups;

/// <summary>A few words and an OK button that belong to a scene and go with it.</summary>
public abstract class NoticePanel : BasePanel, IPopup
{
    public void CloseOnBlack() => Close();

    /// <summary>With something else to do than to read it.</summary>
    protected Element Question(Symbol sign, string titleKey, string message, Button other) =>
        Overlay(new Dialog(sign, Text(titleKey), message, new Button(Text("OK_BUTTON")).Named("PopupYes").OnClick(Close), other));

    /// <param name="below">Stands under the message.</param>
    protected Element Notice(Symbol sign, string titleKey, string message, Element? below = null)
    {
        var dialog = new Dialog(sign, Text(titleKey), message, new Button(Text("OK_BUTTON"), ButtonKind.Primary).Named("PopupYes").OnClick(Close));
        dialog.Body.Holding(below);
        return Overlay(dialog);
    }
}
