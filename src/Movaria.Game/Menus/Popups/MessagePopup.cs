namespace Movaria.Game.Menus.Popups;

/// <summary>A message with one button or none, or a question with two. It waits its turn behind other popups.</summary>
public sealed class MessagePopup
{
    private readonly UiRoot _root;
    private readonly Popup _popup;
    private bool _isConfirmed;

    internal MessagePopup(UiRoot root, int buttons, string[] texts)
    {
        _root = root;
        var yes = new Button(At(2), ButtonKind.Primary).Named("PopupYes").OnClick(Confirm);
        _popup = new Popup(
            buttons == 0 ? new Dialog(Symbol.TimerOutline, At(0), At(1))
            : buttons == 1 ? new Dialog(Symbol.InformationOutline, At(0), At(1), yes)
            : new Dialog(Symbol.HelpCircleOutline, At(0), At(1), new Button(At(3)).Named("PopupNo").OnClick(Close), yes)
        );
        _popup.Closed += () =>
        {
            // However a plain message goes, it has been read.
            (_isConfirmed || buttons == 1 ? Confirmed : Declined)?.Invoke();
            Closed?.Invoke();
        };

        string At(int index) => texts.ElementAtOrDefault(index) ?? "";
    }

    public event Action? Confirmed;

    /// <summary>The second button, "back", or a click beside it.</summary>
    public event Action? Declined;

    public event Action? Closed;

    /// <param name="until">Takes it away without an answer, for a popup that makes no sense without its owner.</param>
    public void Show(CancellationToken until = default)
    {
        _root.Popups.Show(_popup);
        var watch = until.Register(() =>
        {
            Confirmed = Declined = null;
            Close();
        });
        Closed += () => watch.Unregister();
    }

    public void Close() => _root.Popups.Withdraw(_popup);

    private void Confirm()
    {
        _isConfirmed = true;
        Close();
    }
}
